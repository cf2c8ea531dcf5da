#include <algorithm>
#include <utility>

#include "framework/constants/GmSwitch.h"
#include "framework/events/EventIds.h"
#include "game/home/BuildingDisplayComponent.h"
#include "game/home/BuildingEditComponent.h"
#include "game/home/BuildingStateComponent.h"
#include "game/home/HomeBuildingEntity.h"
#include "game/home/HomeEditor.h"
#include "game/stage/camera/CameraManager.h"

// The building in hand, from its pick-up until it is put down, stored or put back.
namespace halcyon {

using Event = HomeBuildEventDefine;

HomeBuildingEntity* HomeEditor::GetSelectedBuilding() const {
    return m_InHand && !m_InHand->IsRelease() ? m_InHand.Get() : nullptr;
}

void HomeEditor::OnEditGridClick(int index) {
    const HomeGrid* cell = m_Cells.GetGridByIndex(index);
    if (!cell) return;
    if (m_InHand) return MoveBuilding(CenterOn(index));

    const Ptr<Building> building = m_Buildings.GetBuildingEntity(cell->BuildingId);
    if (!building || building->Get<BuildingStateComponent>()->IsBuilding()) return;
    if (!GmSwitch::IsOn(GmSwitch::HomeEdit) && !building->Get<BuildingEditComponent>()->CanEdit()) return;
    if (!m_Modes.storage) return EnterBuildingEditMode(building->GetId(), 0, false, 0);
    if (!building->Get<BuildingStateComponent>()->CanStore()) return;
    PickUp(*building);  // so that it remembers where it stands now, not where it stood before the last save
    StoreBuilding();
}

// ---- Picking up -------------------------------------------------------------------------------------------

void HomeEditor::EnterBuildingEditMode(EntityId id, int staticId, bool isCreate, int variantId) {
    if (m_Cells.GetCount() == 0) return;
    PutBack();
    if (!m_Modes.edit) EnterEditMode();
    if (const Ptr<Building> building = m_Buildings.GetBuildingEntity(id))
        PickUp(*building);
    else
        PickUpNew(id, staticId, isCreate, variantId);
    m_Modes.terrain = false;
    m_Modes.building = true;
    ShowFoundations();
    m_Announce(Event::On_Enter_Building_Mode, {});
}

void HomeEditor::PickUp(Building& building) {
    m_Buildings.VacateGrid(building);
    m_InHand = &building;
    building.Get<BuildingEditComponent>()->PickUp();
    if (m_Modes.foundation) building.Get<BuildingDisplayComponent>()->ShowBuilding();
}

void HomeEditor::PickUpNew(EntityId id, int staticId, bool isCreate, int variantId) {
    if (id == 0) do
            id = ++m_LastTemporaryId;
        while (m_Buildings.GetBuildingInfo(id) || m_Buildings.GetBuildingEntity(id) || IsEdited(id));
    if (variantId < 1) variantId = m_Buildings.GetDefaultVariantId(staticId);

    const Ptr<Building> building = HomeBuildings::Create(id, staticId, variantId, 0, 0);
    building->Get<BuildingEditComponent>()->IsTmpBuilding = true;
    building->Get<BuildingEditComponent>()->IsCreate = isCreate;
    building->Get<BuildingDisplayComponent>()->ChangeToEmpty();
    PickUp(*building);
    const int middle = m_Cells.WorldPosToGridIndex(CameraManager::GetInstance()->GetCurrentLookPosition());
    MoveBuilding(std::max(CenterOn(middle), 0));
}

// ---- In hand ----------------------------------------------------------------------------------------------

/// The origin that puts its middle on that cell, as far as the grid allows.
int HomeEditor::CenterOn(int index) const {
    const BuildingEditComponent& place = *m_InHand->Get<BuildingEditComponent>();
    const HomeGrid* origin =
        m_Cells.GetGridByOffset(index, -place.GetGridWidth() / 2, -place.GetGridHeight() / 2);
    return origin ? m_Cells.IndexOf(*origin) : index;
}

void HomeEditor::MoveBuilding(int index) {
    if (Building* building = GetSelectedBuilding(); building && m_Cells.GetGridByIndex(index))
        building->Get<BuildingEditComponent>()->SetPosition(index);
}

void HomeEditor::ExchangeBuilding(int variantId) {
    if (Building* building = GetSelectedBuilding()) building->ChangeVariant(variantId);
}

void HomeEditor::ChangeBuildingSkin(int skinId) {
    if (Building* building = GetSelectedBuilding()) building->ChangeSkin(skinId, true);
}

// ---- Letting go -------------------------------------------------------------------------------------------

/// The first one since the last save remembers how it stood.
BuildBuildingCommand& HomeEditor::CommandFor(Building& building) {
    Ptr<BuildBuildingCommand>& command = m_Commands[building.GetId()];
    if (command) return *command;
    const BuildingEditComponent& place = *building.Get<BuildingEditComponent>();
    command = Make<BuildBuildingCommand>();
    command->id = building.GetId();
    command->buildingLevelId = building.GetBuildingLevelId();
    command->isCreate = place.IsCreate;
    command->oldIndex = place.IsTmpBuilding ? -1 : place.GetOldPositionIndex();
    command->oldVariantId = place.GetOldVariantId();
    command->oldSkinId = place.GetOldSkinId();
    return *command;
}

bool HomeEditor::PutDownBuilding() {
    const Ptr<Building> building = GetSelectedBuilding();
    if (!building || !building->Get<BuildingEditComponent>()->IsCanPlace()) return false;
    const Ptr<BuildBuildingCommand> command = &CommandFor(*building);
    command->newIndex = building->Get<BuildingEditComponent>()->GetPositionIndex();
    command->lastIndex = building->Get<BuildingEditComponent>()->GetOldPositionIndex();
    command->variantId = building->GetBuildingVariantId();
    command->skinId = building->GetBuildingSkinId();

    LetGo(*building);
    m_Buildings.Adopt(*building);
    m_Buildings.OccupyGrid(*building);
    LeaveBuildingEditMode();
    m_Announce(Event::On_PutDown_Building_Op, command);
    return true;
}

bool HomeEditor::StoreBuilding() {
    const Ptr<Building> building = GetSelectedBuilding();
    if (!building || !building->Get<BuildingStateComponent>()->CanStore()) return false;
    const Ptr<BuildBuildingCommand> command = &CommandFor(*building);
    command->newIndex = -1;
    command->variantId = command->skinId = 0;

    m_InHand = nullptr;
    m_Buildings.Remove(*building);
    LeaveBuildingEditMode();
    m_Announce(Event::On_Store_Building_Op, command);
    return true;
}

void HomeEditor::LeaveBuildingEditMode() {
    PutBack();
    m_Modes.building = false;
    ShowFoundations();
    m_Announce(Event::On_Leave_Building_Mode, {});
}

void HomeEditor::LetGo(Building& building) {
    m_InHand = nullptr;
    building.Get<BuildingEditComponent>()->PutDown();
    if (m_Modes.foundation) building.Get<BuildingDisplayComponent>()->HideBuilding();
}

void HomeEditor::PutBack() {
    const Ptr<Building> building = std::exchange(m_InHand, nullptr);
    if (!building) return;
    const BuildingEditComponent& place = *building->Get<BuildingEditComponent>();
    if (building->IsRelease() || place.GetOldPositionIndex() < 0) return m_Buildings.Remove(*building);
    LetGo(*building);
    Restore(*building, place.GetOldPositionIndex(), place.GetOldVariantId(), place.GetOldSkinId());
}

}  // namespace halcyon
