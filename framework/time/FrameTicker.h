#pragma once

#include <cstdint>

#include "engine/core/OrderedMap.h"
#include "engine/object/Callback.h"
#include "engine/object/Type.h"
#include "framework/modules/TSingleton.h"

namespace halcyon {

/// Kinds of triggers, for scripts.
HALCYON_ID_CLASS(TriggerType, OVER_TIME = 1, TOUCH_END = 2, NORMAL = 3, DELAY = 4)

/// Timers that count logical frames, 20 to a second. Scripts that want them call `Tick` for each frame.
class FrameTicker final : public TSingleton<FrameTicker> {
    HALCYON_CLASS(FrameTicker, Counted)
public:
    static constexpr int FrameRate = 20;

    int CallLater(int frames, const Callback<void()>& callback) {
        return Add({m_Frame + frames, 0, callback});
    }
    int CallRepeat(int frames, const Callback<void()>& callback) {
        return Add({m_Frame + frames, frames, callback});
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

}  // namespace halcyon
