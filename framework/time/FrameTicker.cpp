#include "framework/time/FrameTicker.h"

#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"

namespace halcyon {

int FrameTicker::Add(Call call) {
    m_Calls[++m_LastId] = std::move(call);
    return m_LastId;
}

void FrameTicker::Tick() {
    if (!m_IsTicking) return;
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
    if (!call) return;
    const Callback<void()> callback = call->callback;
    const bool isLate = call->frame < m_Frame;
    if (call->interval > 0 && !isLate)
        call->frame += call->interval;
    else
        Stop(id);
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
