/*
 * Gives each test a state with a dog and the helper `fails`. The destructor closes the state
 * before it counts boxes, since an open state could still hold some.
 */
#include "lua/tests/LuaTest.h"

namespace halcyon::test {

LuaTest::LuaTest() : dog(Kennel::MakeDog("Rex")) {
    state->SetGlobal("dog", dog);
    Run(R"lua(
        function fails(text, f)
            local ok, message = pcall(f)
            assert(not ok, "it did not fail")
            assert(message:find(text, 1, true), message)
        end)lua");
}

LuaTest::~LuaTest() {
    state.reset();
    EXPECT_EQ(Box::living, 0);  // nothing keeps what scripts have let go
    Kennel::dogs.clear();
}

}  // namespace halcyon::test
