/*
 * Carries one building at a time across the grid and records in the layout where it ends up.
 * Picking up puts it into m_Tool and frees its cells; moving it or changing its look touches only
 * the building itself. PutDownBuilding and Store write the layout first and then let go through
 * LayAside, which empties m_Tool and has ShowLayout arrange the ground, so that order must be
 * kept.
 */
#include <algorithm>
#include <utility>

#include "framework/constants/GmSwitch.h"
#include "framework/events/EventIds.h"
#include "game/home/BuildingEditComponent.h"
#include "game/home/BuildingStateComponent.h"
#include "game/home/HomeBuildingEntity.h"
#include "game/home/HomeEditor.h"
#include "game/stage/camera/CameraManager.h"

// The building in hand, from its pick-up until it is put down, stored or put back.
namespace halcyon {

using Event = HomeBuildEventDefine;

HomeBuildingEntity* HomeEditor::GetSelectedBuilding() const {
    const auto* building = std::get_if<Ptr<Building>>(&m_Tool);
    // A released building counts as none here, while IsBuildingEdit still answers true, so callers
    // check this pointer.
    return building && !(*building)->IsRelease() ? building->Get() : nullptr;
}

void HomeEditor::OnEditGridClick(int index) {
    const HomeGrid* cell = m_Cells.GetGridByIndex(index);
    if (!cell) return;
    // With a building in hand a tap moves it, even when the tap lands on another building.
    if (IsBuildingEdit()) return MoveBuilding(CenterOn(index));

    const Ptr<Building> building = m_Buildings.GetBuildingEntity(cell->BuildingId);
    if (!building || building->Get<BuildingStateComponent>()->IsBuilding()) return;
    // The switch overrides CanEdit only; a building under construction has already been turned
    // away.
    if (!GmSwitch::IsOn(GmSwitch::HomeEdit) && !building->Get<BuildingEditComponent>()->CanEdit()) return;
    if (m_TapStores)
        Store(*building);
    else
        EnterBuildingEditMode(building->GetId(), 0, false, 0);
}

// ---- Picking up -------------------------------------------------------------------------------------------

void HomeEditor::EnterBuildingEditMode(EntityId id, int staticId, bool isCreate, int variantId) {
    if (m_Cells.GetCount() == 0) return;
    // Whatever is in hand goes first, since this can remove a building or set it back on its
    // cells, and the lookup below has to see the result.
    LayAside();
    if (!m_IsEditing) EnterEditMode();
    Ptr<Building> building = m_Buildings.GetBuildingEntity(id);
    const bool isNew = !building;
    if (isNew) building = MakeNew(id, staticId, isCreate, variantId);
    // Its own cells are freed, so that it does not stand in its own way when its place is checked.
    m_Buildings.VacateGrid(*building);
    // Has to come before MoveBuilding and CenterOn, which find the building through m_Tool.
    m_Tool = building;
    building->Get<BuildingEditComponent>()->PickUp();
    if (isNew) {
        const Vector3 middle = CameraManager::GetInstance()->GetCurrentLookPosition();
        // If the camera looks outside the land the index is -1, CenterOn hands it back, and the
        // building starts at cell 0.
        MoveBuilding(std::max(CenterOn(m_Cells.WorldPosToGridIndex(middle)), 0));
    }
    ShowModes();
    m_Announce(Event::On_Enter_Building_Mode, {});
}

Ptr<HomeBuildingEntity> HomeEditor::MakeNew(EntityId id, int staticId, bool isCreate, int variantId) {
    if (id == 0) id = TakeTemporaryId();
    if (variantId < 1) variantId = m_Buildings.GetDefaultVariantId(staticId);
    return m_Buildings.Build(id, {.buildingLevelId = staticId, .variantId = variantId, .isCreate = isCreate});
}

EntityId HomeEditor::TakeTemporaryId() {
    EntityId id;
    // Skips ids held by a record, a building or the layout: with 1 and 2 taken, the first answer
    // is 3.
    do
        id = ++m_LastTemporaryId;
    while (m_Buildings.GetBuildingInfo(id) || m_Buildings.GetBuildingEntity(id) || m_Layout.Contains(id));
    return id;
}

// ---- In hand ----------------------------------------------------------------------------------------------

/// The origin that puts its middle on that cell, as far as the grid allows.
int HomeEditor::CenterOn(int index) const {
    const Building* building = GetSelectedBuilding();
    if (!building) return index;
    const BuildingEditComponent& place = *building->Get<BuildingEditComponent>();
    // A 3 by 2 building tapped onto (10,10) gets offsets of -1 and -1, so its origin is (9,9).
    // Where the offset leaves the grid, the tapped cell itself becomes the origin.
    const HomeGrid* origin =
        m_Cells.GetGridByOffset(index, -place.GetGridWidth() / 2, -place.GetGridHeight() / 2);
    return origin ? m_Cells.IndexOf(*origin) : index;
}

void HomeEditor::MoveBuilding(int index) {
    if (Building* building = GetSelectedBuilding(); building && m_Cells.GetGridByIndex(index))
        building->Get<BuildingEditComponent>()->SetPosition(index);
}

void HomeEditor::ExchangeBuilding(int variantId) {
    // The layout learns of this only when WantInPlace reads the variant back.
    if (Building* building = GetSelectedBuilding()) building->ChangeVariant(variantId);
}

void HomeEditor::ChangeBuildingSkin(int skinId) {
    if (Building* building = GetSelectedBuilding()) building->ChangeSkin(skinId, true);
}

// ---- Letting go -------------------------------------------------------------------------------------------

/// What the player wants of it from now on.
WantedBuilding& HomeEditor::Want(Building& building) {
    WantedBuilding& wanted = m_Layout[building.GetId()];
    wanted.buildingLevelId = building.GetBuildingLevelId();
    wanted.isCreate = building.Get<BuildingEditComponent>()->IsCreate;
    // Any new wish makes a known building unsaved again. A new one that was saved keeps its mark,
    // so it is not requested twice.
    wanted.isSaved &= wanted.isCreate;  // the server will tell of that one under its own id
    return wanted;
}

WantedBuilding& HomeEditor::WantInPlace(Building& building) {
    WantedBuilding& wanted = Want(building);
    wanted.index = building.Get<BuildingEditComponent>()->GetPositionIndex();
    wanted.lastIndex = building.Get<BuildingEditComponent>()->GetOldPositionIndex();
    wanted.variantId = building.GetBuildingVariantId();
    wanted.skinId = building.GetBuildingSkinId();
    return wanted;
}

bool HomeEditor::PutDownBuilding() {
    const Ptr<Building> building = GetSelectedBuilding();
    if (!building || !building->Get<BuildingEditComponent>()->IsCanPlace()) return false;
    // Described before letting go, because ShowLayout may erase the entry as a misfit.
    const Command command = DescribeChange(building->GetId(), WantInPlace(*building));

    // LayAside removes a building that m_Buildings does not know, so a new one has to be adopted
    // before that.
    m_Buildings.Adopt(*building);
    LeaveBuildingEditMode();
    m_Announce(Event::On_PutDown_Building_Op, command);
    return true;
}

bool HomeEditor::StoreBuilding() {
    const Ptr<Building> building = GetSelectedBuilding();
    return building && Store(*building);
}

bool HomeEditor::Store(Building& building) {
    if (!building.Get<BuildingStateComponent>()->CanStore()) return false;
    WantedBuilding& wanted = Want(building);
    wanted.index = -1;
    // A new building stored this way has -1 as both old and new cell, so its command is invalid
    // and nothing is sent for it.
    wanted.variantId = wanted.skinId = 0;
    const Command command = DescribeChange(building.GetId(), wanted);

    // Needed even when the building was only tapped and none is in hand: the ShowLayout it leads
    // to applies the new entry.
    LeaveBuildingEditMode();
    m_Announce(Event::On_Store_Building_Op, command);
    return true;
}

void HomeEditor::LeaveBuildingEditMode() {
    LayAside();
    m_Announce(Event::On_Leave_Building_Mode, {});
}

/// A building goes to where the layout has it; one that was never put down is gone.
void HomeEditor::LayAside() {
    // Emptied first, so that ShowLayout no longer treats the building as being in hand; the local
    // copy keeps it alive until the end.
    const auto tool = std::exchange(m_Tool, {});
    if (std::holds_alternative<Brush>(tool)) {
        m_BlockGrid.Hide();
        // When edit mode is being left the flag is already false, and the cell grid stays hidden.
        if (m_IsEditing) m_CellGrid.Show();
    } else if (const auto* carried = std::get_if<Ptr<Building>>(&tool)) {
        Building& building = **carried;
        // A new building that was never adopted is not the one registered under its id, and so it
        // is removed.
        if (building.IsRelease() || m_Buildings.GetBuildingEntity(building.GetId()) != &building)
            m_Buildings.Remove(building);
        else
            building.Get<BuildingEditComponent>()->PutDown();
    }
    ShowLayout();
}

}  // namespace halcyon
