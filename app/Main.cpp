/*
 * Starts the game's parts once and then drives those without frames of their own. Two tables of
 * plain functions hold the order: OnCreated walks kStarts, whose last entry enters the
 * LaunchState, and each frame walks kTicks. Key, pause and quit notices are turned into global
 * events, so other parts can listen without knowing this component.
 */
#include "app/Main.h"

#include "app/GameStateManager.h"
#include "app/LaunchState.h"
#include "assets/facade/EngineResource.h"
#include "assets/facade/ResFacade.h"
#include "config/dynamic/FacadeDTable.h"
#include "engine/app/Application.h"
#include "engine/input/Input.h"
#include "engine/object/ClassBuilder.h"
#include "engine/platform/Device.h"
#include "framework/constants/GameConsts.h"
#include "framework/constants/VersionConfig.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/log/XLogger.h"
#include "framework/modules/ModuleManager.h"
#include "framework/objectpool/PoolManager.h"
#include "framework/time/AppPauseTimeOut.h"
#include "framework/time/TickUtil.h"
#include "framework/time/TimeFacade.h"
#include "game/graph/runtime/GraphFacade.h"
#include "game/play/battle/WarningBox.h"
#include "game/play/battle/bullets/BulletManager.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/presentation/headup/FloatingComponent.h"
#include "game/play/world/EntityModule.h"
#include "online/FacadeNet.h"
#include "online/platform/LogToServer.h"
#include "online/platform/PlatformManager.h"
#include "ui/window/XUIManager.h"

namespace halcyon {
namespace {

// Comes first in kStarts, because later parts read GameConsts; LaunchState, for one, asks
// NeedVersionCheck. Client has loaded VersionConfig before the scene with this component.
void SetUpApplication() {
    Application::SetTargetFrameRate(60);
    Device::SetScreenRules({.sleepAfterSeconds = -1, .portrait = false, .portraitUpsideDown = false});
    GameConsts::ShowDebug = VersionConfig::ShowDebug;
    GameConsts::NeedVersionCheck = VersionConfig::NeedVersionCheck;
}

using Step = void (*)();

/// Each part may use those above it.
constexpr Step kStarts[] = {
    &SetUpApplication,
    [] { EngineResource::SetInstance(Make<CustomEngineResource>()); },
    &XLogger::Init,
    &FacadeNet::Init,
    [] { XFacade::Init(); },
    &PoolManager::Init,
    &FacadeDTable::InitAllDTable,
    &XUIManager::Init,
    &GraphFacade::Init,
    &LogToServerUtils::Init,
    [] { PlatformManager::GetInstance()->OnInit(); },
    [] { GameStateManager::GetInstance()->ChangeState<LaunchState>(); },
};

// The state machine goes first, so a change of state is made before the other parts tick in the
// same frame.
constexpr Step kTicks[] = {
    [] { GameStateManager::GetInstance()->UpdateMachine(); },
    &BulletManager::Tick,
    &PoolManager::Tick,
    &GraphFacade::Tick,
    &WarningBoxFacade::Tick,
    &TickUtil::Tick,
    [] {
        // The modules are created later, by ModuleFacade::InitModule. As long as there is no
        // EntityModule, this step does nothing.
        if (const auto entities = Module<EntityModule>()) entities->Tick(float(Clock::Step()));
    },
    &EffectResFacade::Tick,
    &ResFacade::UpdateLoader,
};

}  // namespace

void Main::OnCreated() {
    // Done before any part starts, so that a scene loaded by one of them does not take this object
    // away.
    GetObject()->SurviveSceneLoads();
    for (const Step start : kStarts)
        start();
}

void Main::Tick() {
    for (const Step tick : kTicks)
        tick();
}

void Main::OnFrame() {
    Tick();
    // The event is sent in every frame in which the key is held, not once per press.
    if (Input::IsKeyHeld("O")) GlobalEventListener::DispatchEvent(GlobalEventDefine::TestEvent);
}

void Main::OnLateFrame() {
    // Placed in the late frame, after OnFrame has ticked the entities, so the floating parts
    // follow this frame's positions and do not trail by one.
    FloatingComponent::PlaceAll();
    // The window manager answers the back key first, as its call is an argument; listeners then
    // receive that answer along with the event.
    if (Input::TakeKey("Escape"))
        GlobalEventListener::DispatchEvent(GlobalEventDefine::On_Back_Key, XUIManager::AnswerBackKey());
}

void Main::OnPaused(bool isPaused) {
    // AppPauseTimeOut is told before the listeners, so what they ask of it already reflects the
    // change.
    AppPauseTimeOut::OnApplicationPause(isPaused);
    GlobalEventListener::DispatchEvent(isPaused ? GlobalEventDefine::On_Application_Pause
                                                : GlobalEventDefine::On_Application_Resume);
}
void Main::OnQuit() {
    GlobalEventListener::DispatchEvent(GlobalEventDefine::On_Application_Quit);
}

HALCYON_DESCRIBE(Main) {}

}  // namespace halcyon
