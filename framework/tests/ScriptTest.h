#pragma once

#include "lua/tests/LuaCases.h"

namespace halcyon::test {

/// A fresh world with the framework set up as the client does, and a script state with these globals:
///
///     frame(seconds, count)   runs frames; a fiftieth of a second and one if left out
///     logged()                the warnings and errors since the last call, one a line, without their time
///     fails(text, f, ...)     f must fail with an error that contains the text
///
/// An error that the test has not asked for fails it.
class ScriptTest : public testing::Test {
protected:
    void SetUp() override;
    void TearDown() override;

    ScriptState& Scripts() { return *m_State; }
    static void AddGlobals(ScriptState& scripts);
    static std::string Logged();

    std::unique_ptr<ScriptState> m_State;
};

}  // namespace halcyon::test
