#pragma once

#include <memory>

#include "engine/scene/TimedCall.h"
#include "framework/events/XEventDispatcher.h"

namespace halcyon {

/// A base for what somebody releases: its timed calls and listeners end with it, and none of them runs
/// afterwards, not even in the pass that was under way. Until the first one it costs a pointer.
///
///     m_Blink = CallLater(0.2f, {this, &EmotionComponent::OpenEyes});  // m_Blink.Cancel() ends it early
///     Listen(GlobalEventDefine::On_Leave_Scene, {this, &EmotionComponent::OnLeaveScene});
class CallOwner {
public:
    CallOwner(const CallOwner&) = delete;
    CallOwner& operator=(const CallOwner&) = delete;

protected:
    using Listener = XEventDispatcher::Listener;

    CallOwner();
    ~CallOwner();

    /// On scaled game time.
    TimedCall CallLater(float seconds, Callback<void()> call);
    /// One call per elapsed interval; an interval of 0 or less runs once per frame.
    TimedCall CallRepeating(float firstDelay, float interval, Callback<void()> call);

    // The same listener again counts once. Without `events` it is the bus that the whole game shares.
    void Listen(XEventDispatcher& events, int id, Listener listener);
    void Listen(int id, Listener listener);
    void StopListening(XEventDispatcher& events, int id);
    void StopListening(int id);

    void StopCalls();  ///< all of them
    void EndCalls();   ///< and from now on it takes none

private:
    class Listening;
    struct Calls;

    Calls* Take();  ///< nothing after the end
    TimedCall Remember(TimedCall call);

    std::unique_ptr<Calls> m_Calls;
    bool m_HasEnded = false;
};

}  // namespace halcyon
