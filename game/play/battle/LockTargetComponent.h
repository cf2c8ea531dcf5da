#pragma once

#include "game/play/entity/AbstractEntityComponent.h"

namespace halcyon {

struct SkillIndicatorCVO;

/// Sends the own player to a target that is out of reach, and casts there, once. For its first moments this
/// errand is protected: the thumb that still lies on the stick neither steers nor stops him.
class LockTargetComponent final : public AbstractEntityComponent {
    HALCYON_PART(LockTargetComponent, AbstractEntityComponent)
public:
    using Super::Super;

    void MoveToAttack(int skillId, GameEntity* target);  ///< casts at once when it is in range
    bool IsLockProteced() const;
    void Clear();
    GameEntity* GetTargetEntity() const { return m_Target.Get(); }  ///< also after the pursuit

private:
    void OnTick(float) override;
    void OnRelease() override { Clear(); }

    bool IsPursuing() const;
    bool IsInRange(GameEntity& target) const;
    void WalkTo(const GameEntity& target);
    void OnAutoPathStop(int code);
    void CastSkill();

    Ref<GameEntity> m_Target;
    const SkillIndicatorCVO* m_SkillIndicatorCvo = nullptr;
    Vector3 m_MovePosition;
    std::uint64_t m_LockProtectEndTime = 0;
    int m_SkillId = 0;
    int m_Pursuit = 0;  // the errand
};

}  // namespace halcyon
