/*
 * Switches edit mode on and off, sets what the player wants beside what the server has recorded,
 * and turns the difference into a save request. m_Layout holds one wanted state per building id;
 * DescribeChange compares it with the record, and the changes and counts are drawn from the
 * resulting commands. ShowLayout brings the ground in line with the layout and so has to follow a
 * change to it. A save runs through WriteRequest, then OnSaved with the changes that call
 * returned, then FollowRecords, which drops the entries the records now cover.
 */
#include "game/home/HomeEditor.h"

#include <algorithm>
#include <utility>

#include "api/client/home.pb.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/HomeTables.h"
#include "engine/object/ClassBuilder.h"
#include "framework/constants/GameConsts.h"
#include "framework/events/EventIds.h"
#include "framework/math/CoordinateUtil.h"
#include "game/home/BuildingDisplayComponent.h"
#include "game/home/BuildingEditComponent.h"
#include "game/home/BuildingStateComponent.h"
#include "game/home/HomeBorders.h"
#include "game/home/HomeBuildingEntity.h"
#include "game/home/HomeBuildingUIComponent.h"
#include "game/play/parts/RangeTriggerComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/stage/camera/CameraManager.h"

namespace halcyon {
namespace {

// The shift binds tighter than the |, so each layer number becomes one bit: layers 0 and 4 would
// give 1 | 16 = 17.
constexpr int EditLayerMask = 1 << GameConsts::DefaultLayer | 1 << GameConsts::WaterLayer |
                              1 << GameConsts::GroundLayer | 1 << GameConsts::ObjectLayer;

}  // namespace

// The cells, terrain, borders and buildings are held by reference and have to outlive the editor.
HomeEditor::HomeEditor(HomeCells& cells, HomeTerrain& terrain, HomeBorders& borders, HomeBuildings& buildings,
                       Announce announce)
    : m_Cells(cells),
      m_Terrain(terrain),
      m_Borders(borders),
      m_Buildings(buildings),
      m_Announce(std::move(announce)) {}
HomeEditor::~HomeEditor() = default;

// ---- Modes ------------------------------------------------------------------------------------------------

void HomeEditor::EnterEditMode() {
    m_ShowsPlans = m_TapStores = false;
    const Ref<CameraManager> camera = CameraManager::GetInstance();
    // Borrowed under this editor's name; LeaveEditMode gives it back with the same key.
    camera->Borrow(this);
    if (const GameEntity* master = Entities().GetMaster()) camera->LookAtNow(master->GetDisplayPosition());
    camera->ChangeLayerMask(EditLayerMask);

    // Set before ShowModes, which hides the buildings' own UI by this flag.
    m_IsEditing = true;
    m_CellGrid.Show();
    m_Borders.SetAllBorderWallVisible(true);
    ShowModes();
}

void HomeEditor::LeaveEditMode() {
    // The exchange gives the camera back once only. The steps below it run even when edit mode was
    // off, so a building or brush still in hand is let go in either case.
    if (std::exchange(m_IsEditing, false)) {
        const Ref<CameraManager> camera = CameraManager::GetInstance();
        GameEntity* master = Entities().GetMaster();
        if (camera->Return(this) && master) camera->FollowTargetNow(master);
    }
    // Cleared before the tools are let go, because that leads through ShowLayout to ShowModes,
    // which would otherwise hide the buildings again.
    m_ShowsPlans = false;
    LeaveTerrainEditMode();
    GiveUpEdit();
    m_CellGrid.Hide();
    m_Borders.SetAllBorderWallVisible(false);
    OfferBuildings();
}

void HomeEditor::Release() {
    // GiveUpEdit keeps saved entries, so the whole layout is emptied here before leaving.
    m_Layout.Clear();
    LeaveEditMode();
    m_CellGrid.Release();
    m_BlockGrid.Release();
}

void HomeEditor::MoveCameraRelative(float x, float y) {
    const Ref<CameraManager> camera = CameraManager::GetInstance();
    // The drag's y becomes the z of a vector on the ground, turned to match the camera's view.
    camera->MoveRelative(CoordinateUtil::DirectionFromCameraToWorldY(camera->GetCamera(), Vector3(x, 0, y)));
    m_CellGrid.FollowCamera();
    m_BlockGrid.FollowCamera();
}

void HomeEditor::SetFoundationMode(bool isOpen) {
    // Nothing is redrawn when the mode is already the one asked for.
    if (std::exchange(m_ShowsPlans, isOpen) != isOpen) ShowModes();
}

void HomeEditor::ShowModes() {
    const Building* inHand = GetSelectedBuilding();
    std::vector<Ptr<Building>> buildings = m_Buildings.GetAll();
    // A new one is no other's yet.
    if (IsBuildingEdit()) buildings.push_back(std::get<Ptr<Building>>(m_Tool));
    for (const Ptr<Building>& building : buildings) {
        // The building in hand can have been released while m_Tool still holds it, so this is
        // checked before its components are touched.
        if (building->IsRelease()) continue;
        BuildingDisplayComponent& display = *building->Get<BuildingDisplayComponent>();
        // The building in hand is never hidden and never gets a plate. With plans off and one in
        // hand, the others stay visible and show their plates as well; with plans on, only their
        // plates remain.
        const bool isPlaced = building != inHand, isHidden = m_ShowsPlans && isPlaced;
        isHidden ? display.HideBuilding() : display.ShowBuilding();
        display.SetFoundationVisible((m_ShowsPlans || inHand) && isPlaced);
        building->Get<HomeBuildingUIComponent>()->SetVisibleByEdit(!m_IsEditing);
    }
}

/// To a player who has come to them, or they to him, while none was offered.
void HomeEditor::OfferBuildings() {
    for (const Ptr<Building>& building : m_Buildings.GetAll()) {
        RangeTriggerComponent& trigger = *building->Get<RangeTriggerComponent>();
        // Responses are allowed before the switch off and on below, so that they already count
        // when the trigger comes back. A trigger that was off stays off.
        trigger.SetCanResponseOnEnter(true);
        if (!trigger.IsEnabled()) continue;
        trigger.SetEnabled(false);
        trigger.SetEnabled(true);
    }
}

// ---- The layout -------------------------------------------------------------------------------------------

int HomeEditor::ShowLayout() {
    int misfits = 0;
    // Show names one misfit at a time, or 0 when all fit. Dropping its entry sends it back to its
    // recorded place, which can upset another, so the whole layout is tried again: with two
    // misfits, Show runs three times and the answer is 2.
    for (; const EntityId misfit = m_Buildings.Show(m_Layout, GetSelectedBuilding()); ++misfits)
        m_Layout.Erase(misfit);
    // The cells around the building in hand may have changed hands, so whether it fits has to be
    // worked out anew.
    if (Building* inHand = GetSelectedBuilding()) inHand->Get<BuildingEditComponent>()->CheckPlace();
    ShowModes();
    return misfits;
}

void HomeEditor::FollowRecords() {
    // Entries the records now cover go first; otherwise ShowLayout would want our copy of a new
    // building on the same cells as the server's.
    const int built = ForgetSaved();
    m_Buildings.UpdateBuildingState();
    ShowLayout();
    // ShowBuilt finds the building through its cell, so it has to wait until ShowLayout has filled
    // the cells.
    if (!m_ShowsPlans) ShowBuilt(built);
}

/// The records say now what has become of it. Answers where the last of the new buildings stands, or -1.
int HomeEditor::ForgetSaved() {
    int built = -1;
    // Walks a copy, because the body erases from m_Layout; wanted stays readable after its entry
    // is gone.
    for (const auto& [id, wanted] : OrderedMap(m_Layout)) {
        if (!wanted.isSaved && !HasServerBuilt(wanted)) continue;
        m_Layout.Erase(id);
        if (!wanted.isCreate) continue;
        if (wanted.isSaved) built = wanted.index;  // it is there under the server's id
        // The player may have picked the new building up again. It now exists under another id, so
        // the one in hand is dropped rather than put down a second time.
        if (const Building* inHand = GetSelectedBuilding(); inHand && inHand->GetId() == id)
            LeaveBuildingEditMode();
    }
    return built;
}

/// Its answer may come later, or have been lost with the line.
bool HomeEditor::HasServerBuilt(const WantedBuilding& wanted) const {
    // A requestedIndex of 0 or more means that WriteRequest has sent this building. As the server
    // gives it an id of its own, it is recognised by cell and level.
    return wanted.requestedIndex >= 0 &&
           std::ranges::any_of(m_Buildings.GetBuildingInfos(), [&](const Ptr<HomeBuildingInfo>& record) {
               // Say a building is moved off cell 300 and a new one of the same level is requested
               // there. The old record still says 300, but its id has a layout entry, so it is not
               // mistaken for the new one.
               return m_Buildings.IndexOf(*record) == wanted.requestedIndex &&
                      record->BuildingLevelId == wanted.buildingLevelId &&
                      !m_Layout.Contains(record->Id);  // one that was to make room for it
           });
}

void HomeEditor::ShowBuilt(int index) {
    // An index of -1 finds no cell, so nothing is played when no new building was saved.
    const HomeGrid* cell = m_Cells.GetGridByIndex(index);
    const Ptr<Building> building = cell ? m_Buildings.GetBuildingEntity(cell->BuildingId) : nullptr;
    if (building && GetTable<BuildingCTable>().getByID(building->GetBuildingId())->isPlayBuildAnimation)
        building->Get<BuildingStateComponent>()->ShowBuildingAnimation();
}

void HomeEditor::GiveUpEdit() {
    // The building in hand is let go first, while the layout can still say where it belongs. Saved
    // entries stay until ForgetSaved drops them.
    if (IsBuildingEdit()) LeaveBuildingEditMode();
    for (const auto& [id, wanted] : OrderedMap(m_Layout))
        if (!wanted.isSaved) m_Layout.Erase(id);
    GiveUpAllTerrainChange();
}

// ---- Saving -----------------------------------------------------------------------------------------------

HomeChanges HomeEditor::GetChanges() const {
    HomeChanges changes{.grounds = m_Terrain.GetUnsaved()};
    for (const Command& command : GetCommands())
        changes.buildings.Add(command->id, *m_Layout.Find(command->id));
    return changes;
}

HomeChanges HomeEditor::GetChangesWithHand() {
    Building* inHand = GetSelectedBuilding();
    // Only the layout is written; the building stays in hand. If it cannot stand where it is, its
    // earlier entry, if there is one, counts instead.
    if (inHand && inHand->Get<BuildingEditComponent>()->IsCanPlace()) WantInPlace(*inHand);
    return GetChanges();
}

int HomeEditor::LayOn(const HomeChanges& changes) {
    if (!m_IsEditing) EnterEditMode();
    int misfits = 0;
    for (const auto& [block, terrainId] : changes.grounds) {
        // A block is painted whole or not at all. Cells that already have this terrain pass
        // without asking MayPaint, and a block outside the land yields null cells and counts as a
        // misfit.
        const bool mayPaint = std::ranges::all_of(m_Cells.GetBlockCells(block), [&](const HomeGrid* cell) {
            return cell && (cell->TerrainId == terrainId || MayPaint(*cell, terrainId));
        });
        mayPaint ? m_Terrain.ChangeTerrainBlock(block, terrainId) : void(++misfits);
    }
    for (const auto& [id, wanted] : changes.buildings)
        m_Layout[wanted.isCreate && m_Buildings.GetBuildingInfo(id) ? TakeTemporaryId() : id] = wanted;
    // Drops new buildings whose earlier request the server did carry out, before they are shown a
    // second time.
    ForgetSaved();
    return misfits + ShowLayout();
}

HomeChanges HomeEditor::WriteRequest(api::home::HomeSceneEditRequest& request) {
    const HomeChanges changes = GetChanges();
    const int width = m_Cells.GetWidth();
    for (const auto& [block, terrainId] : changes.grounds) {
        const int first = m_Cells.TerrainIndexToHomeIndex(block);
        // A block goes out as its four cells. With a width of 156 and a first cell of 314 these
        // are 314, 470, 315 and 471, that is (2,2), (2,3), (3,2) and (3,3).
        for (const int cell : {first, first + width, first + 1, first + width + 1}) {
            api::home::HomeGroundEdit& ground = *request.add_grounds();
            ground.set_x(cell % width);
            ground.set_y(cell / width);
            ground.set_groundstaticid(terrainId);
        }
    }
    for (const auto& [id, wanted] : changes.buildings) {
        const Command command = DescribeChange(id, wanted);
        api::home::HomeBuildingEdit& edit = *request.add_building();
        // For a building put into storage newIndex is -1, which gives x = -1 and y = 0; archived
        // below is then true.
        edit.set_x(command->newIndex % width);
        edit.set_y(command->newIndex / width);
        edit.set_variantid(command->variantId);
        edit.set_skinid(command->skinId);
        // The level is sent only for a building that comes onto the ground, from storage or new.
        if (command->oldIndex < 0) edit.set_staticid(command->buildingLevelId);
        if (command->isCreate) {
            // Noted in the layout so that HasServerBuilt can recognise the building even if no
            // answer arrives. Its id is ours, so it is left out of the request.
            m_Layout.Find(id)->requestedIndex = command->newIndex;
            continue;
        }
        edit.set_id(std::int64_t(id));
        edit.set_archived(command->newIndex < 0);
    }
    return changes;
}

/// What the player has changed since the request was sent is still to be saved.
void HomeEditor::OnSaved(const HomeChanges& saved) {
    for (const auto& [id, sent] : saved.buildings) {
        WantedBuilding* wanted = m_Layout.Find(id);
        // The entry may have been given up meanwhile. A known building that was changed after
        // sending differs from what was sent and stays unsaved.
        if (!wanted || (!sent.isCreate && *wanted != sent)) continue;
        *wanted = sent;  // a new one stands there under the server's id, wherever ours has gone since
        wanted->isSaved = true;
    }
    m_Terrain.AcceptSave(saved.grounds);
    m_Announce(HomeBuildEventDefine::On_Save_Edit_Success, {});
}

// ---- Questions --------------------------------------------------------------------------------------------

auto HomeEditor::DescribeChange(EntityId id, const WantedBuilding& wanted) const -> Command {
    const Command command = Make<BuildBuildingCommand>();
    command->id = id;
    command->buildingLevelId = wanted.buildingLevelId;
    command->newIndex = wanted.index;
    // The old values start equal to the wanted ones and are replaced only if there is a record.
    // Without one oldIndex stays -1, so a building on the ground counts as moved.
    command->variantId = command->oldVariantId = wanted.variantId;
    command->skinId = command->oldSkinId = wanted.skinId;
    command->lastIndex = wanted.lastIndex;
    command->isCreate = wanted.isCreate;
    if (const HomeBuildingInfo* record = m_Buildings.GetBuildingInfo(id)) {
        command->buildingLevelId = record->BuildingLevelId;
        command->oldIndex = m_Buildings.IndexOf(*record);
        command->oldVariantId = record->VariantId;
        command->oldSkinId = record->SkinId;
    }
    return command;
}

auto HomeEditor::GetCommands() const -> std::vector<Command> {
    std::vector<Command> commands;
    // Something moved from cell 40 to 52 and back, with skin and variant unchanged, yields no
    // command, though its entry remains.
    for (const auto& [id, wanted] : m_Layout)
        if (const Command command = DescribeChange(id, wanted); !wanted.isSaved && !command->IsCmdInvalid())
            commands.push_back(command);
    return commands;
}

bool HomeEditor::HasEditCommand() const {
    return !GetCommands().empty() || !m_Terrain.GetUnsaved().IsEmpty();
}

bool HomeEditor::IsBuildingArranged(EntityId id) const {
    // A change of skin or variant alone does not count as arranged.
    return std::ranges::any_of(GetCommands(),
                               [&](const Command& each) { return each->id == id && each->IsMoved(); });
}

int HomeEditor::GetStoredBuildingCount(int buildingLevelId) const {
    return int(std::ranges::count_if(GetCommands(), [&](const Command& each) {
        // With oldIndex below 0, a command that is not invalid has to have moved, so its newIndex
        // is on the ground.
        return each->buildingLevelId == buildingLevelId && each->oldIndex < 0;
    }));
}

int HomeEditor::GetPutBackBuildingCount(int buildingLevelId) const {
    return int(std::ranges::count_if(GetCommands(), [&](const Command& each) {
        // IsStored needs a move, so one that was in storage all along is not counted.
        return each->buildingLevelId == buildingLevelId && each->IsStored();
    }));
}

EntityId HomeEditor::GetStoredBuilding(int buildingLevelId) const {
    // The first is the first in the layout's order.
    for (const Command& command : GetCommands())
        if (command->buildingLevelId == buildingLevelId && command->IsStored()) return command->id;
    return 0;
}

void HomeEditor::GetOpStoredBuilding(ItemList& levels) const {
    for (const Command& command : GetCommands())
        if (command->IsStored()) levels.Add(command->buildingLevelId);
}

HALCYON_DESCRIBE(BuildBuildingCommand) {
    using Self = BuildBuildingCommand;
    // Scripts reach the fields by these strings, so renaming one breaks them. IsMoved and IsStored
    // are not offered here.
    type.Constructor<>()
        .Property("id", &Self::id)
        .Property("buildingLevelId", &Self::buildingLevelId)
        .Property("variantId", &Self::variantId)
        .Property("skinId", &Self::skinId)
        .Property("newIndex", &Self::newIndex)
        .Property("oldIndex", &Self::oldIndex)
        .Property("oldVariantId", &Self::oldVariantId)
        .Property("oldSkinId", &Self::oldSkinId)
        .Property("isCreate", &Self::isCreate)
        .Property("lastIndex", &Self::lastIndex)
        .Method("IsCmdInvalid", &Self::IsCmdInvalid);
}

}  // namespace halcyon
