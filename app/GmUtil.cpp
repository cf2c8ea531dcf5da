/*
 * Switches the debug overlay on the engine's root object to match `GameConsts::ShowDebug`, and
 * gives scripts access to it and to the inherited switches.
 */
#include "app/GmUtil.h"

#include "engine/object/ClassBuilder.h"
#include "framework/constants/GameConsts.h"
#include "framework/modules/Need.h"
#include "framework/time/TimeFacade.h"
#include "game/devtools/XPerformance.h"
#include "scripted/LuaScriptManager.h"

namespace halcyon {

void GmUtil::ShowGmTools() {
    SceneObject& root = Need(XFacade::GetEngineGO().Get(), "the object XEngine");
    if (GameConsts::ShowDebug) {
        root.GetOrAddComponent<XPerformance>();
        // Asking for the instance is what starts the scripts, so that the overlay can read their
        // memory.
        XPerformance::SetGetLuaMemFunc({LuaScriptManager::GetInstance().Get(), &LuaScriptManager::GetMemory});
    } else if (const Ref<XPerformance> overlay = root.GetComponent<XPerformance>()) {
        // The overlay is looked up but not added here: with none there, nothing is done.
        overlay->CloseDebug();
    }
}

HALCYON_DESCRIBE(GmUtil) {
    type.AddIds(kIds);
    type.Method("IsOn", &GmUtil::IsOn)
        .Method("SetSwitch", &GmUtil::SetSwitch)
        .Method("ShowGmTools", &GmUtil::ShowGmTools);
}

}  // namespace halcyon
