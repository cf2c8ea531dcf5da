/*
 * Finds the tests written in Lua and runs them. FindAll walks the project for .lua files that lie
 * directly in a folder `tests`, and Read turns their matching functions into cases. LuaCase::All
 * keeps that list, from which each fixture registers its own cases with GoogleTest. Run then loads
 * the helpers and the file into the fixture's state and calls one function.
 */
#include "lua/tests/LuaCases.h"

#include <filesystem>
#include <regex>
#include <set>
#include <sstream>

#include "engine/platform/Files.h"

namespace halcyon::test {
namespace {

const std::string kProject = HALCYON_SOURCE "/";

/// What each test has: a check that shows both values when it fails.
constexpr const char* kChecks = R"(
function same(got, wanted)
    if got ~= wanted then error(("%s, not %s"):format(tostring(got), tostring(wanted)), 2) end
end)";

void Read(const std::filesystem::path& path, std::vector<LuaCase>& cases) {
    static const std::regex fixtureLine("-- Fixture: (\\w+)"), caseLine("function ([A-Z]\\w*)\\(\\)");
    std::istringstream text(Files::Read(path));
    std::string fixture;
    int number = 0;
    for (std::string line; std::getline(text, line);) {
        ++number;
        std::smatch match;
        if (number == 1 && std::regex_match(line, match, fixtureLine)) fixture = match[1];
        if (std::regex_match(line, match, caseLine))
            cases.push_back({path, fixture, path.stem(), match[1], number});
    }
}

std::vector<LuaCase> FindAll() {
    std::vector<std::filesystem::path> files;
    std::filesystem::recursive_directory_iterator walk(kProject), end;
    for (; walk != end; ++walk) {
        const std::filesystem::path& path = walk->path();
        // This only stops the descent into build output and hidden folders; the walk goes on
        // beside them.
        if (path.filename() == "build" || path.filename().string().starts_with("."))
            walk.disable_recursion_pending();
        if (path.extension() == ".lua" && path.parent_path().filename() == "tests") files.push_back(path);
    }
    // The walk has no specified order; sorting gives the cases the same order each time.
    std::ranges::sort(files);
    std::vector<LuaCase> cases;
    for (const std::filesystem::path& path : files)
        Read(path, cases);
    return cases;
}

/// Without its fixture a file would be passed over.
TEST(LuaCases, AllAreRegistered) {
    // RegisterLuaCases passes the .lua path as the test's file, so a path absent from this set
    // belongs to a file that no fixture took up.
    std::set<std::string> registered;
    const testing::UnitTest& all = *testing::UnitTest::GetInstance();
    for (int i = 0; i < all.total_test_suite_count(); ++i)
        for (int k = 0; k < all.GetTestSuite(i)->total_test_count(); ++k)
            registered.insert(all.GetTestSuite(i)->GetTestInfo(k)->file());
    for (const LuaCase& found : LuaCase::All())
        EXPECT_TRUE(registered.contains(found.file))
            << found.file << " has no first line that names a fixture: '" << found.fixture << "'";
}

}  // namespace

const std::vector<LuaCase>& LuaCase::All() {
    // Built at the first call and not changed afterwards, because registered tests keep references
    // to its elements.
    static const std::vector<LuaCase> all = FindAll();
    return all;
}

// The order matters: the file may use `same` while it loads, and its functions exist only once it
// has run. The project's path is cut off here and put back by RunLuaFile, so that errors show the
// short path.
void LuaCase::Run(ScriptState& scripts) const {
    scripts.Run(kChecks, "checks");
    RunLuaFile(scripts, file.substr(kProject.size()));
    scripts.Run(name + "()", name);
}

void RunLuaFile(ScriptState& scripts, const std::string& path) {
    scripts.Run(Files::Read(kProject + path), path);
}

}  // namespace halcyon::test
