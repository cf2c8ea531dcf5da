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
#include "game/play/entity/MoveComponent.h"
#include "game/play/entity/PlotStateComponent.h"
#include "game/play/entity/RangeTriggerComponent.h"

namespace halcyon {

void YardBuildingEntity::OnInitComponents() {
    using Key = ComponentDefine;
    m_DisplayComponent = Add<YardBuildingDisplayComponent>(Key::DisplayComponent);
    m_PetComponent = Add<BuildingPetComponent>(Key::BuildingPetComponent);
    m_StateUIComponent = Add<YardBuildingUIComponent>(Key::YardBuildingUIComponent);
    m_BuildingStateComponent = Add<YardBuildingStateComponent>(Key::YardBuildingStateComponent);
    m_RangeTriggerComponent = Add<RectTriggerComponent>(Key::RangeTriggerComponent);
    Add<YardBuildingInteractableComponent>(Key::YardBuildingInteractableComponent);
    Add<PlotStateComponent>(Key::PlotStateComponent);
}

YardBuildingDisplayComponent* YardBuildingEntity::GetBuildingDisplay() const {
    return static_cast<YardBuildingDisplayComponent*>(m_DisplayComponent);
}

int YardBuildingEntity::GetBuildingState() const {
    return m_BuildingStateComponent->GetBuildingState();
}

void YardBuildingEntity::InitWithConfig(const YardBuildingCVO* row) {
    m_StaticId = Need(row, "a building's row").key;
    m_BuildingType = EBuildingType(row->buildingType);
    m_MoveComponent->InitMoveData(row->getPosition(), {1, 0, 0}, 0);
    GetBuildingDisplay()->InitBuilding(row);

    auto& trigger = static_cast<RectTriggerComponent&>(*m_RangeTriggerComponent);
    trigger.SetRange(0, 0, row->getInteractionRect().x, row->getInteractionRect().y);
    trigger.SetOffset(row->getInteractionCenter());
    trigger.SetCanResponseOnEnter(true);
    trigger.SetEnabled(false);  // until there is something to see
}

void YardBuildingEntity::UpdateBuilding() {
    if (GetBuildingState() < 0)
        m_BuildingStateComponent->UpdateState(YardBuildingStateComponent::kBuildingSite, false);
    GetBuildingDisplay()->UpdateBuilding();
}

bool YardBuildingEntity::OnTapped() {
    if (!m_BuildingStateComponent->IsBuilding())
        GlobalEventListener::DispatchEvent(GlobalEventDefine::On_Select_Building_Entity, this);
    return true;
}

HALCYON_DESCRIBE(YardBuildingEntity) {
    using Self = YardBuildingEntity;
    type.Factory(&MakeEntity<Self>)
        .Method("InitWithConfig", &Self::InitWithConfig)
        .Method("UpdateBuilding", &Self::UpdateBuilding)
        .Property("buildingPetComponent", &Self::GetBuildingPetComponent)
        .Property("StateUIComponent", &Self::GetStateUIComponent)
        .Property("BuildingStateComponent", &Self::GetBuildingStateComponent)
        .Property("BuildingType", &Self::GetBuildingType)
        .Property("BuildingState", &Self::GetBuildingState);
}

}  // namespace halcyon
