#pragma once

#include "game/play/parts/states/EntityState.h"

namespace halcyon {

/// Where every entity starts.
class EmptyState final : public BaseState {
    HALCYON_CLASS(EmptyState, BaseState)
};

/// Stands or runs, unless a buff has an animation of its own.
class IdleState final : public EntityState {
    HALCYON_CLASS(IdleState, EntityState)
public:
    using Super::Super;
    void tryPlayCurrentAnimation();
    void stopBattleState() { tryPlayCurrentAnimation(); }

private:
    void OnStateEnter() override;
};

class DeadState final : public EntityState {
    HALCYON_CLASS(DeadState, EntityState)
public:
    using Super::Super;
    static bool HasIcon();  ///< over the head of the dead: not in towers and dungeons

private:
    void OnStateEnter() override;
    void OnStateExit() override;
};

/// Plays the lasting animations of a buff. Its parameter is the buff's SkillElementCVO.
class BuffAnimationState final : public EntityState {
    HALCYON_CLASS(BuffAnimationState, EntityState)
public:
    using Super::Super;
    std::string GetLoopName() const override;

private:
    void OnPrepare() override;
    void OnStateEnter() override;
    void OnStateExit() override;

    const SkillElementCVO* m_SkillElementCVO = nullptr;
};

}  // namespace halcyon
