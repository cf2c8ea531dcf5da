/*
 * Runs named states of which one at most is current, and describes both classes to scripts.
 * ChangeState finds or makes the next state, leaves the old one, then sets the parameter and
 * enters the new one. Hooks run inside these steps and may ask for another change, so a request
 * that passes the checks takes a number from m_LastRequest, and ChangeState goes on after a hook
 * only while its number is still the newest.
 */
#include "framework/state/StateMachine.h"

#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"

namespace halcyon {

// ---- States -----------------------------------------------------------------------------------------------

void BaseState::SetParam(const Value& parameter) {
    m_Param = parameter;
    OnSetParam(parameter);
}
void BaseState::EnterState() {
    // Set ahead of OnPrepare, so that an exception there leaves it true and ExitState, Update and
    // Release skip their hooks until the state is entered with success.
    m_HasFailed = true;
    OnPrepare();
    m_HasFailed = false;
    OnStateEnter();
}
void BaseState::ExitState() {
    // Done for a failed state too, as its OnPrepare may already have started calls.
    StopCalls();
    if (!m_HasFailed) OnStateExit();
}
void BaseState::Update() {
    if (!m_HasFailed) OnUpdate();
}
void BaseState::Release() {
    StopCalls();
    if (!m_HasFailed) OnRelease();
}
Ptr<BaseState> BaseState::ChangeState(const std::string& name, const Value& parameter) {
    return m_Machine->ChangeState(name, parameter);
}

HALCYON_DESCRIBE(BaseState) {
    type.Constructor<>()
        .Method("SetStateMachine", &BaseState::SetStateMachine)
        .Method("setName", &BaseState::SetName)
        .Method("getName", &BaseState::GetName)
        .Method("SetParam", &BaseState::SetParam)
        .Method("EnterState", &BaseState::EnterState)
        .Method("ExitState", &BaseState::ExitState)
        .Method("Update", &BaseState::Update)
        .Method("Release", &BaseState::Release)
        .Method("ChangeState", &BaseState::ChangeState, nullptr);
}

// ---- The machine ------------------------------------------------------------------------------------------

void StateMachine::RegisterState(const std::string& name, Ptr<BaseState> state) {
    // GetState also asks MakeState, so a name that can be made counts as taken and is made here.
    if (GetState(name)) return XLogger::LogError("Can not Register RepeatLuaState:" + name);
    Add(name, state);
}

void StateMachine::Add(const std::string& name, const Ptr<BaseState>& state) {
    state->SetName(name);
    state->SetStateMachine(this);
    m_States.Add(name, state);
}

Ptr<BaseState> StateMachine::GetState(std::string_view name) {
    if (const Ptr<BaseState>* state = m_States.Find(name)) return *state;
    const Ptr<BaseState> made = MakeState(name);
    if (made) Add(std::string(name), made);
    return made;
}

Ptr<BaseState> StateMachine::ChangeState(const std::string& name, const Value& parameter) {
    Ptr<BaseState> next = GetState(name);
    if (!next) {
        XLogger::LogError("can not change to null state,stateName:" + name);
        return nullptr;
    }
    if (!MayEnter(name)) return nullptr;
    Ptr<StateMachine> self(this);  // a hook may let go of the machine
    // Say A is left for B as request 1, and A's exit hook asks for C as request 2. C is entered
    // inside the hook; back here 1 is no longer the newest, so B is returned without having become
    // current.
    if (!LeaveCurrent()) return next;
    const unsigned request = m_LastRequest;
    m_Current = next;
    m_IsLeft = false;
    OnSwitch();
    next->SetParam(parameter);
    // OnSwitch or OnSetParam may have changed the state or released the machine; next is not
    // entered then.
    if (request == m_LastRequest) next->EnterState();
    return next;
}

void StateMachine::ExitCurrentState() {
    if (!MayEnter({})) return;
    Ptr<StateMachine> self(this);
    if (LeaveCurrent()) m_Current = nullptr;
}

/// A new request. False when the hook has made a newer one.
bool StateMachine::LeaveCurrent() {
    const unsigned request = ++m_LastRequest;
    Ptr<BaseState> leaving = m_Current;
    // The mark is set before the hook runs, so a change asked for inside it does not exit the same
    // state again.
    if (leaving && !std::exchange(m_IsLeft, true)) leaving->ExitState();
    return request == m_LastRequest;
}

void StateMachine::UpdateMachine() {
    // The local pointer holds the state while its own update may replace it.
    if (Ptr<BaseState> current = m_Current) current->Update();
}

void StateMachine::Release() {
    Ptr<StateMachine> self(this);
    // A ChangeState or ExitCurrentState that is still waiting for a hook further up the stack sees
    // a newer request and stops.
    ++m_LastRequest;
    Ptr<BaseState> current = std::exchange(m_Current, nullptr);
    const auto states = std::exchange(m_States, {});  // first: its hook finds no state to change to
    const auto dropParameters = [&] {                 // one may name its own state
        for (const auto& [name, state] : states)
            state->m_Param = {};
    };
    try {
        if (current) current->Release();
    } catch (...) {
        // The parameters are dropped even when the hook throws, before the exception goes on to
        // the caller.
        dropParameters();
        throw;
    }
    dropParameters();
}

HALCYON_DESCRIBE(StateMachine) {
    type.Constructor<>()
        .Method("RegisterState", &StateMachine::RegisterState)
        .Method("GetState", &StateMachine::GetState)
        .Method("ChangeState",
                static_cast<Ptr<BaseState> (StateMachine::*)(const std::string&, const Value&)>(
                    &StateMachine::ChangeState),
                nullptr)
        .Method("ExitCurrentState", &StateMachine::ExitCurrentState)
        .Method("GetCurrentState", &StateMachine::GetCurrentState)
        .Method("GetCurrentStateName", &StateMachine::GetCurrentStateName)
        .Method("UpdateMachine", &StateMachine::UpdateMachine)
        .Method("Release", &StateMachine::Release);
}

}  // namespace halcyon
