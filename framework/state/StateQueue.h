#pragma once

#include <deque>
#include <optional>

#include "framework/state/StateMachine.h"

namespace halcyon {

/// States that a machine shall go through, one after the other.
class StateQueue final : public Counted {
    HALCYON_CLASS(StateQueue, Counted)
public:
    explicit StateQueue(Ptr<StateMachine> machine = nullptr) : m_Machine(std::move(machine)) {}

    /// An empty or missing name is logged and not added.
    void AddNextState(const std::optional<std::string>& name, const Value& parameter = {});
    /// Behind the last one the machine is left without a state.
    void GotoNextState();
    void Clear() { m_Next.clear(); }
    int GetCount() const { return int(m_Next.size()); }

private:
    struct Step {
        std::string name;
        Value parameter;
    };
    Ptr<StateMachine> m_Machine;
    std::deque<Step> m_Next;
};

}  // namespace halcyon
