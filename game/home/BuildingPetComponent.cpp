/*
 * Puts pets at a building's stations and hands them back to YardModule. No list is kept here:
 * FindPet searches the module's workers of this building for the station index, so SetBuilding
 * must come before a pet can be found. PlaceAll repeats the placing when the model has loaded or
 * the display position changes.
 */
#include "game/home/BuildingPetComponent.h"

#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "framework/modules/ModuleManager.h"
#include "game/home/BuildingDisplayComponent.h"
#include "game/home/HomeBuildingEntity.h"
#include "game/home/HomePetEntity.h"
#include "game/home/yard/YardBuildingDisplayComponent.h"
#include "game/home/yard/YardBuildingEntity.h"
#include "game/home/yard/YardModule.h"
#include "game/play/parts/MoveComponent.h"

namespace halcyon {

namespace {

constexpr float kBeforeTheWall = 0.25f;

/// A building of the home has no stations: its pet stands before the middle of its lower edge.
Vector3 GetStationPosition(GameEntity& building, int stationIndex) {
    if (const auto* inYard = building.As<YardBuildingEntity>())
        return inYard->Get<YardBuildingDisplayComponent>()->GetStationPos(stationIndex);
    const float middle = AsHomeBuilding(building).Get<BuildingDisplayComponent>()->GetCenterPosition().x;
    // With the corner at (10, 0, 6) and a middle of 2, the pet stands at (12, 0, 5.75).
    return building.GetDisplayPosition() + Vector3(middle, 0, -kBeforeTheWall);
}

}  // namespace

HomePetEntity* BuildingPetComponent::FindPet(int stationIndex) const {
    for (HomePetEntity* pet : NeedModule<YardModule>().GetPets().FindWorkers(GetEntity()))
        if (pet->GetStationIndex() == stationIndex) return pet;
    return nullptr;
}

void BuildingPetComponent::SetPet(EntityId id, int staticId, int stationIndex) {
    const HomePetEntity* present = FindPet(stationIndex);
    // The same pet again keeps its place and is not fetched anew.
    if (IsRelease() || (present && present->GetId() == id)) return;
    // The station is cleared first, so two pets never share it; with the id 0 that is all that
    // happens.
    RemovePet(stationIndex);
    if (!id) return;

    HomePetEntity* pet = NeedModule<YardModule>().GetHomePet(id, staticId);
    if (!pet) return XLogger::LogError("can't find pet");
    pet->SetBuilding(&GetEntity(), stationIndex, true);
    Place(*pet, stationIndex);
}

void BuildingPetComponent::RemovePet(int stationIndex) {
    HomePetEntity* pet = FindPet(stationIndex);
    if (!pet) return;
    // Place may have raised the avatar, and the pet must not take that height along.
    pet->Get<DisplayComponent>()->SetAvatarOffset({});
    NeedModule<YardModule>().GiveBackPet(pet);
}

void BuildingPetComponent::ChangeWorkState(int stationIndex, bool isWorking) {
    if (HomePetEntity* pet = FindPet(stationIndex)) pet->ChangeWorkState(isWorking);
}

void BuildingPetComponent::Place(HomePetEntity& pet, int stationIndex) const {
    const Vector3 station = GetStationPosition(GetEntity(), stationIndex);
    if (station == Vector3()) return;  // nobody knows before the yard's building has been loaded
    // The entity stays on the ground and only its avatar is raised: a station at (3, 0.5, 2) moves
    // the pet to (3, 0, 2) and lifts the avatar by 0.5.
    pet.Get<MoveComponent>()->TransferToPosition({station.x, 0, station.z});
    pet.Get<DisplayComponent>()->SetAvatarOffset({0, station.y, 0});
}

void BuildingPetComponent::PlaceAll() {
    for (HomePetEntity* pet : NeedModule<YardModule>().GetPets().FindWorkers(GetEntity()))
        Place(*pet, pet->GetStationIndex());
}

HALCYON_DESCRIBE(BuildingPetComponent) {
    using Self = BuildingPetComponent;
    type.Constructor<GameEntity&>()
        .Method("SetPet", &Self::SetPet)
        .Method("RemovePet", &Self::RemovePet)
        .Method("ChangeToWorking", &Self::ChangeToWorking)
        .Method("ChangeToStandBy", &Self::ChangeToStandBy);
}

}  // namespace halcyon
