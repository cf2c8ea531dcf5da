/*
 * Tests functions that cross between scripts and the engine: slots that hold one callback, events
 * with many listeners, and callbacks passed as arguments. Values go back and forth through Run and
 * Get, and C++ then calls what a script stored, or the reverse. Several tests look at lifetime:
 * who keeps a function alive, and what a call does once the state has closed.
 */
#include "engine/object/ClassBuilder.h"
#include "lua/tests/LuaTest.h"

namespace halcyon::test {
namespace {

using ScriptCallbacks = LuaTest;

}  // namespace

TEST_F(ScriptCallbacks, ScriptFunctionsFillSlots) {
    Run(R"lua(
        box = Box(3)
        opened = {}
        box.onOpen = function(count, who) opened[#opened + 1] = who .. count; return count * 2 end)lua");
    auto box = Get<Ptr<Box>>("box");
    // The script's function gets both arguments and its result comes back: 4 * 2 is 8, and "Ann"
    // .. 4 is "Ann4".
    EXPECT_EQ(box->onOpen(4, "Ann"), 8);
    EXPECT_EQ(Get<std::string>("opened[1]"), "Ann4");
    Run("assert(box.onOpen(1, 'Bob') == 2); box.onOpen = nil; assert(box.onOpen == nil)");
    EXPECT_FALSE(box->onOpen);
}

TEST_F(ScriptCallbacks, KeepTheirIdentityBothWays) {
    Run(R"lua(
        function f() end
        Test.Kennel.onClosed = f
        assert(Test.Kennel.onClosed == f)
        local twice = Test.Kennel.twice
        assert(twice == Test.Kennel.twice and twice(4) == 8)
        Test.Kennel.twice = twice)lua");
    auto f = Get<Callback<void()>>("f");
    EXPECT_TRUE(f == Kennel::onClosed);
    // The text makes a new function, so equality depends on the function itself and not on its
    // signature.
    EXPECT_FALSE(f == Get<Callback<void()>>("function() end"));
    const Callback<int(int)> before = Kennel::twice;
    // While the slot is empty only the script's local holds the engine's callback. It must survive
    // the full collection and come back equal to the one before.
    Run("local twice = Test.Kennel.twice; Test.Kennel.twice = nil; collectgarbage(); Test.Kennel.twice = "
        "twice");
    EXPECT_TRUE(before == Kennel::twice);
    // The slot belongs to no object, so the function would otherwise stay in it after this test.
    Kennel::onClosed = nullptr;
}

TEST_F(ScriptCallbacks, EventsHaveManyListeners) {
    Run(R"lua(
        eaten = {}
        function first(amount) eaten[#eaten + 1] = amount end
        function second(amount) eaten[#eaten + 1] = -amount; dog.Fed:Remove(second) end
        dog.Fed:Add(first)
        dog.Fed:Add(second))lua");
    int own = 0;
    dog->Fed.Add([&own](int amount) { own += amount; });
    // The first call appends 1 and -1, and `second` removes itself while the event is running. The
    // second call therefore appends only 2, and `own` has reached 3.
    dog->Fed(1);
    dog->Fed(2);
    Run("assert(table.concat(eaten, ' ') == '1 -1 2')");
    // Assigning replaces the script's `first` with `second`; adding and removing `first` again
    // leaves `second` and the C++ listener.
    Run("dog.Fed = second dog.Fed:AddListener(first) dog.Fed:RemoveListener(first)");
    EXPECT_EQ(dog->Fed.GetCount(), 2);
    Run("dog.Fed = nil");
    dog->Fed(4);
    EXPECT_EQ(own, 7);  // scripts replace only their own listeners
    EXPECT_EQ(dog->Fed.GetCount(), 1);
}

TEST_F(ScriptCallbacks, AsynchronousOperationsEndInATrailingOne) {
    // The assert right after Load shows that the callback has run by the time Load returns. The
    // last call leaves the callback out, which must be accepted.
    Run(R"lua(
        local box, seen = Box(1)
        box:Load("some/path", function(loaded, ok) seen = loaded == box and ok end)
        assert(seen and box.label == "some/path")
        box:Load("other"))lua");
}

TEST_F(ScriptCallbacks, TakeAnyArgumentsAndGiveAnyResults) {
    auto swap = Get<Ptr<ScriptFunction>>("function(...) return select('#', ...), ... end");
    // The script answers three values: the argument count 2, then both arguments. The tuple asks
    // for a fourth, which becomes an empty string.
    const auto [count, animal, number, text] =
        swap->Call<std::tuple<int, Ref<Animal>, std::int64_t, std::string>>(dog, 1ll << 40);
    EXPECT_EQ(count, 2);
    EXPECT_TRUE(animal == dog);
    EXPECT_EQ(number, 1ll << 40);
    EXPECT_EQ(text, "");
}

TEST_F(ScriptCallbacks, DoNothingOnceTheStateIsClosed) {
    Run("calls = 0; function f() calls = calls + 1; return 5 end; box = Box(); box.onOpen = f; "
        "dog.Fed:Add(f)");
    auto f = Get<Callback<int()>>("f");
    auto globals = Get<Ptr<ScriptTable>>("_G");
    auto box = Get<Ptr<Box>>("box");
    const Ptr<ScriptRoutine> routine = state->StartRoutine("coroutine.yield()", "routine");
    EXPECT_EQ(f(), 5);
    // Closing the state turns everything taken from it into a no-op: `f` answered 5 before and now
    // gives the default 0, reads give null, and the routine does not resume.
    state.reset();
    EXPECT_EQ(f(), 0);
    EXPECT_EQ(box->onOpen(1, ""), 0);
    EXPECT_EQ(globals->Get("calls"), nullptr);
    EXPECT_EQ(globals->GetFunction("f"), nullptr);
    globals->Set("calls", 1);
    EXPECT_FALSE(routine->Resume());
    dog->Fed(1);
}

TEST_F(ScriptCallbacks, LetGoOfWhatNobodyHolds) {
    // A table with weak values does not keep `f` alive, so the entry shows whether anyone else
    // does. The slot counts as a holder until it is cleared, and the next collection then drops
    // the function. The box has no other holder at all.
    Run(R"lua(
        weak = setmetatable({}, {__mode = "v"})
        weak.f = function() return weak end
        Test.Kennel.onClosed = weak.f
        collectgarbage()
        assert(weak.f)
        Test.Kennel.onClosed = nil
        collectgarbage()
        assert(not weak.f)
        weak.box = Box()
        collectgarbage())lua");
    EXPECT_EQ(Box::living, 0);
}

}  // namespace halcyon::test
