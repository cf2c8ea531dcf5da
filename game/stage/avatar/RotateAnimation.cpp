/*
 * Spins an actor by a chain of timers: PlayAnimation stores the request and takes the first step
 * at once, and each Step books the next. The chain ends at MaxRotateCount, on stopAnimation or
 * when the actor is gone, and m_IsPlaying bars a second spin until then.
 */
#include "game/stage/avatar/RotateAnimation.h"

#include "engine/object/ClassBuilder.h"
#include "framework/time/TimeFacade.h"

namespace halcyon {

static constexpr float kUsualStepSeconds = 0.04f;

void RotateAnimation::PlayAnimation(std::string name, float secondsPerStep, Callback<void()> callback) {
    if (m_IsPlaying || !m_Actor) return;
    m_IsPlaying = true;
    m_AnimationName = std::move(name);
    m_OnComplete = std::move(callback);
    m_StepSeconds = secondsPerStep > 0 ? secondsPerStep : kUsualStepSeconds;
    m_StepCount = 0;
    // ChangeFinaleDirection must come after this, as a start overwrites m_FinalDir.
    m_FirstDir = m_FinalDir = m_Actor->GetFacingDir();
    stopRotateTimer();
    Step();
}

void RotateAnimation::Step() {
    m_Timer = -1;
    if (!m_Actor) return stopAnimation();
    if (m_StepCount == MaxRotateCount) {
        // Copied because stopAnimation clears it. Stopping first lets the callback start a new
        // spin. At 0.04 seconds a step this is reached after about 800 * 0.04 = 32 seconds.
        const Callback<void()> onComplete = m_OnComplete;
        stopAnimation();
        return onComplete();
    }
    // Counted from m_FirstDir, so a facing set from elsewhere between two steps does not shift the
    // turn.
    m_Actor->FaceTo(Facing::Turned(m_FirstDir, -m_StepCount++));
    m_Actor->PlayUpperAnimation({m_AnimationName});
    m_Timer = TimeFacade::CallLater(m_StepSeconds, {this, &RotateAnimation::Step});
}

void RotateAnimation::stopAnimation() {
    m_OnComplete = nullptr;
    if (std::exchange(m_IsPlaying, false) && m_Actor) m_Actor->FaceTo(m_FinalDir);
    stopRotateTimer();
}

void RotateAnimation::stopRotateTimer() {
    if (m_Timer != -1) TimeFacade::StopTimer(std::exchange(m_Timer, -1));
}

HALCYON_DESCRIBE(RotateAnimation) {
    using Self = RotateAnimation;
    type.Constructor<Ref<Actor>>()
        .Constant("MaxRotateCount", MaxRotateCount)
        .Method("PlayAnimation", &Self::PlayAnimation, nullptr)
        .Method("isPlaying", &Self::isPlaying)
        .Method("ChangeFinaleDirection", &Self::ChangeFinaleDirection)
        .Method("stopAnimation", &Self::stopAnimation)
        .Method("stopRotateTimer", &Self::stopRotateTimer);
}

}  // namespace halcyon
