/*
 * Measures the time left against the server's clock at each step instead of adding up steps, so
 * delays do not pile up and a corrected clock counts at once.
 */
#include "framework/time/TimeCountDown.h"

#include "engine/object/ClassBuilder.h"
#include "framework/time/TimeUtil.h"

namespace halcyon {

constexpr float kStepSeconds = 0.05f;

Ref<TimeCountDown> TimeCountDown::StartCountDown(std::uint64_t endMilliseconds) {
    m_Timer.Cancel();
    m_End = endMilliseconds;
    m_Timer = CallRepeating(kStepSeconds, kStepSeconds, {this, &TimeCountDown::Step});
    return this;
}
void TimeCountDown::StopCountDown() {
    m_Timer.Cancel();
}

float TimeCountDown::GetSecondsUntil(std::uint64_t endMilliseconds) {
    // The unsigned difference is read as signed: 500 milliseconds past the end gives -0.5.
    return float(double(std::int64_t(endMilliseconds - TimeUtil::GetServerTms())) * 0.001);
}

void TimeCountDown::Step() {
    const float left = GetSecondsUntil(m_End);
    if (left > 0) return m_OnStep(left);
    // Comes before the callbacks, as it would otherwise cancel a count-down that they start.
    StopCountDown();
    const Callback<void()> onComplete = m_OnComplete;  // the last step may set up the next count-down
    m_OnStep(0);
    // The last step may have removed this component.
    if (!IsGone()) onComplete();
}

HALCYON_DESCRIBE(TimeCountDown) {
    type.Method("StartCountDown", &TimeCountDown::StartCountDown)
        .Method("StopCountDown", &TimeCountDown::StopCountDown)
        .Method("IsCountDowning", &TimeCountDown::IsCountDowning)
        .Method("OnStep", &TimeCountDown::OnStep)
        .Method("OnComplete", &TimeCountDown::OnComplete);
}

}  // namespace halcyon
