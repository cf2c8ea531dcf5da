#pragma once

#include "framework/tests/ScriptTest.h"

namespace halcyon::test {

/// Snippets that run in the game's own script state, with the start scripts of the sample, windows, and
/// packed content of their own (see HostTest.cpp). Beside what ScriptTest gives:
///
///     root                the object that windows stand below
///     tap(object)         a click on it
class HostTest : public ScriptTest {
protected:
    static void SetUpTestSuite();
    void SetUp() override;
    void TearDown() override;
};

}  // namespace halcyon::test

#define HALCYON_HOST_TESTS(Suite, snippets) \
    INSTANTIATE_TEST_SUITE_P(Suite, HostTest, testing::ValuesIn(snippets), NameOfSnippet)
