/*
 * Moves a building of the home to the state in its record, with a short show where the old state
 * calls for one. OnPrepare reads the new state, OnStateEnter applies it and picks the show, and a
 * timer leads to CompleteShow, which leaves the state. OnStateExit clears the show away, then
 * brings the model and the occupied cells up to date. A release clears the show as well.
 */
#include "game/home/BuildingBuildState.h"

#include <utility>

#include "config/ConfigFacade.h"
#include "config/catalogue/SettingTables.h"
#include "engine/object/ClassBuilder.h"
#include "framework/modules/ModuleManager.h"
#include "game/home/BuildingDisplayComponent.h"
#include "game/home/BuildingStateComponent.h"
#include "game/home/HomeBuildModule.h"
#include "game/home/HomeBuildingEntity.h"
#include "game/home/HomeBuildingInfo.h"
#include "game/home/HomeBuildingUIComponent.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/fx/SceneRoot.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/stage/audio/AudioFacade.h"

namespace halcyon {

namespace {

constexpr int kToBeRepaired = 1, kLaidOut = 2;
constexpr float kShowSeconds = 3;

Vector3 CentreOf(GameEntity& building) {
    return AsHomeBuilding(building).Get<BuildingDisplayComponent>()->GetCenterWorldPosition();
}

}  // namespace

void BuildingBuildState::OnPrepare() {
    AsHomeBuilding(GetOwner());
    // The number is copied, so a later change to the record does not alter the state that this
    // show leads to.
    m_NewState = Need(GetParam().As<HomeBuildingInfo>(), "the building's record").State;
}

void BuildingBuildState::OnStateEnter() {
    HomeBuildingEntity& building = AsHomeBuilding(GetOwner());
    building.Get<HomeBuildingUIComponent>()->SetVisibleByFunction(false);
    // Read before it is overwritten, because the old state decides which show there is.
    const int oldState = building.GetBuildingState();
    building.SetBuildingState(m_NewState);

    if (oldState == kLaidOut) {
        m_BuildActor = TakeBuildingSite(CentreOf(building));
    } else if (oldState == kToBeRepaired) {
        m_Effect = EffectResFacade::CreateNoneDestroyEffect(GetTable<HomeBaseCTable>().repairBuildingEffect);
        m_Effect->SetParent(GetSceneRoot(SceneRoot::Effect));
        m_Effect->SetPosition(CentreOf(building));
    } else {
        // Any other old state has no show, so neither timer nor sound is started.
        return Leave<BuildingBuildState>(building);
    }
    CallLater(kShowSeconds, {this, &BuildingBuildState::CompleteShow});
    m_SoundId = AudioFacade::PlaySound(kBuildSound);
}

void BuildingBuildState::CompleteShow() {
    // Forgetting the id before Leave keeps ClearSound from cutting the sound off. When the show is
    // broken off earlier, the id is still set and the sound stops.
    m_SoundId = -1;  // it plays out
    PlayEffectAt(GetTable<HomeBaseCTable>().buildFinishEffect, CentreOf(GetOwner()));
    Leave<BuildingBuildState>(GetOwner());
    AsHomeBuilding(GetOwner()).Get<BuildingStateComponent>()->ShowProduction();
}

void BuildingBuildState::OnStateExit() {
    StopShow();
    HomeBuildingEntity& building = AsHomeBuilding(GetOwner());
    building.Get<BuildingDisplayComponent>()->UpdateBuildingState();
    NeedModule<HomeBuildModule>().OccupyGrid(building);
}

void BuildingBuildState::StopShow() {
    // Each step empties what it lets go of, so a second call, such as a release after the exit,
    // finds nothing left to do.
    if (m_Effect) std::exchange(m_Effect, nullptr)->Release();
    ClearSound();
    RemoveBuildingSite(m_BuildActor);
}

void BuildingBuildState::ClearSound() {
    // Only ids above 0 stand for a sound that can be stopped.
    if (const int id = std::exchange(m_SoundId, -1); id > 0) AudioFacade::StopSound(id);
}

HALCYON_DESCRIBE(BuildingBuildState) {
    type.Constructor<GameEntity&>().Method("ClearSound", &BuildingBuildState::ClearSound);
}

}  // namespace halcyon
