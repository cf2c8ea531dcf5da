#include "engine/object/ClassBuilder.h"
#include "framework/state/StateQueue.h"
#include "framework/tests/ScriptTest.h"

namespace halcyon::test {
namespace {

/// Writes down its hooks as "name:hook" and runs what a test hangs on them.
class WitnessState final : public BaseState {
    HALCYON_CLASS(WitnessState, BaseState)
public:
    Callback<void(const std::string& hook)> onHook;

protected:
    void OnSetParam(const Value& parameter) override { Note("param" + parameter.ToString()); }
    void OnStateEnter() override { Note("enter"); }
    void OnStateExit() override { Note("exit"); }
    void OnUpdate() override { Note("update"); }
    void OnRelease() override { Note("release"); }

private:
    void Note(const std::string& hook) { onHook(hook); }
};
HALCYON_DESCRIBE(WitnessState) {
    type.Constructor<>().Property("onHook", &WitnessState::onHook);
}

constexpr Snippet kStates[] = {
    {"StatesAreLeftGivenTheirParameterAndEntered", R"lua(
        assert(machine:GetCurrentStateName() == "" and machine:GetCurrentState() == nil)
        machine:UpdateMachine()
        assert(machine:ChangeState("A", 1) == states.A and machine:GetCurrentStateName() == "A")
        machine:UpdateMachine()
        machine:ChangeState("A")
        states.A:ChangeState("B", 2)
        machine:ExitCurrentState()
        machine:UpdateMachine()
        machine:ExitCurrentState()
        expect "A:param1 A:enter A:update A:exit A:param A:enter A:exit B:param2 B:enter B:exit")lua"},
    {"UnknownAndTakenNamesChangeNothing", R"lua(
        machine:ChangeState("A")
        assert(machine:ChangeState("X") == nil and machine:GetCurrentStateName() == "A")
        machine:RegisterState("B", WitnessState())
        assert(machine:GetState("B") == states.B)
        assert(logged() == "can not change to null state,stateName:X\nCan not Register RepeatLuaState:B\n"))lua"},
    {"AReleasedMachineMayStartAnew", R"lua(
        machine:ChangeState("A")
        machine:Release()
        assert(machine:GetState("B") == nil and machine:GetCurrentState() == nil)
        machine:RegisterState("C", states.C)
        machine:ChangeState("C")
        expect "A:param A:enter A:release C:param C:enter")lua"},
    {"AQueueLeadsThroughItsStates", R"lua(
        local queue = StateQueue(machine)
        queue:AddNextState("A", 1)
        queue:AddNextState("X")
        queue:AddNextState("")
        queue:AddNextState(nil)
        queue:AddNextState("B")
        assert(queue.Count == 3)
        queue:GotoNextState()
        queue:GotoNextState()
        assert(machine:GetCurrentStateName() == "A")
        queue:GotoNextState()
        queue:GotoNextState()
        assert(machine:GetCurrentState() == nil and queue.Count == 0)
        queue:AddNextState("A")
        queue:Clear()
        assert(queue.Count == 0)
        local _, refused = logged():gsub("can not push null state", "")
        assert(refused == 2)
        expect "A:param1 A:enter A:exit B:param B:enter B:exit")lua"},

    // From inside the hooks
    {"AnExitHookMayGoElsewhere", R"lua(
        machine:ChangeState("A")
        on("A:exit", function() machine:ChangeState("C") end)
        machine:ChangeState("B")
        assert(machine:GetCurrentStateName() == "C")
        expect "A:param A:enter A:exit C:param C:enter")lua"},
    {"AParameterOrEnterHookMayGoElsewhere", R"lua(
        on("A:param", function() machine:ChangeState("B") end)
        on("B:enter", function() machine:ChangeState("C") end)
        machine:ChangeState("A")
        assert(machine:GetCurrentStateName() == "C")
        expect "A:param A:exit B:param B:enter B:exit C:param C:enter")lua"},
    {"AnyHookMayEndTheMachine", R"lua(
        for _, hook in ipairs {"A:param", "A:enter", "A:update", "A:exit"} do
            start()
            on(hook, function()
                machine:Release()
                machine, states = nil, nil
                collectgarbage()
            end)
            local old = machine
            old:ChangeState("A")
            old:UpdateMachine()
            if machine then old:ChangeState("B") end
            assert(old:GetCurrentState() == nil, hook)
        end
        start())lua"},
};

constexpr const char* kSetUp = R"lua(
    local calls, actions
    function start()
        calls, actions = {}, {}
        machine, states = StateMachine(), {}
        for _, name in ipairs {"A", "B", "C"} do
            local state = WitnessState()
            state.onHook = function(hook)
                calls[#calls + 1] = name .. ":" .. hook
                local action = actions[name .. ":" .. hook]
                actions[name .. ":" .. hook] = nil
                if action then action() end
            end
            states[name] = state
            machine:RegisterState(name, state)
        end
    end
    function on(hook, action) actions[hook] = action end
    function expect(wanted)
        local got = table.concat(calls, " ")
        assert(got == wanted, got)
    end
    start())lua";

class States : public ScriptTest {};
TEST_P(States, Hold) {
    m_State->Run(kSetUp, "set-up");
    m_State->Run(GetParam().text, GetParam().name);
}
INSTANTIATE_TEST_SUITE_P(, States, testing::ValuesIn(kStates), NameOfSnippet);

TEST(StateMachine, AStateMayLetGoOfTheMachine) {
    for (const std::string hook : {"param", "enter", "update", "exit"}) {
        auto machine = Make<StateMachine>();
        for (const char* name : {"A", "B"}) {
            auto state = Make<WitnessState>();
            state->onHook = [&, hook](const std::string& called) {
                if (called == hook) machine = nullptr;
            };
            machine->RegisterState(name, state);
        }
        machine->ChangeState("A");
        if (machine) machine->UpdateMachine();
        if (machine) machine->ChangeState("B");
        EXPECT_FALSE(machine) << hook;
    }
}

}  // namespace
}  // namespace halcyon::test
