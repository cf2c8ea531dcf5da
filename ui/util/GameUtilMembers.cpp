/*
 * Adds two calls to GameUtil for scripts: one writes a level in the player's language, the other
 * climbs from an object to the window around it.
 */
#include "ui/util/GameUtilMembers.h"

#include "engine/object/ClassBuilder.h"
#include "framework/text/StrExt.h"
#include "framework/util/GameUtil.h"
#include "ui/localization/LangFacade.h"
#include "ui/window/XUIWindow.h"

namespace halcyon {

std::string LvToString(int level) {
    return StrExt::Format(LangFacade::GetLang("cs_common_lv"), level);
}

namespace {

/// The nearest window that a script runs, else the nearest one.
Ref<XUIWindow> FindParentWindow(Ref<SceneObject> object) {
    Ref<XUIWindow> nearest;
    // Starts with the object itself. A plain window is only remembered while the climb goes on, so
    // a scripted one further up wins; with no window at all the answer is null.
    for (SceneObject* step = object.Get(); step; step = step->ParentObject()) {
        const Ref<XUIWindow> window = step->GetComponent<XUIWindow>();
        if (window && window->IsScripted()) return window;
        if (!nearest) nearest = window;
    }
    return nearest;
}

}  // namespace

HALCYON_EXTEND(GameUtil) {
    type.Method("FindParentWindow", &FindParentWindow).Method("LvToString", &LvToString);
}

}  // namespace halcyon
