#pragma once

#include "framework/tests/ScriptTest.h"

namespace halcyon::test {

/// The game's own script state with the start scripts of the sample, windows, and packed content of its own
/// (see HostTest.cpp). Beside what ScriptTest gives, there are these globals:
///
///     root            the object that windows stand below
///     tap(object)     a click on it
///     calls()         the hooks that ran since the last call
class HostTest : public ScriptTest {
protected:
    static void SetUpTestSuite();
    void SetUp() override;
    void TearDown() override;
    static ScriptState& Scripts();
};

}  // namespace halcyon::test
