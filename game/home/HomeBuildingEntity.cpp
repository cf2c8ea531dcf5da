#include "game/home/HomeBuildingEntity.h"

#include <algorithm>

#include "config/ConfigFacade.h"
#include "config/catalogue/HomeTables.h"
#include "engine/object/ClassBuilder.h"
#include "game/home/BuildingBuildState.h"
#include "game/home/BuildingDisplayComponent.h"
#include "game/home/BuildingEditComponent.h"
#include "game/home/BuildingInteractable.h"
#include "game/home/BuildingPetComponent.h"
#include "game/home/BuildingStateComponent.h"
#include "game/home/HomeBuildModule.h"
#include "game/home/HomeBuildingUIComponent.h"
#include "game/play/entity/ActorStateComponent.h"
#include "game/play/entity/EntityModule.h"
#include "game/play/entity/RangeTriggerComponent.h"

namespace halcyon {

static void NeedVariant(int variantId) {
    Need(GetTable<BuildingVariantCTable>().getByID(variantId), "the row of a building's variant");
}

void HomeBuildingEntity::OnInitComponents() {
    using Key = ComponentDefine;
    m_DisplayComponent = Add<BuildingDisplayComponent>(Key::DisplayComponent);
    m_EditComponent = Add<BuildingEditComponent>(Key::BuildingEditComponent);
    m_BuildingStateComponent = Add<BuildingStateComponent>(Key::BuildingStateComponent);
    m_StateUIComponent = Add<HomeBuildingUIComponent>(Key::HomeBuildingUIComponent);
    m_RangeTriggerComponent = Add<RangeTriggerComponent>(Key::RangeTriggerComponent);
    m_StateComponent = Add<ActorStateComponent>(Key::ActorStateComponent);
    m_PetComponent = Add<BuildingPetComponent>(Key::BuildingPetComponent);
    Add<HomeBuildingInteractableComponent>(Key::HomeBuildingInteractableComponent);

    m_StateComponent->GetStateMachine()->RegisterState(EntityStateName::BuildingBuildState,
                                                       Make<BuildingBuildState>(*this));
    m_StateUIComponent->SetEnabled(NeedModule<HomeBuildModule>().IsSelfHome());
}

BuildingDisplayComponent* HomeBuildingEntity::GetBuildingDisplay() const {
    return static_cast<BuildingDisplayComponent*>(m_DisplayComponent);
}

void HomeBuildingEntity::SetBuildingLevelId(int levelId, int variantId, int skinId, int state) {
    const auto& level =
        Need(GetTable<BuildingLevelCTable>().getByID(levelId), "the row of a building's level");
    const auto& group = Need(GetTable<BuildingCTable>().getByID(level.buildingGroupId), "a building's row");
    NeedVariant(variantId);

    m_BuildingLevelId = levelId;
    m_BuildingVariantId = variantId;
    m_BuildingSkinId = skinId;
    m_BuildingState = state;
    m_BuildingId = group.key;
    m_BuildingType = EBuildingType(group.buildingType);
    GetBuildingDisplay()->UpdateBuilding();
    m_EditComponent->UpdateBuildingSetting();
    UpdateVariantData();
    ChangeState(EntityStateName::IdleState);
}

void HomeBuildingEntity::ChangeVariant(int variantId) {
    NeedVariant(variantId);
    m_BuildingVariantId = variantId;
    GetBuildingDisplay()->UpdateVariant();
    UpdateVariantData();  // around the new centre
    m_EditComponent->UpdateVariant();
}

void HomeBuildingEntity::ChangeSkin(int skinId, bool updateDisplay) {
    m_BuildingSkinId = skinId;
    if (updateDisplay) GetBuildingDisplay()->UpdateSkin();
}

void HomeBuildingEntity::UpdateVariantData() {
    if (m_BuildingType != EBuildingType::Collection) return;
    const Vector3 centre = GetBuildingDisplay()->GetCenterPosition();
    const float reach = GetTable<BuildingCTable>().getByID(m_BuildingId)->answerRange;
    m_RangeTriggerComponent->SetRange(0, std::max(centre.x, centre.z) + reach);
    m_RangeTriggerComponent->SetOffset(centre);
}

HALCYON_DESCRIBE_PLAIN(EBuildingType) {
    using enum EBuildingType;
    type.Name("Farmland", Farmland)
        .Name("Production", Production)
        .Name("Collection", Collection)
        .Name("Decoration", Decoration)
        .Name("Function", Function)
        .Name("Manufacture", Manufacture);
}

HALCYON_DESCRIBE(HomeBuildingEntity) {
    using Self = HomeBuildingEntity;
    type.Factory(&MakeEntity<Self>)
        .Method("SetBuildingLevelId", &Self::SetBuildingLevelId)
        .Method("UpdateVariantData", &Self::UpdateVariantData)
        .Method("ChangeVariant", &Self::ChangeVariant)
        .Method("ChangeSkin", &Self::ChangeSkin)
        .Property("BuildingLevelId", &Self::GetBuildingLevelId)
        .Property("BuildingId", &Self::GetBuildingId)
        .Property("BuildingVariantId", &Self::GetBuildingVariantId)
        .Property("BuildingSkinId", &Self::GetBuildingSkinId)
        .Property("BuildingState", &Self::GetBuildingState, &Self::SetBuildingState)
        .Property("BuildingType", &Self::GetBuildingType)
        .Property("buildingEditComponent", &Self::GetBuildingEditComponent)
        .Property("buildingStateComponent", &Self::GetBuildingStateComponent)
        .Property("StateUIComponent", &Self::GetStateUIComponent)
        .Property("buildingPetComponent", &Self::GetBuildingPetComponent);
}

}  // namespace halcyon
