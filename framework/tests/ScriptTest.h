#pragma once

#include <gtest/gtest.h>

#include "lua/ScriptState.h"

namespace halcyon::test {

/// A piece of script that asserts by itself. Every suite is a table of these.
struct Snippet {
    const char* name;
    const char* text;
    const char* steps = "";  ///< functions that several snippets share; they stand before the text
};

/// Runs it in a fresh world, with the framework set up as the client does, and these globals:
///
///     frame(seconds, count)   runs frames; a fiftieth of a second and one if left out
///     logged()                the warnings and errors since the last call, one a line, without their time
///     fails(text, f)          f must fail with an error that contains the text
///
/// An error that the snippet has not asked for fails the test.
class ScriptTest : public testing::TestWithParam<Snippet> {
protected:
    void SetUp() override;
    void TearDown() override;
    std::unique_ptr<ScriptState> m_State;
};

inline std::string NameOfSnippet(const testing::TestParamInfo<Snippet>& info) {
    return info.param.name;
}

}  // namespace halcyon::test

#define HALCYON_SCRIPT_TESTS(Suite, snippets) \
    INSTANTIATE_TEST_SUITE_P(Suite, ScriptTest, testing::ValuesIn(snippets), NameOfSnippet)
