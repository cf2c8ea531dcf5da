/*
 * Keeps a yard building's state, level and busy stations, and turns their changes into calls on
 * the display, the bubble and the pets. Leaving the building site runs in two halves:
 * ShowBuildingAnimation hides the bubble and hands OnBuilt to the display, and OnBuilt finishes
 * the change. Work goes through m_WorkEnds: SetStationInfo writes or removes an entry, OnTick
 * takes out those whose time has come, and ShowWork shows what the map then says.
 */
#include "game/home/yard/YardBuildingStateComponent.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/object/ClassBuilder.h"
#include "framework/time/TimeUtil.h"
#include "game/home/BuildingPetComponent.h"
#include "game/home/yard/YardBuildingDisplayComponent.h"
#include "game/home/yard/YardBuildingEntity.h"
#include "game/home/yard/YardBuildingUIComponent.h"
#include "game/play/parts/RangeTriggerComponent.h"

namespace halcyon {

namespace {

constexpr int kCrop = 1;  // an output type
// The largest value, so a crop's entry does not fall due in OnTick and stays until SetStationInfo
// replaces or erases it.
constexpr std::uint64_t kNever = std::numeric_limits<std::uint64_t>::max();

}  // namespace

void YardBuildingStateComponent::UpdateState(int state, bool isUpdate) {
    // Stored before anything else, because UpdateBuilding below reads the new state back through
    // the entity.
    const int oldState = std::exchange(m_BuildingState, state);
    if (oldState == state || !isUpdate) return;
    // A visible change from 1 to 0 plays the animation and redraws; one from -1 to 0 only redraws.
    if (oldState == kBuildingSite) ShowBuildingAnimation();
    AsYardBuilding(GetEntity()).UpdateBuilding();
}

void YardBuildingStateComponent::UpdateLevel(int level, bool isUpdate) {
    // The exchange stands first in the condition, so the level is stored even when no effect
    // follows. A visible change from 1 to 2 shows the effect, and so does one from 3 to 2, but 0
    // to 1 does not.
    if (std::exchange(m_BuildingLevel, level) != level && level > 1 && isUpdate)
        AsYardBuilding(GetEntity()).Get<YardBuildingDisplayComponent>()->ShowUpgradeEffect();
}

// ---- Being built ----

void YardBuildingStateComponent::ShowBuildingAnimation() {
    if (IsRelease()) return;
    // First, since the show may be over at once. The new model switches the trigger on when it is seen.
    const YardBuildingEntity& building = AsYardBuilding(GetEntity());
    building.Get<YardBuildingUIComponent>()->SetVisibleByFunction(false);
    building.Get<RangeTriggerComponent>()->SetEnabled(false);
    building.Get<YardBuildingDisplayComponent>()->ChangeToBuild({this, &YardBuildingStateComponent::OnBuilt});
}

void YardBuildingStateComponent::OnBuilt() {
    const YardBuildingEntity& building = AsYardBuilding(GetEntity());
    building.Get<YardBuildingDisplayComponent>()->ChangeToBuildComplete();
    building.Get<YardBuildingUIComponent>()->SetVisibleByFunction(true);
}

bool YardBuildingStateComponent::IsBuilding() const {
    return AsYardBuilding(GetEntity()).Get<YardBuildingDisplayComponent>()->IsBuilding();
}

// ---- Work ----

void YardBuildingStateComponent::SetStationInfo(int stationIndex, std::uint64_t produceEndTime,
                                                EntityId petUid, int petStaticId, int outputType,
                                                int produecId) {
    // With the server's clock at 5000, output type 2 ending at 8000 is stored as 8000. The same
    // type ending at 5000 is already over, and like type 0 it removes the entry; erasing an absent
    // one does no harm.
    if (outputType == kCrop)
        m_WorkEnds[stationIndex] = kNever;
    else if (outputType > kCrop && TimeUtil::GetServerTms() < produceEndTime)
        m_WorkEnds[stationIndex] = produceEndTime;
    else
        m_WorkEnds.erase(stationIndex);

    const YardBuildingEntity& building = AsYardBuilding(GetEntity());
    // The pet is set before ShowWork, which addresses it by its station.
    building.Get<BuildingPetComponent>()->SetPet(petUid, petStaticId, stationIndex);
    building.Get<YardBuildingDisplayComponent>()->SetWorkingStationPlant(stationIndex,
                                                                         outputType == kCrop ? produecId : 0);
    ShowWork(stationIndex);
}

void YardBuildingStateComponent::OnTick(float) {
    const auto isOver = [](const auto& work) { return work.second <= TimeUtil::GetServerTms(); };
    // Each entry is taken out before ShowWork runs, so that ShowWork finds the station missing and
    // chooses stand-by. The search starts afresh each time because the extracted iterator cannot
    // be advanced, and stations that end together are all dealt with in one tick.
    for (auto over = std::ranges::find_if(m_WorkEnds, isOver); over != m_WorkEnds.end();
         over = std::ranges::find_if(m_WorkEnds, isOver))
        ShowWork(m_WorkEnds.extract(over).key());
}

void YardBuildingStateComponent::ShowWork(int stationIndex) {
    const YardBuildingEntity& building = AsYardBuilding(GetEntity());
    BuildingPetComponent& pets = *building.Get<BuildingPetComponent>();
    m_WorkEnds.contains(stationIndex) ? pets.ChangeToWorking(stationIndex)
                                      : pets.ChangeToStandBy(stationIndex);
    // The pet follows its own station, the building the whole map: if stations 0 and 1 work and 0
    // ends, pet 0 stands by while the building goes on working.
    building.Get<YardBuildingDisplayComponent>()->SetWorkingState(IsWorking());
}

HALCYON_DESCRIBE(YardBuildingStateComponent) {
    using Self = YardBuildingStateComponent;
    type.Constructor<GameEntity&>()
        .Property("IsBuilding", &Self::IsBuilding)
        .Property("BuildingState", &Self::GetBuildingState)
        .Property("IsWorking", &Self::IsWorking)
        .Method("UpdateState", &Self::UpdateState)
        .Method("UpdateLevel", &Self::UpdateLevel)
        .Method("SetStationInfo", &Self::SetStationInfo)
        .Method("ShowBuildingAnimation", &Self::ShowBuildingAnimation);
}

}  // namespace halcyon
