/*
 * Runs callbacks after a number of logical frames. CallLater and CallRepeat store a Call with the
 * frame at which it is due; Tick advances the frame, gathers the ids that are due and passes them
 * to Run. Nothing moves before StartTick, and StopTick freezes the count, so waiting calls keep
 * the frames they have left.
 */
#include <algorithm>
#include <cstdint>

#include "engine/core/OrderedMap.h"
#include "engine/object/Callback.h"
#include "engine/object/ClassBuilder.h"
#include "engine/object/Type.h"
#include "framework/log/XLogger.h"
#include "framework/modules/TSingleton.h"

namespace halcyon {

/// Kinds of triggers, for scripts.
HALCYON_ID_CLASS(TriggerType, OVER_TIME = 1, TOUCH_END = 2, NORMAL = 3, DELAY = 4)

/// Timers that count logical frames, 20 to a second. Scripts that want them call `Tick` for each frame.
class FrameTicker final : public TSingleton<FrameTicker> {
    HALCYON_CLASS(FrameTicker, Counted)
public:
    static constexpr int FrameRate = 20;

    // The next frame is the earliest.
    int CallLater(int frames, const Callback<void()>& callback) {
        return Add({m_Frame + std::max(frames, 1), 0, callback});
    }
    // The interval is raised to 1 as well, since 0 would mark a call that runs once.
    int CallRepeat(int frames, const Callback<void()>& callback) {
        return Add({m_Frame + std::max(frames, 1), std::max(frames, 1), callback});
    }
    void Stop(int id) { m_Calls.Erase(id); }

    void StartTick() { m_IsTicking = true; }
    void StopTick() { m_IsTicking = false; }
    /// Runs before each logical frame.
    void SetPreCallback(Callback<void()> callback) { m_BeforeFrame = std::move(callback); }
    void Tick();

private:
    struct Call {
        std::int64_t frame;  // when it is due
        int interval;        // 0: once
        Callback<void()> callback;
    };
    int Add(Call call);
    void Run(int id);

    OrderedMap<int, Call> m_Calls;
    int m_LastId = 0;
    std::int64_t m_Frame = 0;
    bool m_IsTicking = false;
    Callback<void()> m_BeforeFrame;
};

int FrameTicker::Add(Call call) {
    m_Calls[++m_LastId] = std::move(call);
    return m_LastId;
}

void FrameTicker::Tick() {
    if (!m_IsTicking) return;
    // Comes before the count moves: at frame 7 a CallLater(1) from here is due at 8 and runs in
    // this same Tick, while one from a callback at 8 waits for 9.
    XLogger::Guard(m_BeforeFrame, "FrameTicker PreCallError:");
    ++m_Frame;
    std::vector<int> due;  // the callbacks may add others
    for (const auto& [id, call] : m_Calls)
        if (call.frame <= m_Frame) due.push_back(id);
    for (int id : due)
        Run(id);
}

void FrameTicker::Run(int id) {
    Call* call = m_Calls.Find(id);
    // An earlier callback of the same Tick may have stopped this one.
    if (!call) return;
    // Copied, because the entry may be erased below or by the callback itself.
    const Callback<void()> callback = call->callback;
    const bool isLate = call->frame < m_Frame;
    // Moved on before the callback runs, so that a Stop from inside it is final. With interval 3,
    // a call due at 13 is next due at 16.
    if (call->interval > 0 && !isLate)
        call->frame += call->interval;
    else
        Stop(id);
    // A call that a frame has passed by is logged and dropped without running, a repeating one
    // too.
    if (isLate) return XLogger::LogError("FrameTicker Error: SkipFrame?");
    XLogger::Guard(callback, "FrameTicker Call Error:");
}

HALCYON_DESCRIBE(FrameTicker) {
    DescribeSingleton(type)
        .Constant("FrameRate", FrameTicker::FrameRate)
        .Method("CallLater", &FrameTicker::CallLater)
        .Method("CallRepeat", &FrameTicker::CallRepeat)
        .Method("Stop", &FrameTicker::Stop)
        .Method("StartTick", &FrameTicker::StartTick)
        .Method("StopTick", &FrameTicker::StopTick)
        .Method("SetPreCallback", &FrameTicker::SetPreCallback)
        .Method("Tick", &FrameTicker::Tick);
}

}  // namespace halcyon
