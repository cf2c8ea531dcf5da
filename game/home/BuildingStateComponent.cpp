/*
 * Turns a building's info into what the player sees: the look of work, the crop, the bubble and
 * the pet. UpdateBuildingInfo takes in new info, and ShowProduction picks the empty, working or
 * complete look from the batches and their finish times. While a batch is unfinished, a timer
 * calls OnSecond, so the look moves on without new info. During the show of building the bubble is
 * hidden, and OnBuilt brings the production look back.
 */
#include "game/home/BuildingStateComponent.h"

#include <algorithm>
#include <utility>

#include "config/ConfigFacade.h"
#include "config/catalogue/HomeTables.h"
#include "config/catalogue/SettingTables.h"
#include "engine/object/ClassBuilder.h"
#include "framework/modules/ModuleManager.h"
#include "framework/time/TimeUtil.h"
#include "game/home/BuildingBuildState.h"
#include "game/home/BuildingDisplayComponent.h"
#include "game/home/BuildingEditComponent.h"
#include "game/home/BuildingPetComponent.h"
#include "game/home/HomeBuildModule.h"
#include "game/home/HomeBuildingEntity.h"
#include "game/home/HomeBuildingInfo.h"
#include "game/home/HomeBuildingUIComponent.h"
#include "game/play/parts/ActorStateComponent.h"

