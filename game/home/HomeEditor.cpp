#include "game/home/HomeEditor.h"

#include <algorithm>
#include <utility>

#include "api/client/home.pb.h"
#include "engine/object/ClassBuilder.h"
#include "framework/constants/GameConsts.h"
#include "framework/data/XDataList.h"
#include "framework/events/EventIds.h"
#include "framework/log/XLogger.h"
#include "framework/math/CoordinateUtil.h"
#include "game/home/BuildingDisplayComponent.h"
#include "game/home/BuildingEditComponent.h"
#include "game/home/HomeBorders.h"
#include "game/home/HomeBuildingEntity.h"
#include "game/home/HomeBuildingUIComponent.h"
#include "game/home/HomeTerrain.h"
#include "game/play/entity/EntityAPI.h"
#include "game/stage/camera/CameraManager.h"

namespace halcyon {
namespace {

constexpr int EditLayerMask = 1 << GameConsts::DefaultLayer | 1 << GameConsts::WaterLayer |
                              1 << GameConsts::GroundLayer | 1 << GameConsts::ObjectLayer;

}  // namespace

HomeEditor::HomeEditor(HomeModes& modes, HomeCells& cells, HomeTerrain& terrain, HomeBorders& borders,
                       HomeBuildings& buildings, Announce announce)
    : m_Modes(modes),
      m_Cells(cells),
      m_Terrain(terrain),
      m_Borders(borders),
      m_Buildings(buildings),
      m_Announce(std::move(announce)) {}
HomeEditor::~HomeEditor() = default;

// ---- Modes ------------------------------------------------------------------------------------------------

void HomeEditor::EnterEditMode() {
    SetFoundationMode(false);
    SetStorageMode(false);
    const Ref<CameraManager> camera = CameraManager::GetInstance();
    camera->RecordCameraParam();
    if (const GameEntity* master = EntityAPI::GetMaster()) camera->LookAt(master->GetDisplayPosition());
    camera->ChangeLayerMask(EditLayerMask);

    m_Modes.edit = true;
    m_CellGrid.Show();
    m_Borders.SetAllBorderWallVisible(true);
    ShowBubbles(false);
}

void HomeEditor::LeaveEditMode() {
    if (std::exchange(m_Modes.edit, false)) {
        const Ref<CameraManager> camera = CameraManager::GetInstance();
        camera->BackToRecord();
        if (GameEntity* master = EntityAPI::GetMaster()) camera->FollowTargetNow(master);
    }
    LeaveTerrainEditMode();
    if (m_Modes.building) LeaveBuildingEditMode();
    m_CellGrid.Hide();
    GiveUpEdit();
    SetFoundationMode(false);
    m_Borders.SetAllBorderWallVisible(false);
    ShowBubbles(true);
}

void HomeEditor::Release() {
    // Nothing is put back: that would only make entities which the visit's end releases again.
    m_Commands.Clear();
    m_Sent.Clear();
    LeaveEditMode();
    m_CellGrid.Release();
    m_BlockGrid.Release();
}

void HomeEditor::MoveCameraRelative(float x, float y) {
    const Ref<CameraManager> camera = CameraManager::GetInstance();
    camera->MoveRelative(CoordinateUtil::DirectionFromCameraToWorldY(camera->GetCamera(), Vector3(x, 0, y)));
    m_CellGrid.FollowCamera();
    m_BlockGrid.FollowCamera();
}

void HomeEditor::SetFoundationMode(bool isOpen) {
    if (std::exchange(m_Modes.foundation, isOpen) == isOpen) return;
    for (const Ptr<Building>& building : m_Buildings.GetAll()) {
        if (isOpen && building != m_InHand)
            building->Get<BuildingDisplayComponent>()->HideBuilding();
        else
            building->Get<BuildingDisplayComponent>()->ShowBuilding();
    }
    ShowFoundations();
}

void HomeEditor::ShowFoundations() {
    for (const Ptr<Building>& building : m_Buildings.GetAll())
        building->Get<BuildingDisplayComponent>()->SetFoundationVisible(
            (m_Modes.foundation || m_Modes.building) && building != m_InHand);
}

void HomeEditor::ShowBubbles(bool isShown) {
    for (const Ptr<Building>& building : m_Buildings.GetAll())
        building->Get<HomeBuildingUIComponent>()->SetVisibleByEdit(isShown);
}

// ---- Undoing ----------------------------------------------------------------------------------------------

void HomeEditor::GiveUpEdit() {
    if (m_InHand) LeaveBuildingEditMode();
    GiveUpBuildingChange();
    m_Terrain.GiveUpAllTerrainChange();
}

void HomeEditor::GiveUpBuildingChange() {
    const auto commands = std::exchange(m_Commands, {});
    for (const auto& [id, command] : commands)  // one may stand where another has stood
        m_Cells.Vacate(id);
    for (const auto& [id, command] : commands) {
        const Ptr<Building> building = m_Buildings.GetBuildingEntity(id);
        if (building && !building->Get<BuildingEditComponent>()->IsTmpBuilding &&
            m_Buildings.GetBuildingInfo(id)) {
            Restore(*building, command->oldIndex, command->oldVariantId, command->oldSkinId);
            continue;
        }
        if (building) m_Buildings.Remove(*building);
        m_Buildings.Load(id);
    }
}

void HomeEditor::YieldToRecords() {
    if (m_InHand) LeaveBuildingEditMode();
    // One that was undone while its request was on the way has the new look only in its record.
    OrderedSet<EntityId> edited = m_Sent;
    for (const auto& [id, command] : std::exchange(m_Commands, {}))
        edited.Add(id);
    for (const EntityId id : edited) {
        const Ptr<Building> building = m_Buildings.GetBuildingEntity(id);
        const Ptr<HomeBuildingInfo> record = m_Buildings.GetBuildingInfo(id);
        if (building && record) XLogger::Guard([&] { Dress(*building, record->VariantId, record->SkinId); });
    }
}

/// The variant comes first, for it decides the footprint.
void HomeEditor::Restore(Building& building, int index, int variantId, int skinId) {
    Dress(building, variantId, skinId);
    m_Buildings.SetBuildingPosition(building, index);
}

void HomeEditor::Dress(Building& building, int variantId, int skinId) {
    const bool isTurned = building.GetBuildingVariantId() != variantId;  // which loads the model anyway
    if (building.GetBuildingSkinId() != skinId) building.ChangeSkin(skinId, !isTurned);
    if (isTurned) building.ChangeVariant(variantId);
}

// ---- Saving -----------------------------------------------------------------------------------------------

void HomeEditor::WriteRequest(api::home::HomeSceneEditRequest& request) {
    const int width = m_Cells.GetWidth();
    for (const auto& [block, command] : m_Terrain.GetUnsaved()) {
        const int first = m_Cells.TerrainIndexToHomeIndex(block);
        for (const int cell : {first, first + width, first + 1, first + width + 1}) {
            api::home::HomeGroundEdit& ground = *request.add_grounds();
            ground.set_x(cell % width);
            ground.set_y(cell / width);
            ground.set_groundstaticid(command.newTerrain);
        }
    }
    for (const auto& [id, command] : OrderedMap(m_Commands)) {
        if (command->IsCmdInvalid()) {
            ReplaceTemporary(id);
            continue;
        }
        api::home::HomeBuildingEdit& edit = *request.add_building();
        edit.set_x(command->newIndex % width);
        edit.set_y(command->newIndex / width);
        edit.set_variantid(command->variantId);
        edit.set_skinid(command->skinId);
        if (command->oldIndex < 0) edit.set_staticid(command->buildingLevelId);
        if (command->isCreate) {
            m_Buildings.ExpectNewBuildingAt(command->newIndex);
        } else {
            edit.set_id(std::int64_t(id));
            edit.set_archived(command->newIndex < 0);
            m_Sent.Add(id);
        }
    }
}

/// One that was stored and put back as it was: the server will not mention it.
void HomeEditor::ReplaceTemporary(EntityId id) {
    const Ptr<Building> building = m_Buildings.GetBuildingEntity(id);
    if (!building || !building->Get<BuildingEditComponent>()->IsTmpBuilding ||
        !m_Buildings.GetBuildingInfo(id))
        return;
    if (building == m_InHand) LeaveBuildingEditMode();
    m_Buildings.Remove(*building);
    m_Buildings.Load(id);
}

void HomeEditor::OnSaved() {
    m_Terrain.EditSaveSuccess();
    m_Commands.Clear();
    m_Announce(HomeBuildEventDefine::On_Save_Edit_Success, {});
}

// ---- Questions --------------------------------------------------------------------------------------------

bool HomeEditor::HasEditCommand() const {
    return !m_Commands.IsEmpty() || !m_Terrain.GetUnsaved().IsEmpty();
}

bool HomeEditor::IsBuildingArranged(EntityId id) const {
    const auto* command = m_Commands.Find(id);
    return command && (*command)->IsMoved();
}

int HomeEditor::GetStoredBuildingCount(int buildingLevelId) const {
    int count = 0;
    for (const auto& [id, command] : m_Commands)
        count += command->buildingLevelId == buildingLevelId && command->oldIndex < 0 && command->IsMoved();
    return count;
}

int HomeEditor::GetPutBackBuildingCount(int buildingLevelId) const {
    int count = 0;
    for (const auto& [id, command] : m_Commands)
        count += command->buildingLevelId == buildingLevelId && command->IsStored();
    return count;
}

EntityId HomeEditor::GetStoredBuilding(int buildingLevelId) const {
    for (const auto& [id, command] : m_Commands)
        if (command->buildingLevelId == buildingLevelId && command->IsStored()) return id;
    return 0;
}

void HomeEditor::GetOpStoredBuilding(XDataList& levels) const {
    for (const auto& [id, command] : OrderedMap(m_Commands))  // the list tells scripts of each item
        if (command->IsStored()) levels.Add(command->buildingLevelId);
}

HALCYON_DESCRIBE(BuildBuildingCommand) {
    using Self = BuildBuildingCommand;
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
