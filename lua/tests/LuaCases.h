#pragma once

#include <gtest/gtest.h>

#include "lua/ScriptState.h"

namespace halcyon::test {

/// A test that stands in a .lua file of a folder `tests`:
///
///     -- Fixture: WindowTest
///
///     function AWindowsLife()
///         ...
///     end
///
/// A function without parameters whose name begins with a capital letter is a test of its own. It runs in a
/// fresh fixture, after the whole file. `same(got, wanted)` fails with both values. New files and functions
/// are found by themselves.
struct LuaCase {
    std::string file, fixture, suite, name;
    int line;

    static const std::vector<LuaCase>& All();
    void Run(ScriptState& scripts) const;
};

/// Runs a file of this project; errors name it and the line.
void RunLuaFile(ScriptState& scripts, const std::string& path);

template <class Fixture>
class LuaCaseIn final : public Fixture {
public:
    explicit LuaCaseIn(const LuaCase& luaCase) : m_Case(luaCase) {}

private:
    void TestBody() override { m_Case.Run(this->Scripts()); }
    const LuaCase& m_Case;
};

/// For HALCYON_LUA_FIXTURE, which stands beside a fixture with a function `Scripts`.
template <class Fixture>
bool RegisterLuaCases(const std::string& fixture) {
    for (const LuaCase& found : LuaCase::All())
        if (found.fixture == fixture)
            testing::RegisterTest(found.suite.c_str(), found.name.c_str(), nullptr, nullptr,
                                  found.file.c_str(), found.line,
                                  [&found]() -> Fixture* { return new LuaCaseIn<Fixture>(found); });
    return true;
}

}  // namespace halcyon::test

#define HALCYON_LUA_FIXTURE(Fixture) \
    [[maybe_unused]] static const bool kHas##Fixture = halcyon::test::RegisterLuaCases<Fixture>(#Fixture)