namespace halcyon {

namespace {

constexpr int kStation = 0;  // the only one of a building in the home

bool Produces(const HomeBuildingEntity& building) {
    const EBuildingType type = building.GetBuildingType();
    return type == EBuildingType::Farmland || type == EBuildingType::Production ||
           type == EBuildingType::Manufacture;
}

/// The milliseconds from the first unit of a batch to its last; none without its row. A double holds every
/// real span exactly, and no absurd one overflows it.
double GetSpan(const ProduceInfo& batch, EBuildingType type) {
    if (batch.count < 2) return 0;
    // A reduction shortens each unit. With 120000 ms a unit, 30000 off and 4 units, the span is
    // 90000 * 3 = 270000 ms.
    const auto spanFor = [&](double unit) { return (unit - batch.reduceTime) * (batch.count - 1); };
    // Rows of ProduceCTable count in seconds, those of PlantCTable in minutes. Types other than
    // Manufacture are looked up as plants.
    if (type == EBuildingType::Manufacture) {
        const ProduceCVO* row = GetTable<ProduceCTable>().getByID(batch.produceStaticId);
        return row ? spanFor(row->costTime * 1000.0) : 0;
    }
    const PlantCVO* row = GetTable<PlantCTable>().getByID(batch.produceStaticId);
    return row ? spanFor(row->outputSpeed * 60000.0) : 0;
}

double GetTimeLeft(const ProduceInfo& batch) {
    // Converted before subtracting, so a finish in the past gives a negative number whatever the
    // integer types are.
    return double(batch.finishTime) - double(TimeUtil::GetServerTms());
}

}  // namespace

BuildingStateComponent::BuildingStateComponent(GameEntity& entity) : Super(entity) {}
BuildingStateComponent::~BuildingStateComponent() = default;

void BuildingStateComponent::UpdateBuildingInfo(HomeBuildingInfo& info) {
    if (IsRelease()) return;
    // Only the address is kept, so the info must outlive its use here. It is set before the return
    // below, so CanStore and CanGrow can answer for collections and decorations too.
    m_BuildingInfo = &info;
    HomeBuildingEntity& building = AsHomeBuilding(GetEntity());
    const EBuildingType type = building.GetBuildingType();
    if (type == EBuildingType::Collection || type == EBuildingType::Decoration) return;

    BuildingDisplayComponent& display = *building.Get<BuildingDisplayComponent>();
    if (info.BuildingLevelId != building.GetBuildingLevelId()) {
        // One in the player's hand looks as he likes.
        const bool isInHand = building.Get<BuildingEditComponent>()->IsPickedUp();
        // The new state goes along with the level, which is why a changed state alone is handled
        // in the other branch.
        building.SetBuildingLevelId(info.BuildingLevelId,
                                    isInHand ? building.GetBuildingVariantId() : info.VariantId,
                                    isInHand ? building.GetBuildingSkinId() : info.SkinId, info.State);
        PlayEffectAt(GetTable<HomeBaseCTable>().buildFinishEffect, display.GetCenterWorldPosition());
    } else if (info.State != building.GetBuildingState()) {
        building.ChangeState(EntityStateName::BuildingBuildState, &info);
    }
    // This must come before ShowProduction, because a plant id shows only with the next plant
    // state.
    if (building.GetBuildingType() == EBuildingType::Farmland && !info.ProducList.empty())
        display.SetPlantId(info.ProducList.front().produceStaticId);

    IsBuilding() ? building.Get<HomeBuildingUIComponent>()->SetVisibleByFunction(false) : ShowProduction();
    building.Get<BuildingPetComponent>()->SetPet(info.PetId, info.PetStaticId, kStation);
    // ShowProduction has already done this, but perhaps before the pet came to its station.
    UpdatePet();
}

// ---- The three looks ----

void BuildingStateComponent::ShowProduction() {
    if (IsRelease()) return;
    // Only ShowWorking starts the timer again, so an empty or complete building has none running.
    m_EachSecond.Cancel();
    // The empty list has to be caught first: IsAllDone is true for it and would show it as
    // complete.
    if (!m_BuildingInfo || m_BuildingInfo->ProducList.empty())
        ShowEmpty();
    else
        IsAllDone() ? ShowComplete() : ShowWorking();
    UpdatePet();
}

void BuildingStateComponent::ShowEmpty() {
    const HomeBuildingEntity& building = AsHomeBuilding(GetEntity());
    building.Get<BuildingDisplayComponent>()->ChangeToEmpty();
    building.Get<BuildingDisplayComponent>()->SetPlantState(Plant::State_Empty);
    HomeBuildingUIComponent& bubble = *building.Get<HomeBuildingUIComponent>();
    // An upgrade goes before sowing when both are possible. Without info, or in a state other than
    // 0, no bubble shows.
    if (!m_BuildingInfo || building.GetBuildingState() != 0)
        bubble.SetVisibleByFunction(false);
    else if (NeedModule<HomeBuildModule>().CanBuildingUpgrade(m_BuildingInfo->BuildingLevelId))
        bubble.ShowCanUpgrade();
    else if (building.GetBuildingType() == EBuildingType::Farmland)
        bubble.ShowCanSow();
    else
        bubble.SetVisibleByFunction(false);
}

void BuildingStateComponent::ShowWorking() {
    // Started before the type is tested, so that buildings which produce nothing also reach their
    // complete look.
    m_EachSecond = CallRepeating(1, 1, {this, &BuildingStateComponent::OnSecond});
    const HomeBuildingEntity& building = AsHomeBuilding(GetEntity());
    if (!Produces(building)) return;
    building.Get<BuildingDisplayComponent>()->ChangeToWorking();
    // Some units are ready while others still run: the building keeps its working look, but the
    // crop and the bubble already offer the harvest.
    if (CanHarvest()) return ShowHarvest();
    building.Get<BuildingDisplayComponent>()->SetPlantState(Plant::State_Grow);
    building.Get<HomeBuildingUIComponent>()->SetVisibleByFunction(false);
}

void BuildingStateComponent::ShowComplete() {
    const HomeBuildingEntity& building = AsHomeBuilding(GetEntity());
    building.Get<BuildingDisplayComponent>()->ChangeToComplete();
    // Both ways show the ripe crop, but only a producing building gets the bubble.
    Produces(building) ? ShowHarvest()
                       : building.Get<BuildingDisplayComponent>()->SetPlantState(Plant::State_Harvest);
}

void BuildingStateComponent::ShowHarvest() {
    const HomeBuildingEntity& building = AsHomeBuilding(GetEntity());
    building.Get<BuildingDisplayComponent>()->SetPlantState(Plant::State_Harvest);
    building.Get<HomeBuildingUIComponent>()->ShowCanGet();
}

void BuildingStateComponent::UpdatePet() {
    const HomeBuildingEntity& building = AsHomeBuilding(GetEntity());
    BuildingPetComponent& pets = *building.Get<BuildingPetComponent>();
    // The pet follows the look on display, not the info, so this must run after the look has
    // changed.
    const bool isWorking =
        building.Get<BuildingDisplayComponent>()->GetWorkingLook() == WorkingState::Working;
    isWorking ? pets.ChangeToWorking(kStation) : pets.ChangeToStandBy(kStation);
}

void BuildingStateComponent::OnSecond() {
    // The timer keeps running through the show of building and takes effect again afterwards.
    if (IsBuilding()) return;
    // ShowProduction cancels this timer. A list emptied in the meantime counts as done too and
    // ends in ShowEmpty.
    if (IsAllDone())
        ShowProduction();
    else if (CanHarvest())
        ShowHarvest();
}

// ---- Being built ----

void BuildingStateComponent::ShowBuildingAnimation() {
    if (IsRelease()) return;
    const HomeBuildingEntity& building = AsHomeBuilding(GetEntity());
    building.Get<BuildingDisplayComponent>()->ChangeToBuild({this, &BuildingStateComponent::OnBuilt});
    building.Get<HomeBuildingUIComponent>()->SetVisibleByFunction(false);
}

void BuildingStateComponent::OnBuilt() {
    if (IsRelease()) return;  // a display may outlast its entity
    AsHomeBuilding(GetEntity()).Get<BuildingDisplayComponent>()->ChangeToBuildComplete();
    // The look is chosen afresh, since batches may have finished during the show.
    ShowProduction();
}

// ---- Questions ----

bool BuildingStateComponent::IsBuilding() const {
    const HomeBuildingEntity& building = AsHomeBuilding(GetEntity());
    // Either is enough: the show on the display or the entity's build state.
    return building.Get<BuildingDisplayComponent>()->IsBuilding() ||
           building.Get<ActorStateComponent>()->FindCurrent<BuildingBuildState>();
}

bool BuildingStateComponent::IsAllDone() const {
    return std::ranges::all_of(m_BuildingInfo->ProducList,
                               [](const ProduceInfo& batch) { return GetTimeLeft(batch) <= 0; });
}

bool BuildingStateComponent::CanHarvest() const {
    const EBuildingType type = AsHomeBuilding(GetEntity()).GetBuildingType();
    return m_BuildingInfo && std::ranges::any_of(m_BuildingInfo->ProducList, [&](const ProduceInfo& batch) {
               // The first unit is ready once no more than the span is left. With a span of 270000
               // ms that is at 270000 ms before the finish; a single unit has a span of 0 and must
               // wait for the finish itself.
               return GetTimeLeft(batch) <= GetSpan(batch, type);
           });
}

bool BuildingStateComponent::CanStore() const {
    // Without info nothing holds the building back, whereas CanGrow then says no.
    return !m_BuildingInfo || (!IsBuilding() && m_BuildingInfo->ProducList.empty());
}

bool BuildingStateComponent::CanGrow() const {
    return m_BuildingInfo && m_BuildingInfo->CanGrow();
}

HALCYON_DESCRIBE(BuildingStateComponent) {
    using Self = BuildingStateComponent;
    type.Constructor<GameEntity&>()
        .Method("UpdateBuildingInfo", &Self::UpdateBuildingInfo)
        .Method("ShowBuildingAnimation", &Self::ShowBuildingAnimation)
        .Method("IsBuilding", &Self::IsBuilding)
        .Method("CanHarvest", &Self::CanHarvest)
        .Method("CanStore", &Self::CanStore)
        .Method("CanGrow", &Self::CanGrow);
}

}  // namespace halcyon
