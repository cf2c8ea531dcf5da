#pragma once

#include "engine/core/OrderedMap.h"
#include "framework/state/BaseState.h"

namespace halcyon {

/// Named states, one of them current.
///
/// A state may change the state, or release the machine, in any of its hooks: the newest request wins, and
/// what is left of an older one is dropped. No state is left twice for one time it was entered.
class StateMachine : public Counted {
    HALCYON_CLASS(StateMachine, Counted)
public:
    /// A name that is taken is logged; the first state stays.
    void RegisterState(const std::string& name, Ptr<BaseState> state);
    Ptr<BaseState> GetState(std::string_view name);

    /// Leaves the current state and enters the named one, also when it is the same. An unknown name is
    /// logged; it gives nothing and changes nothing, and so does one that may not be entered.
    Ptr<BaseState> ChangeState(const std::string& name, const Value& parameter = {});
    template <class State>
    Ptr<BaseState> ChangeState(const Value& parameter = {}) {
        return ChangeState(State::StaticType().GetName(), parameter);
    }
    void ExitCurrentState();

    Ptr<BaseState> GetCurrentState() const { return m_Current; }
    std::string GetCurrentStateName() const { return m_Current ? m_Current->GetName() : std::string(); }
    bool IsLeaving() const { return m_IsLeft; }  ///< the current state runs its exit hook
    void UpdateMachine();
    bool NeedsUpdates() const { return m_Current && m_Current->m_HasUpdate; }

    /// The end: the current state is released, not left, and all states and their parameters are dropped.
    void Release();

protected:
    /// A state that counts as registered but is made at its first use; nothing for other names.
    virtual Ptr<BaseState> MakeState(std::string_view name) { return nullptr; }
    /// Asked before every switch. The empty name means no state at all.
    virtual bool MayEnter(std::string_view name) const { return true; }
    virtual void OnSwitch() {}  ///< another state is current, and about to be entered

private:
    void Add(const std::string& name, const Ptr<BaseState>& state);
    bool LeaveCurrent();

    OrderedMap<std::string, Ptr<BaseState>> m_States;
    Ptr<BaseState> m_Current;
    bool m_IsLeft = false;  // the current state has run its exit hook
    unsigned m_LastRequest = 0;
};

}  // namespace halcyon
