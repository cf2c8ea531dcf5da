#pragma once

#include "engine/core/OrderedMap.h"
#include "engine/object/CallbackChain.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"

namespace halcyon {

/// Calls that come later or again and again, for the whole game. It stands on the object "XEngine" (see
/// XFacade); the rest of the game reaches it through TimeFacade. Times are seconds of scaled game time.
///
/// An exception of a callback is logged, and the timer and the other callbacks of its list go on.
class XTimeManager final : public Component {
    HALCYON_CLASS(XTimeManager, Component)
public:
    static Ref<XTimeManager> GetInstance();

    // Timers. Ids count from 1 and are never used twice.
    int CallLater(float seconds, const Callback<void()>& callback);
    /// First after one interval; `count` is 1 then. An interval of 0 or less runs once per frame.
    int CallRepeat(float seconds, const Callback<void(int count)>& callback);
    void Stop(int id);

    // Lists that run every frame. What is added twice runs twice; removing takes the last one out.
    void CallFrame(const Callback<void()>& callback) { m_Frame.Add(callback); }
    void StopFrame(const Callback<void()>& callback) { m_Frame.Remove(callback); }
    void CallLateUpdate(const Callback<void()>& callback) { m_Late.Add(callback); }
    void StopLateUpdate(const Callback<void()>& callback) { m_Late.Remove(callback); }

    // Once: in the next per-frame pass, in the next frame, or when the picture is complete.
    void CallFrameLater(const Callback<void()>& callback) { m_NextPass.Add(callback); }
    int CallNextFrame(const Callback<void()>& callback);
    int CallEndOfFrame(const Callback<void()>& callback);

    // Routines that outlive scenes. The numbers of these and of the two calls above stop them.
    int StartTimeCoroutine(Routine routine) { return StartRoutine(std::move(routine)); }
    /// A script's routine yields the seconds to wait, or anything else, also nothing, to wait for the next
    /// frame.
    int StartTimeCoroutine(Ptr<ScriptRoutine> routine);
    void StopTimeCoroutine(int number) { StopRoutine(number); }

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    struct Timer {
        TimedCall call;
        Callback<void()> once;          // either this one
        Callback<void(int)> repeating;  // or this one
        int count = 0;
    };
    void FireOnce(int id);
    void FireRepeating(int id);

    OrderedMap<int, Timer> m_Timers;
    int m_LastId = 0;
    CallbackChain<> m_Frame, m_Late, m_NextPass;
};

}  // namespace halcyon
