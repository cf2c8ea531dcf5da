/*
 * Holds the two lists of steps that end what belongs to a scene and what belongs to a role, and
 * runs them. Both go through Run, which guards each step by itself. In the scene's list the order
 * matters: listeners hear of the leaving before anything is cleared, the grid is emptied before
 * the actors are removed, and effects are cleared after the actors because these may leave some
 * behind.
 */
#include "game/play/world/Leaving.h"

#include "config/dynamic/FacadeDTable.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/modules/ModuleManager.h"
#include "game/play/battle/BattleEffect.h"
#include "game/play/battle/BattleModule.h"
#include "game/play/battle/WarningBox.h"
#include "game/play/battle/bullets/BulletManager.h"
#include "game/play/battle/digits/FloatDigitManager.h"
#include "game/play/entity/Anchor.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/world/AutoPathModule.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/Errand.h"
#include "game/play/world/GameInputManager.h"
#include "game/play/world/GridContainer.h"
#include "game/play/world/HouseEnterModule.h"
#include "game/play/world/IHome.h"
#include "game/play/world/IPlotPlayer.h"
#include "game/play/world/InstanceWatchModule.h"
#include "game/play/world/InteractiveModule.h"
#include "game/play/world/SceneDropModule.h"
#include "game/play/world/SceneModule.h"
#include "game/play/world/SelectorModule.h"
#include "game/play/world/WorldManager.h"
#include "game/stage/camera/CameraManager.h"

namespace halcyon {
namespace {

using Step = void (*)();

// In the order in which they go. A step that fails does not keep the others.

constexpr Step kOfScene[] = {
    [] { GlobalEventListener::DispatchEvent(GlobalEventDefine::On_Leave_Scene); },
    [] {
        if (IPlotPlayer* plots = IPlotPlayer::Find()) plots->StopPlot(false);
    },
    [] { Anchor::HideAll(Anchor::Story, false); },  // a script may have cleared the screen without a story
    [] { NeedModule<InteractiveModule>().Clear(); },
    [] { NeedModule<SelectorModule>().SetSelectedEntity(nullptr); },
    [] { NeedModule<SelectorModule>().SetIndicatorTarget(nullptr); },
    [] { NeedModule<SceneModule>().OnLeaveScene(); },
    [] {
        // Elsewhere the home stays untouched, even though its module is installed.
        if (IHome* home = IHome::GetInHomeScene()) home->Clear();
    },
    [] { CameraManager::GetInstance()->BackToRecord(); },  // from a close-up
    &WarningBoxFacade::Clear,
    &BulletManager::Clear,
    [] { FloatDigitManager::GetInstance()->Clear(); },
    &BattleEffect::Clear,
    [] { NeedModule<BattleModule>().ClearCastQueue(); },
    [] { Entities().GetGridContainer()->Clear(); },
    [] { Entities().RemoveAllActor(); },
    // Also what some have left behind as they went
    &EffectResFacade::Clear,
    [] { NeedModule<SceneDropModule>().Clear(); },
    [] { NeedModule<HouseEnterModule>().Leave(); },
};

// State that a change of scene does not reset. A flag such as ForbidOperation would otherwise
// still hold for the next role.
constexpr Step kOfRole[] = {
    [] { NeedModule<BattleModule>().ForgetRole(); },
    [] { NeedModule<AutoPathModule>().StopFollow(); },
    [] { Errand::Present().End(WalkEnd::Stopped); },
    [] { GameInputManager::GetInstance()->ForbidOperation = false; },
    [] { WorldManager::GetInstance()->IsCapturePetState = false; },
    [] { NeedModule<InstanceWatchModule>().ExitWatchMode(); },
    &FacadeDTable::ClearRows,
};

// Taking the list by auto keeps it an array with its length, so lists of different sizes fit.
void Run(const auto& steps) {
    // Guarded one by one: a single guard around the loop would drop every step after the first
    // failure.
    for (const Step step : steps)
        XLogger::Guard(step);
}

}  // namespace

// NormalScene::Leave calls this while its state is Leaving, so a step that asks to leave again has
// no effect there.
void EndWhatBelongsToScene() {
    Run(kOfScene);
}
// Does not run the scene's steps; those need their own call.
void EndWhatBelongsToRole() {
    Run(kOfRole);
}

}  // namespace halcyon
