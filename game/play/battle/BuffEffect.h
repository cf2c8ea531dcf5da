#pragma once

#include <string>
#include <vector>

#include "game/play/battle/BuffEntity.h"
#include "game/play/fx/HeldSound.h"

namespace halcyon {

class ElementBullet;
class Material;

/// What is seen and heard of a buff while it lasts: an aura, a line from its source, a picture blended into
/// the model, a sound. Nothing betrays an owner who is hidden.
class BuffEffect : public Counted {
    HALCYON_CLASS(BuffEffect, Counted)
public:
    explicit BuffEffect(BuffEntity& buff);
    ~BuffEffect() override;

    void OnAdd();
    virtual void OnMofify() {}  ///< the server has sent the buff again
    void OnRemove() { SetInView(false); }
    void SetInView(bool isInView);  ///< the owner is shown, or hidden

protected:
    virtual void Show(GameEntity& owner);
    virtual void Hide();
    GameEntity* FindOwner() const;  ///< nothing also for a buff without its rows
    bool IsInView() const { return m_IsInView; }

    const Ref<BuffEntity> m_Buff;

private:
    void ShowAura(GameEntity& owner, const SkillElementCVO& row);
    void ShowLine(GameEntity& owner, const SkillElementCVO& row);

    Ptr<XEffect> m_Aura;
    Ptr<XLineEffect> m_Line;
    bool m_IsInView = false;
    HeldSound m_Sound;
};

/// In place of all that, an orb for each layer of the buff, circling the owner.
class BulletBuffEffect final : public BuffEffect, CallOwner {
    HALCYON_CLASS(BulletBuffEffect, BuffEffect)
public:
    explicit BulletBuffEffect(BuffEntity& buff);
    ~BulletBuffEffect() override;

    void OnMofify() override;
    Ptr<ElementBullet> TakeOutBullet();  ///< the last one, if any; the caller ends it

private:
    void Show(GameEntity&) override;
    void Hide() override;
    void OnUpdate();
    void ReleaseOrbsBeyond(std::size_t count);
    Vector3 GetOrbOffset(const GameEntity& owner, std::size_t index, float turn) const;

    float m_Angle = 0;
    std::vector<Ptr<ElementBullet>> m_Orbs;
};

/// The materials of a buff, for scripts.
class ChangeMaterial final : public Counted {
    HALCYON_CLASS(ChangeMaterial, Counted)
public:
    ChangeMaterial();
    ~ChangeMaterial() override;
    void UpdateMaterial(const std::vector<std::string>& names);  ///< a missing one leaves a gap

    std::vector<Ptr<Material>> materialList;
    std::uint64_t buffId = 0;
};

}  // namespace halcyon
