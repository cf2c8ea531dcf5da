/*
 * Keeps where a building stands in the home's grid, which cells it covers and how it looked before
 * an edit. PickUp saves what an edit may go back to, shows the cells and turns the range trigger
 * off; PutDown hides them and turns it on again. In between, SetPosition moves the entity and has
 * CheckPlace ask HomeBuildModule about each covered cell. The footprint comes from the variant's
 * table row, so a new variant must be read before the cells are checked.
 */
#include "game/home/BuildingEditComponent.h"

#include <utility>

#include "config/ConfigFacade.h"
#include "config/catalogue/HomeTables.h"
#include "engine/object/ClassBuilder.h"
#include "framework/modules/ModuleManager.h"
#include "game/home/BuildingDisplayComponent.h"
#include "game/home/HomeBuildModule.h"
#include "game/home/HomeBuildingEntity.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/parts/RangeTriggerComponent.h"

namespace halcyon {

void BuildingEditComponent::UpdateBuildingSetting() {
    RememberLook();
    const int levelId = AsHomeBuilding(GetEntity()).GetBuildingLevelId();
    const BuildingLevelCVO* level = GetTable<BuildingLevelCTable>().getByID(levelId);
    // A level without a row cannot be edited.
    m_CanEdit = level && level->canEdit;
    ReadFootprint();
}

void BuildingEditComponent::UpdateVariant() {
    // Another variant may cover other cells, so the answer for the old size no longer holds.
    ReadFootprint();
    CheckPlace();
}

void BuildingEditComponent::RememberLook() {
    const HomeBuildingEntity& building = AsHomeBuilding(GetEntity());
    m_OldSkinId = building.GetBuildingSkinId();
    m_OldVariantId = building.GetBuildingVariantId();
}

void BuildingEditComponent::ReadFootprint() {
    const int variantId = AsHomeBuilding(GetEntity()).GetBuildingVariantId();
    const BuildingVariantCVO* variant = GetTable<BuildingVariantCTable>().getByID(variantId);
    // Without a row the last footprint stays, at first 4 by 4 cells.
    if (!variant) return;
    m_GridWidth = variant->OccupySpaceWidth();
    m_GridHeight = variant->OccupySpaceHeight();

    const auto read = [](Rectangle& rectangle, const ListPairInt& corners) {
        const auto corner = [&](int i) { return Vector2(float(corners[i][0]), float(corners[i][1])); };
        // Any count but two corners resets the end to (-1, -1), so no rectangle of the previous
        // variant lives on.
        rectangle = corners.size() == 2 ? Rectangle{corner(0), corner(1)} : Rectangle{rectangle.start};
    };
    read(m_Unwalkable, variant->unwalkableSize);
    read(m_ForceWalkable, variant->walkableSize);
}

bool BuildingEditComponent::CanEdit() const {
    return m_CanEdit && AsHomeBuilding(GetEntity()).GetBuildingState() == 0;
}

void BuildingEditComponent::SetPosition(int index) {
    // The index is stored before the check below reads it. The same index again moves nothing.
    if (std::exchange(m_PositionIndex, index) == index) return;
    GetEntity().Get<MoveComponent>()->TransferToPosition(
        NeedModule<HomeBuildModule>().GridIndexToWorldPos(index));
    if (m_IsEditMode) CheckPlace();
}

bool BuildingEditComponent::CheckPlace() {
    const HomeBuildingEntity& building = AsHomeBuilding(GetEntity());
    const HomeBuildModule& home = NeedModule<HomeBuildModule>();
    m_IsCanPlace = true;
    for (int row = 0; row < m_GridHeight; ++row)
        for (int column = 0; column < m_GridWidth; ++column) {
            const bool isFree =
                home.IsGridCanPlaceBuilding(building.GetBuildingId(), m_PositionIndex, column, row);
            // One taken cell settles the result, but the loop goes on, because each cell needs its
            // own mark.
            m_IsCanPlace &= isFree;
            // Cells are numbered row by row: with a width of 4, column 1 of row 2 is cell 1 + 2 *
            // 4 = 9.
            building.Get<BuildingDisplayComponent>()->UpdateGrid(column + row * m_GridWidth, isFree);
        }
    return m_IsCanPlace;
}

void BuildingEditComponent::PickUp() {
    m_IsEditMode = true;
    m_OldPositionIndex = m_PositionIndex;
    // Taken anew here, since the variant or skin may have changed after the last
    // UpdateBuildingSetting.
    RememberLook();
    AsHomeBuilding(GetEntity()).Get<BuildingDisplayComponent>()->ShowGrids();
    CheckPlace();
    GetEntity().Get<RangeTriggerComponent>()->SetEnabled(false);
}

void BuildingEditComponent::PutDown() {
    // Nothing is put back: position and look stay as they are, and the old values can still be
    // read.
    m_IsEditMode = false;
    AsHomeBuilding(GetEntity()).Get<BuildingDisplayComponent>()->HideGrids();
    GetEntity().Get<RangeTriggerComponent>()->SetEnabled(true);
}

HALCYON_DESCRIBE(BuildingEditComponent) {
    using Self = BuildingEditComponent;
    type.Constructor<GameEntity&>()
        .Property("PositionIndex", &Self::GetPositionIndex)
        .Property("OldPositionIndex", &Self::GetOldPositionIndex)
        .Property("OldVariantId", &Self::GetOldVariantId)
        .Property("OldSkinId", &Self::GetOldSkinId)
        .Property("GridWidth", &Self::GetGridWidth)
        .Property("GridHeight", &Self::GetGridHeight)
        .Property("UnwalkableStart", &Self::GetUnwalkableStart)
        .Property("UnwalkableEnd", &Self::GetUnwalkableEnd)
        .Property("ForceWalkableStart", &Self::GetForceWalkableStart)
        .Property("ForceWalkableEnd", &Self::GetForceWalkableEnd)
        .Property("IsCanPlace", &Self::IsCanPlace)
        .Property("IsTmpBuilding", &Self::IsTmpBuilding)
        .Property("IsCreate", &Self::IsCreate)
        .Property("CanEdit", &Self::CanEdit)
        .Method("UpdateBuildingSetting", &Self::UpdateBuildingSetting)
        .Method("UpdateVariant", &Self::UpdateVariant)
        .Method("SetPosition", &Self::SetPosition)
        .Method("PickUp", &Self::PickUp)
        .Method("PutDown", &Self::PutDown)
        .Method("SetOriginalPositionIndex", &Self::SetOriginalPositionIndex);
}

}  // namespace halcyon
