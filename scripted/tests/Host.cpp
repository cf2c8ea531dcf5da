/*
 * Tests ConditionFacade together with the condition scripts in both directions: what it answers
 * when the script has no isFit, and how a refresh in the scripts reaches a C++ listener.
 */
#include "scripted/ConditionFacade.h"
#include "scripted/LuaFacade.h"
#include "scripted/tests/HostTest.h"

namespace halcyon::test {

// The first test: nobody has bound them yet.
TEST_F(HostTest, NoConditionHoldsWithoutItsScript) {
    // The function is removed before Init binds it. Conditions 0 and -5 hold without a log line,
    // while 12 does not hold and logs one.
    Scripts().Run(R"lua(
        GetTable('Condition2.ConditionFacade2').isFit = nil
        ConditionFacade.Init()
        assert(ConditionFacade.isFit(0) and ConditionFacade.isFit(-5, root) and logged() == "")
        assert(not ConditionFacade.isFit(12))
        assert(logged() == "The scripts have no isFit to ask for condition 12\n"))lua",
                  "unbound");
}

TEST_F(HostTest, ConditionsTellTheGame) {
    ConditionFacade::Init();
    ScriptState& scripts = Scripts();
    scripts.Run(
        "rules = GetTable('Condition2.ConditionFacade2') rules.isFit = function() return fits end fits = "
        "false",
        "rules");
    int calls = 0;
    const ConditionFacade::WhenChanged listener([&calls](bool) { ++calls; });
    ConditionFacade::RegisterCondition(3, listener);
    // The collection comes first to show that the registered listener survives it. Then the answer
    // turns from false to true, which makes one call.
    scripts.Run("collectgarbage() fits = true rules.Refresh()", "change");
    EXPECT_EQ(calls, 1);
    // The same callback, so the same function to the scripts.
    ConditionFacade::UnRegisterCondition(3, listener);
    // The answer changes again, but the count stays at 1 because the listener is gone.
    scripts.Run("fits = false rules.Refresh()", "change");
    EXPECT_EQ(calls, 1);
}

}  // namespace halcyon::test
