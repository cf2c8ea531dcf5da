#include "game/play/tests/DisplayTest.h"

#include "engine/platform/Files.h"
#include "game/play/tests/Pools.h"
#include "scripted/LuaScriptManager.h"

namespace halcyon::test {

TEST_P(DisplayTest, Holds) {
    LuaScriptManager::GetInstance()->GetMainState().SetGlobal("taken", Callback(&TakenFromPools));
    Run(Files::Read(HALCYON_SOURCE "/game/play/tests/Displays.lua").c_str(), "Displays");
    Run(GetParam().text, GetParam().name);
    Entities().RemoveAllActor();
    Run("frame(0.2, 20) EffectResFacade.Clear() same(taken(), '')");
}

}  // namespace halcyon::test
