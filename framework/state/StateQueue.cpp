/*
 * Hands a machine its queued states one at a time, each with its own parameter.
 */
#include "framework/state/StateQueue.h"

#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"

namespace halcyon {

void StateQueue::AddNextState(const std::optional<std::string>& name, const Value& parameter) {
    if (!name || name->empty()) return XLogger::LogError("can not push null state");
    m_Next.push_back({*name, parameter});
}

void StateQueue::GotoNextState() {
    if (m_Next.empty()) return m_Machine->ExitCurrentState();
    // Taken out before the change, because hooks run inside ChangeState and may use this queue:
    // with A and B queued, a GotoNextState from A's enter hook finds B in front.
    const Step next = std::move(m_Next.front());
    m_Next.pop_front();
    m_Machine->ChangeState(next.name, next.parameter);
}

HALCYON_DESCRIBE(StateQueue) {
    type.Constructor<Ptr<StateMachine>>()
        .Method("AddNextState", &StateQueue::AddNextState, nullptr)
        .Method("GotoNextState", &StateQueue::GotoNextState)
        .Method("Clear", &StateQueue::Clear)
        .Property("Count", &StateQueue::GetCount);
}

}  // namespace halcyon
