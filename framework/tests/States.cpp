/*
 * Checks that a state may drop the last reference to its StateMachine from inside a hook.
 * WitnessState passes hook names to a callback, which lets go of the machine at the chosen one.
 */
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
    // A parameter that prints as 5 gives "param5"; only one that prints as nothing gives the plain
    // "param" that the test waits for.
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
        // "param" and "enter" end the machine in the first change, "update" here and "exit" in the
        // change to B, hence the checks.
        if (machine) machine->UpdateMachine();
        if (machine) machine->ChangeState("B");
        EXPECT_FALSE(machine) << hook;
    }
}

}  // namespace
}  // namespace halcyon::test
