#pragma once

#include "engine/scene/Component.h"

namespace halcyon {

/// Counts down to a time of the server's clock and reports the seconds that are left, 20 times a second. It
/// ends with its component.
class TimeCountDown final : public Component {
    HALCYON_CLASS(TimeCountDown, Component)
public:
    /// In the place of one that is running.
    Ref<TimeCountDown> StartCountDown(std::uint64_t endMilliseconds);
    void StopCountDown();
    bool IsCountDowning() const { return m_Timer.IsPending(); }

    /// The last step gets 0.
    void OnStep(Callback<void(float secondsLeft)> callback) { m_OnStep = std::move(callback); }
    void OnComplete(Callback<void()> callback) { m_OnComplete = std::move(callback); }

    static float GetSecondsUntil(std::uint64_t endMilliseconds);  ///< below 0 when it has passed

private:
    void Step();

    std::uint64_t m_End = 0;
    TimedCall m_Timer;
    Callback<void(float)> m_OnStep;
    Callback<void()> m_OnComplete;
};

}  // namespace halcyon
