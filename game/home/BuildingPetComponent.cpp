#include "game/home/BuildingPetComponent.h"

#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "game/home/BuildingDisplayComponent.h"
#include "game/home/HomeBuildingEntity.h"
#include "game/home/HomePetEntity.h"
#include "game/home/yard/YardBuildingDisplayComponent.h"
#include "game/home/yard/YardBuildingEntity.h"
#include "game/home/yard/YardModule.h"
#include "game/play/entity/EntityModule.h"
#include "game/play/entity/MoveComponent.h"

namespace halcyon {

namespace {

constexpr float kBeforeTheWall = 0.25f;

/// A building of the home has no stations: its pet stands before the middle of its lower edge.
Vector3 GetStationPosition(GameEntity& building, int stationIndex) {
    if (const auto* inYard = building.As<YardBuildingEntity>())
        return inYard->Get<YardBuildingDisplayComponent>()->GetStationPos(stationIndex);
    const float middle = AsHomeBuilding(building).Get<BuildingDisplayComponent>()->GetCenterPosition().x;
    return building.GetDisplayPosition() + Vector3(middle, 0, -kBeforeTheWall);
}

}  // namespace

/// Not one that has gone, nor one that another station has taken since.
HomePetEntity* BuildingPetComponent::FindPet(int stationIndex) const {
    const auto found = m_Pets.find(stationIndex);
    auto* pet = found == m_Pets.end() ? nullptr : static_cast<HomePetEntity*>(found->second.Get());
    if (!pet || pet->IsRelease()) return nullptr;
    return pet->GetEmployer() == this && (!pet->IsInBuilding() || pet->GetStationIndex() == stationIndex)
               ? pet
               : nullptr;
}

void BuildingPetComponent::SetPet(EntityId id, int staticId, int stationIndex) {
    const HomePetEntity* present = FindPet(stationIndex);
    if (IsRelease() || (present && present->GetId() == id)) return;
    RemovePet(stationIndex);
    if (!id) return;

    HomePetEntity* pet = NeedModule<YardModule>().GetHomePet(id, staticId);
    if (!pet) return XLogger::LogError("can't find pet");
    m_Pets[stationIndex] = pet;
    pet->SetEmployer(this);
    if (auto* building = GetEntity().As<YardBuildingEntity>())
        pet->SetBuilding(building, stationIndex, true);
    else
        pet->ChangeWorkState(true);
    Place(*pet, stationIndex);
}

void BuildingPetComponent::RemovePet(int stationIndex) {
    HomePetEntity* pet = FindPet(stationIndex);
    m_Pets.erase(stationIndex);
    if (!pet) return;
    pet->SetEmployer(nullptr);
    pet->Get<DisplayComponent>()->SetAvatarOffset({});
    NeedModule<YardModule>().GiveBackPet(pet);
}

void BuildingPetComponent::ChangeWorkState(int stationIndex, bool isWorking) {
    if (HomePetEntity* pet = FindPet(stationIndex)) pet->ChangeWorkState(isWorking);
}

void BuildingPetComponent::Place(HomePetEntity& pet, int stationIndex) const {
    const Vector3 station = GetStationPosition(GetEntity(), stationIndex);
    pet.Get<MoveComponent>()->TransferToPosition({station.x, 0, station.z});
    pet.Get<DisplayComponent>()->SetAvatarOffset({0, station.y, 0});
}

void BuildingPetComponent::PlaceAll() {
    for (const auto& station : std::map(m_Pets))  // scripts hear of each move
        if (HomePetEntity* pet = FindPet(station.first)) Place(*pet, station.first);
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
