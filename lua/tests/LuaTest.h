#pragma once

#include <gtest/gtest.h>

#include "lua/ScriptState.h"
#include "lua/tests/TestClasses.h"

namespace halcyon::test {

/// A script state with the global `dog`, and `fails(text, function)`, which demands an error that contains
/// the text.
class LuaTest : public testing::Test {
protected:
    LuaTest();
    ~LuaTest() override;

    Value Run(const std::string& text) { return state->Run(text, "test"); }
    template <class T>
    T Get(const std::string& expression) {
        return FromValue<T>(Run("return " + expression));
    }

    std::unique_ptr<ScriptState> state = std::make_unique<ScriptState>();
    Ref<Dog> dog;
};

}  // namespace halcyon::test
