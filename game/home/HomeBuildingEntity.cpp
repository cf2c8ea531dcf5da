/*
 * Builds a home building out of components and keeps the ids that say how it looks.
 * SetBuildingLevelId sets them all and has the display, edit and trigger components brought up to
 * date; ChangeVariant and ChangeSkin replace one id and refresh only what depends on it. The
 * components get no values passed for this, so each method writes its fields before it calls them.
 * UpdateVariantData in turn needs the display component's new centre, so it comes after the
 * display's update.
 */
#include "game/home/HomeBuildingEntity.h"

#include <algorithm>

#include "config/ConfigFacade.h"
#include "config/catalogue/HomeTables.h"
#include "engine/object/ClassBuilder.h"
#include "framework/modules/ModuleManager.h"
#include "game/home/BuildingBuildState.h"
#include "game/home/BuildingDisplayComponent.h"
#include "game/home/BuildingEditComponent.h"
#include "game/home/BuildingInteractable.h"
#include "game/home/BuildingPetComponent.h"
#include "game/home/BuildingStateComponent.h"
#include "game/home/HomeBuildModule.h"
#include "game/home/HomeBuildingUIComponent.h"
#include "game/play/entity/GameEntityType.h"
#include "game/play/kinds/MakeEntity.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/RangeTriggerComponent.h"

namespace halcyon {

const int HomeBuildingEntity::kEntityType = GameEntityType::HomeBuildingEntity;

// Checks that the row exists without using it; both ways of setting a variant pass through here.
static void NeedVariant(int variantId) {
    Need(GetTable<BuildingVariantCTable>().getByID(variantId), "the row of a building's variant");
}

void HomeBuildingEntity::OnInitComponents() {
    Add<BuildingDisplayComponent>();
    Add<BuildingEditComponent>();
    Add<BuildingStateComponent>();
    Add<HomeBuildingUIComponent>();
    Add<RangeTriggerComponent>();
    Add<ActorStateComponent>();
    Add<BuildingPetComponent>();
    Add<HomeBuildingInteractableComponent>();

    Get<ActorStateComponent>()->GetStateMachine()->RegisterState(EntityStateName::BuildingBuildState,
                                                                 Make<BuildingBuildState>(*this));
    // The UI works in the player's own home alone; on a visit it is added but switched off.
    Get<HomeBuildingUIComponent>()->SetEnabled(NeedModule<HomeBuildModule>().IsSelfHome());
}

void HomeBuildingEntity::SetBuildingLevelId(int levelId, int variantId, int skinId, int state) {
    // The three rows are looked up before any field changes, so a missing one cannot leave a
    // half-changed building.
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
    Get<BuildingDisplayComponent>()->UpdateBuilding();
    Get<BuildingEditComponent>()->UpdateBuildingSetting();
    UpdateVariantData();
    ChangeState(EntityStateName::IdleState);
}

void HomeBuildingEntity::ChangeVariant(int variantId) {
    NeedVariant(variantId);
    m_BuildingVariantId = variantId;
    Get<BuildingDisplayComponent>()->UpdateVariant();
    UpdateVariantData();  // around the new centre
    Get<BuildingEditComponent>()->UpdateVariant();
}

void HomeBuildingEntity::ChangeSkin(int skinId, bool updateDisplay) {
    m_BuildingSkinId = skinId;
    // Without updateDisplay only the id is stored, and this call leaves the picture as it was.
    if (updateDisplay) Get<BuildingDisplayComponent>()->UpdateSkin();
}

void HomeBuildingEntity::UpdateVariantData() {
    // Other types keep their trigger as it is.
    if (m_BuildingType != EBuildingType::Collection) return;
    const Vector3 centre = Get<BuildingDisplayComponent>()->GetCenterPosition();
    // The row is used unchecked: m_BuildingId is the key of one that SetBuildingLevelId has found.
    const float reach = GetTable<BuildingCTable>().getByID(m_BuildingId)->answerRange;
    // A centre of (2, 0, 1.5) and an answerRange of 3 give 2 + 3 = 5, so the reach counts from
    // beyond the longer half of the building.
    Get<RangeTriggerComponent>()->SetRange(0, std::max(centre.x, centre.z) + reach);
    Get<RangeTriggerComponent>()->SetOffset(centre);
}

HALCYON_DESCRIBE(HomeBuildingEntity) {
    using Self = HomeBuildingEntity;
    // The quoted names are what callers by name go by, so they must stay when a C++ method is
    // renamed.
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
        .Property("buildingEditComponent", &Self::Get<BuildingEditComponent>)
        .Property("buildingStateComponent", &Self::Get<BuildingStateComponent>)
        .Property("StateUIComponent", &Self::Get<HomeBuildingUIComponent>)
        .Property("buildingPetComponent", &Self::Get<BuildingPetComponent>);
}

}  // namespace halcyon
