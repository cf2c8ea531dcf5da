/*
 * A pet whose behaviour follows from the building it is given: idle without one, otherwise
 * standing by or working. OnInitComponents adds the parts and registers the three states,
 * initWithConfig fills the parts from the pet's table row, and SetBuilding and ChangeWorkState
 * switch between the states afterwards. Scripts reach it through the description at the end.
 */
#include "game/home/HomePetEntity.h"

#include "config/ConfigFacade.h"
#include "config/catalogue/CharacterTables.h"
#include "engine/object/ClassBuilder.h"
#include "game/home/PetStates.h"
#include "game/home/yard/YardBuildingEntity.h"
#include "game/play/entity/GameEntityType.h"
#include "game/play/kinds/MakeEntity.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/AutoPathComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/presentation/PetDisplayComponent.h"
#include "game/play/presentation/headup/DialogBubbleComponent.h"

namespace halcyon {

const int HomePetEntity::kEntityType = GameEntityType::HomePetEntity;

static constexpr Vector3 kOffTheMap{-1000, 0, -1000};

void HomePetEntity::OnInitComponents() {
    Add<PetDisplayComponent>();
    Add<ActorStateComponent>();
    Add<AutoPathComponent>();
    Add<DialogBubbleComponent>();

    // The state machine belongs to ActorStateComponent, so that has to be added before a state can
    // be registered.
    StateMachine& states = *Get<ActorStateComponent>()->GetStateMachine();
    states.RegisterState(EntityStateName::PetIdleState, Make<PetIdleState>(*this));
    states.RegisterState(EntityStateName::PetStandbyState, Make<PetStandbyState>(*this));
    states.RegisterState(EntityStateName::PetWorkingState, Make<PetWorkingState>(*this));
}

void HomePetEntity::initWithConfig(int petId) {
    // Fetched before anything is written, so a missing row leaves the pet unchanged.
    const PetCVO& row = Need(GetTable<PetCTable>().getByID(petId), "the pet's row");
    m_StaticId = petId;
    Get<MoveComponent>()->InitMoveData(kOffTheMap, {1, 0, 0}, row.moveSpeed);
    Get<DisplayComponent>()->ChangeFaceTo(FacingDir::Right);
    Get<PetDisplayComponent>()->InitDisplay(petId);
}

// IsInBuilding rests on this, so it is false as well for a pet that works at a building of the
// home.
YardBuildingEntity* HomePetEntity::GetWorkingBuilding() const {
    GameEntity* workplace = GetWorkplace();
    return workplace ? workplace->As<YardBuildingEntity>() : nullptr;
}

void HomePetEntity::SetBuilding(GameEntity* building, int stationIndex, bool isWorking) {
    // Stored before the state changes, because ChangeWorkState hands GetWorkplace() to the new
    // state. Without a building isWorking has no effect.
    m_Workplace = building;
    m_StationIndex = stationIndex;
    building ? ChangeWorkState(isWorking) : ChangeState(EntityStateName::PetIdleState);
}

void HomePetEntity::ChangeWorkState(bool isWorking) {
    ChangeState(isWorking ? EntityStateName::PetWorkingState : EntityStateName::PetStandbyState,
                GetWorkplace());
}

HALCYON_DESCRIBE(HomePetEntity) {
    using Self = HomePetEntity;
    type.Factory(&MakeEntity<Self>)
        .Method("initWithConfig", &Self::initWithConfig)
        .Method("SetBuilding", &Self::SetBuilding)
        .Method("ChangeWorkState", &Self::ChangeWorkState)
        .Method("IsInBuilding", &Self::IsInBuilding)
        .Property("WorkingBuilding", &Self::GetWorkingBuilding)
        .Property("StationIndex", &Self::GetStationIndex);
}

}  // namespace halcyon
