/*
 * Sets up the object that carries the timer host and opens it and the timers to scripts. Init
 * comes first: the calls of TimeFacade go straight to the instance of XTimeManager and do not
 * check that there is one.
 */
#include "framework/time/TimeFacade.h"

#include "engine/object/ClassBuilder.h"
#include "framework/constants/FixedMembers.h"

namespace halcyon {
namespace {

// Empty until Init has run, and GetEngineGO then hands out that empty reference.
Ref<SceneObject> g_Engine;

}  // namespace

Ref<SceneObject> XFacade::Init() {
    g_Engine = SceneObject::New("XEngine");
    // Without this the timers would end with the scene in which Init ran.
    g_Engine->SurviveSceneLoads();
    g_Engine->AddComponent<XTimeManager>();
    return g_Engine;
}
Ref<SceneObject> XFacade::GetEngineGO() {
    return g_Engine;
}

HALCYON_DESCRIBE(XFacade) {
    type.Property("xEngineGO", &XFacade::GetEngineGO)
        .Method("Init", &XFacade::Init)
        .Method("GetEngineGO", &XFacade::GetEngineGO)
        .Method("GetLastHttpError", &XFacade::GetLastHttpError)
        .Method("TestHotfix", &NoEffect<>);
}

// Of the two ways to start a coroutine, scripts get the one for a ScriptRoutine; the other takes a
// C++ coroutine.
HALCYON_DESCRIBE(TimeFacade) {
    type.Method("CallLater", &TimeFacade::CallLater)
        .Method("CallRepeat", &TimeFacade::CallRepeat)
        .Method("StopTimer", &TimeFacade::StopTimer)
        .Method("CallFrame", &TimeFacade::CallFrame)
        .Method("StopFrame", &TimeFacade::StopFrame)
        .Method("CallLateUpdate", &TimeFacade::CallLateUpdate)
        .Method("StopLateUpdate", &TimeFacade::StopLateUpdate)
        .Method("CallFrameLater", &TimeFacade::CallFrameLater)
        .Method("CallNextFrame", &TimeFacade::CallNextFrame)
        .Method("CallEndOfFrame", &TimeFacade::CallEndOfFrame)
        .Method("StartTimeCoroutine", Overload<Ptr<ScriptRoutine>>(&TimeFacade::StartTimeCoroutine))
        .Method("StopTimeCoroutine", &TimeFacade::StopTimeCoroutine);
}

}  // namespace halcyon
