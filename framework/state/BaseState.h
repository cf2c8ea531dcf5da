#pragma once

#include "framework/events/CallOwner.h"

namespace halcyon {

class StateMachine;

/// One state of a StateMachine, which runs its hooks. An owner or a script may run them by hand too. Its
/// timed calls and listeners (see CallOwner) end when it is left.
class BaseState : public Counted, protected CallOwner {
    HALCYON_CLASS(BaseState, Counted)
public:
    void SetStateMachine(Ref<StateMachine> machine) { m_Machine = machine; }
    Ref<StateMachine> GetStateMachine() const { return m_Machine; }
    const std::string& GetName() const { return m_Name; }
    void SetName(std::string name) { m_Name = std::move(name); }
    const Value& GetParam() const { return m_Param; }
    void SetParam(const Value& parameter);

    void EnterState();
    void ExitState();
    void Update();
    void Release();

    Ptr<BaseState> ChangeState(const std::string& name, const Value& parameter = {});

protected:
    virtual void OnSetParam(const Value& parameter) {}
    /// Before OnStateEnter: fetches the rows and records that the other hooks read. When it throws, the state
    /// is current all the same and can be left, but none of those hooks runs.
    virtual void OnPrepare() {}
    virtual void OnStateEnter() {}
    virtual void OnStateExit() {}
    virtual void OnUpdate() { m_HasUpdate = false; }  ///< whoever does not override it is asked only once
    virtual void OnRelease() {}                       ///< the machine ends while this state is current

private:
    friend class StateMachine;

    Ref<StateMachine> m_Machine;
    std::string m_Name;
    Value m_Param;
    bool m_HasFailed = false, m_HasUpdate = true;
};

}  // namespace halcyon
