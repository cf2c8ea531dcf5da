/*
 * Runs the Lua cases whose files name the fixture `Members`, with warnings hidden for as long as
 * each fixture lives.
 */
#include "engine/core/Log.h"
#include "lua/tests/LuaCases.h"
#include "lua/tests/LuaTest.h"

namespace halcyon::test {
namespace {

/// Some use destroyed objects.
class Members : public LuaTest {
protected:
    Members() { Log::SetShown(LogKind::Warning, false); }
    ~Members() override { Log::SetShown(LogKind::Warning, true); }
    ScriptState& Scripts() { return *state; }
};
HALCYON_LUA_FIXTURE(Members);

}  // namespace
}  // namespace halcyon::test
