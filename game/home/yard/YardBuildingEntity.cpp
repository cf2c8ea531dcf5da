/*
 * Puts a yard building together from components and leaves the work to them: one holds the state,
 * another shows it, and a tap goes out as a global event. InitWithConfig has to come before the
 * building is used, because the id, the type, the place and the trigger's area are taken from the
 * row there. UpdateBuilding draws whatever state the building has by then.
 */
#include "game/home/yard/YardBuildingEntity.h"

#include "config/catalogue/HomeTables.h"
#include "engine/object/ClassBuilder.h"
#include "framework/events/EventIds.h"
#include "framework/events/GlobalEventListener.h"
#include "game/home/BuildingInteractable.h"
#include "game/home/BuildingPetComponent.h"
#include "game/home/yard/YardBuildingDisplayComponent.h"
#include "game/home/yard/YardBuildingStateComponent.h"
#include "game/home/yard/YardBuildingUIComponent.h"
#include "game/play/entity/GameEntityType.h"
#include "game/play/kinds/MakeEntity.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/parts/PlotStateComponent.h"
#include "game/play/parts/RangeTriggerComponent.h"

namespace halcyon {

const int YardBuildingEntity::kEntityType = GameEntityType::YardBuildingEntity;

void YardBuildingEntity::OnInitComponents() {
    Add<YardBuildingDisplayComponent>();
    Add<BuildingPetComponent>();
    Add<YardBuildingUIComponent>();
    Add<YardBuildingStateComponent>();
    Add<RectTriggerComponent>();
    Add<YardBuildingInteractableComponent>();
    Add<PlotStateComponent>();
}

int YardBuildingEntity::GetBuildingState() const {
    return Get<YardBuildingStateComponent>()->GetBuildingState();
}

void YardBuildingEntity::InitWithConfig(const YardBuildingCVO* row) {
    // Need checks the row before its first use, so the lines below read it without a test.
    m_StaticId = Need(row, "a building's row").key;
    m_BuildingType = EBuildingType(row->buildingType);
    Get<MoveComponent>()->InitMoveData(row->getPosition(), {1, 0, 0}, 0);
    Get<YardBuildingDisplayComponent>()->InitBuilding(row);

    // The trigger is looked up by its base type. The cast holds because OnInitComponents adds a
    // RectTriggerComponent; with another kind of trigger there, it would be undefined behaviour.
    auto& trigger = static_cast<RectTriggerComponent&>(*Get<RangeTriggerComponent>());
    trigger.SetRange(0, 0, row->getInteractionRect().x, row->getInteractionRect().y);
    trigger.SetOffset(row->getInteractionCenter());
    trigger.SetCanResponseOnEnter(true);
    trigger.SetEnabled(false);  // until there is something to see
}

void YardBuildingEntity::UpdateBuilding() {
    // The state starts at -1, so a building that was told nothing becomes a site (1) here. Passing
    // false makes UpdateState only store the value; with true it would call back into this method
    // and draw twice.
    if (GetBuildingState() < 0)
        Get<YardBuildingStateComponent>()->UpdateState(YardBuildingStateComponent::kBuildingSite, false);
    Get<YardBuildingDisplayComponent>()->UpdateBuilding();
}

bool YardBuildingEntity::OnTapped() {
    // During the building animation a tap selects nothing, but it still counts as handled.
    if (!Get<YardBuildingStateComponent>()->IsBuilding())
        GlobalEventListener::DispatchEvent(GlobalEventDefine::On_Select_Building_Entity, this);
    return true;
}

HALCYON_DESCRIBE(YardBuildingEntity) {
    using Self = YardBuildingEntity;
    type.Factory(&MakeEntity<Self>)
        .Method("InitWithConfig", &Self::InitWithConfig)
        .Method("UpdateBuilding", &Self::UpdateBuilding)
        .Property("buildingPetComponent", &Self::Get<BuildingPetComponent>)
        .Property("StateUIComponent", &Self::Get<YardBuildingUIComponent>)
        .Property("BuildingStateComponent", &Self::Get<YardBuildingStateComponent>)
        .Property("BuildingType", &Self::GetBuildingType)
        .Property("BuildingState", &Self::GetBuildingState);
}

}  // namespace halcyon
