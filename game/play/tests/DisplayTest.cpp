/*
 * Gives display test scripts a global that asks the pools, and loads the Lua files they build on.
 */
#include "game/play/tests/DisplayTest.h"

#include "game/play/fx/EffectResFacade.h"
#include "game/play/tests/Pools.h"

namespace halcyon::test {

void DisplayTest::SetUp() {
    PlayTest::SetUp();
    Scripts().SetGlobal("taken", Callback(&TakenFromPools));
    for (const char* file : {"Facts.lua", "DisplayTest.lua"})
        RunLuaFile(Scripts(), std::string("game/play/tests/") + file);
}

void DisplayTest::TearDown() {
    Entities().RemoveAllActor();
    // Four seconds, so that effects which outlive their actors can run out before Clear.
    Frames(20, 0.2);
    EffectResFacade::Clear();
    EXPECT_EQ(TakenFromPools(), "");
    PlayTest::TearDown();
}

HALCYON_LUA_FIXTURE(DisplayTest);

}  // namespace halcyon::test
