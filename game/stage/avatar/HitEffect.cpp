/*
 * Plays a fixed row of poses on an actor, one for each timer call, then puts it back to rest. A
 * timer id of -1 means that no flinch is under way.
 */
#include "game/stage/avatar/HitEffect.h"

#include "engine/object/ClassBuilder.h"
#include "framework/time/TimeFacade.h"

namespace halcyon {

namespace {

struct Flinch {
    Vector2 stretch;  // for an amplitude of 1
    float flash;
};
constexpr Flinch kPoses[] = {
    {{-0.04f, 0.04f}, 1}, {{-0.02f, 0.02f}, 0.75f}, {{0.02f, -0.01f}, 0.25f},
    {{0.04f, -0.03f}, 0}, {{0.02f, -0.01f}, 0},
};
constexpr float kPoseSeconds = 0.033f;

}  // namespace

void HitEffect::Start(Ref<Actor> actor, float volume) {
    if (!actor || m_Timer != -1 || m_IsStopped) return;
    m_Actor = ActorLease(actor);
    // A volume of 4 gives an amplitude of 0.5; zero or less gives 2.
    m_Amplitude = volume > 0 ? 2 / volume : 2;
    m_NextPose = 0;
    Step();
}

void HitEffect::Step() {
    // The timer that led here is spent. Clearing its id first lets Start work again after either
    // early return.
    m_Timer = -1;
    if (!m_Actor) return;
    if (m_NextPose == std::size(kPoses)) return m_Actor->Flinch({}, 0);
    const Flinch& pose = kPoses[m_NextPose++];
    m_Actor->Flinch(pose.stretch * m_Amplitude, pose.flash);
    m_Timer = TimeFacade::CallLater(kPoseSeconds, {this, &HitEffect::Step});
}

void HitEffect::Stop() {
    m_IsStopped = true;
    if (m_Timer == -1) return;
    // Cut short between two poses, the figure would otherwise stay stretched.
    if (m_Actor) m_Actor->Flinch({}, 0);
    TimeFacade::StopTimer(std::exchange(m_Timer, -1));
}

HALCYON_DESCRIBE(HitEffect) {
    type.Constructor<>().Method("Start", &HitEffect::Start).Method("Stop", &HitEffect::Stop);
}

}  // namespace halcyon
