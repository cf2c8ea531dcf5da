#pragma once

#include <string>

#include "game/play/entity/GameEntity.h"

namespace halcyon {

/// The looks of one projectile or short skill effect. What it hits is the server's business.
///
/// Each kind is made by its `New`, and loads from then on: at once for the own player, else later, while its
/// time already runs. It ends once, and holds no entity: when one has gone, its last known place counts.
class XBullet : public Counted {
    HALCYON_CLASS(XBullet, Counted)
public:
    /// One that stands at its born point.
    static Ptr<XBullet> New(Vector3 bornPos, Vector3 bornOffset, float totalTime,
                            const std::string& effectName, const std::string& disappearName,
                            EntityId ownerId);
    ~XBullet() override;

    void Tick();
    void Complete();         ///< ends it, with its disappear effect
    virtual void Release();  ///< without that
    bool IsReleased() const { return m_IsReleased; }

    virtual float GetPercent() const;  ///< of its life, or of its way
    void SetScale(float scale);
    /// Where it leaves the caster: at its effect's bone, plus the born offset turned toward the target.
    Vector3 getBonePos(GameEntity* caster, Vector3 target, Vector3 otherwise) const;

    std::uint64_t BulletId = 0;  ///< the server's; 0 for none

protected:
    static constexpr float kNoTimeYet = -1;

    XBullet(Vector3 bornPos, Vector3 bornOffset, float totalTime, std::string effectName,
            std::string disappearName, EntityId ownerId);

    template <class Kind>
    static Ptr<Kind> Launch(Kind* made) {
        const Ptr<Kind> bullet = made;
        bullet->loadEffect();
        return bullet;
    }

    virtual void OnLoadComplete();  ///< also when there is no such template
    virtual void OnTick() {}

    static GameEntity* FindLiving(const Ref<GameEntity>& entity);
    Vector3 GetHangPoint(const GameEntity& caster) const;

    Ptr<XEffect> m_Effect;
    Vector3 m_BornPos, m_BornOffset;
    float m_TotalTime, m_PassTime = 0;  // seconds; a total of 0 or less has no end
    float m_Scale = 1;
    bool m_IsLoaded = false;
    std::string m_DisappearName;

private:
    void loadEffect();

    bool m_IsReleased = false;
    const EntityId m_OwnerId;
    const std::string m_EffectName;
};

}  // namespace halcyon
