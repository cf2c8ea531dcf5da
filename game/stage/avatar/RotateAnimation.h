#pragma once

#include <string>

#include "game/stage/avatar/ActorLease.h"

namespace halcyon {

/// The spin: an actor turns anticlockwise through its facings; at each, its upper body begins an animation.
class RotateAnimation : public Counted {
    HALCYON_CLASS(RotateAnimation, Counted)
public:
    static constexpr int MaxRotateCount = 800;

    explicit RotateAnimation(Ref<Actor> actor) : m_Actor(actor) {}

    /// Unless it spins already. The callback runs when it ends by itself, after MaxRotateCount steps.
    void PlayAnimation(std::string name, float secondsPerStep, Callback<void()> callback = {});
    bool isPlaying() const { return m_IsPlaying; }
    void ChangeFinaleDirection(FacingDir dir) { m_FinalDir = dir; }  ///< at first the one that it began with
    void stopAnimation();
    void stopRotateTimer();

private:
    void Step();

    ActorLease m_Actor;
    std::string m_AnimationName;
    Callback<void()> m_OnComplete;
    bool m_IsPlaying = false;
    float m_StepSeconds = 0;
    int m_StepCount = 0, m_Timer = -1;
    FacingDir m_FirstDir{}, m_FinalDir{};
};

}  // namespace halcyon
