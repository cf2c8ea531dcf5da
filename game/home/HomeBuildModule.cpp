/*
 * Runs one visit to a home by passing calls on to the parts for cells, terrain, borders, buildings
 * and editor. InitHome creates the cells, whose count tells the other methods that there is a
 * home; LoadHome then shows terrain and buildings and starts the tick in the player's own home;
 * Clear takes it all down. A change of the unlocked area moves the camera's limits, and both it
 * and the player's steps bring the border walls up to date.
 */
#include "game/home/HomeBuildModule.h"

#include <utility>

#include "api/client/common.pb.h"
#include "api/client/home.pb.h"
#include "api/client/message_id.pb.h"
#include "assets/facade/ResFacade.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/HomeTables.h"
#include "config/catalogue/SettingTables.h"
#include "engine/asset/TextAsset.h"
#include "framework/events/GlobalEventListener.h"
#include "game/home/BuildingDisplayComponent.h"
#include "game/home/HomeBuildingEntity.h"
#include "game/home/yard/YardModule.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/WorldManager.h"
#include "game/stage/camera/CameraManager.h"
#include "game/stage/navigation/PathFindingManager.h"
#include "scripted/ConditionFacade.h"

namespace halcyon {
namespace {
constexpr float kTickSeconds = 0.1f;
}

// ---- A visit ----------------------------------------------------------------------------------------------

void HomeBuildModule::InitHome(EntityId owner, int level, int width, int height) {
    // A second call without a Clear is logged and changes nothing.
    if (HasHome()) return XLogger::LogError("home repeat init");
    m_Cells.Create(width, height);
    m_Owner = owner;
    m_Level = level;
    m_Terrain.Create();
    if (const Ptr<TextAsset> file = ResFacade::LoadTextAssetByPath("Home/homeTemplete.bytes"))
        m_Terrain.ReadVariants(file->GetBytes());
    m_Borders.Create(WorldManager::GetInstance()->GetSceneGroupId());
    Listen(GlobalEventDefine::OnMasterMoving, {this, &HomeBuildModule::OnMasterMove});
}

void HomeBuildModule::LoadHome() {
    XLogger::Guard([&] {
        m_Terrain.LoadTerrain();
        LoadBuilding();
    });
    const Ref<PathFindingManager> paths = PathFindingManager::GetInstance();
    // The shift binds before the |, so one bit is added and those already set stay.
    paths->SetMapFilter(paths->GetMapFilterFlag() | 1 << PathFindingManager::HomeBuildingAreaTag);
    UpdateCameraLimitSize();
    // A repeated LoadHome must not leave two ticks running.
    m_Tick.Cancel();
    if (HasHome() && IsSelfHome())
        m_Tick = CallRepeating(kTickSeconds, kTickSeconds, {this, [this] { OnTimerUpdate(0); }});
    // Last, so that listeners find terrain, buildings, camera limits and tick already dealt with.
    dispatchEvent(HomeBuildEventDefine::On_Home_Init_Complete);
}

void HomeBuildModule::Clear() {
    // GetPlace reads the width from m_Cells, so this must come before they are released.
    if (HasHome()) m_Saving.EndVisit(GetPlace());
    GetPart<PetPool>().Clear();
    m_Buildings.Clear();                          // first, or the editor would put them all back
    XLogger::Guard([&] { m_Editor.Release(); });  // scripts hear of it
    m_Terrain.Release();
    m_Cells.Release();
    m_Borders.Release();
    CameraManager::GetInstance()->ChangeLimitRect(Rect());
    m_Tick.Cancel();
    StopListening(GlobalEventDefine::OnMasterMoving);
}

void HomeBuildModule::OnDestroy() {
    if (HasHome()) Clear();
    Uninstall();
}

void HomeBuildModule::OnTimerUpdate(int) {
    Entities().ForEachInAOI([](GameEntity* entity) {
        if (entity->GetEntityType() == HomeBuildingEntity::kEntityType) entity->Tick(kTickSeconds);
    });
    GetPart<PetPool>().Tick();
}

// PetPool is not in the tuple of the general GetPart, which would not compile for it. The
// declaration in the header has to stay, as Clear and OnTimerUpdate use this above its definition.
template <>
PetPool& HomeBuildModule::GetPart<PetPool>() {
    return NeedModule<YardModule>().GetPets();
}

bool HomeBuildModule::IsSelfHome() const {
    return Entities().IsMaster(m_Owner);
}

HomeSaving::Place HomeBuildModule::GetPlace() const {
    return {m_Owner, WorldManager::GetInstance()->GetSceneId(), GetWidth()};
}

// ---- News from the server ---------------------------------------------------------------------------------

void HomeBuildModule::UpdateUnlockRanges(const std::vector<int>& rangeIds) {
    // Without the update, as LoadHome sets up camera and buildings once for all ranges.
    for (const int id : rangeIds)
        UpdateUnlockRange(id, false);
}

void HomeBuildModule::UpdateUnlockRange(int rangeId, bool isUpdate) {
    // Unlock runs in either case; `isUpdate` decides only on what follows.
    if (!m_Borders.Unlock(rangeId) || !isUpdate) return;
    UpdateCameraLimitSize();
    LoadBuilding();
}

void HomeBuildModule::LoadBuilding() {
    m_Editor.ShowLayout();
}

// Every footprint is marked anew, asked for or not: a new level or state changes it as much as a move.
void HomeBuildModule::UpdateBuilding(bool) {
    m_Editor.FollowRecords();
}

void HomeBuildModule::ResetHome() {
    m_Buildings.RemoveAllInfos();
    m_Cells.Reset();
}

void HomeBuildModule::SetHomeLevel(int level) {
    // The level is stored in any home, but buildings are refreshed only in the own one and only on
    // a real change.
    if (std::exchange(m_Level, level) != level && IsSelfHome()) m_Buildings.UpdateBuildingState();
}

bool HomeBuildModule::CanBuildingUpgrade(int buildingLevelId) const {
    // An upgrade id or a condition below 1 means that there is none: without a next level the
    // answer is false, without a condition the home's level alone decides.
    const int nextId = m_Buildings.GetBuildingUpgradeId(buildingLevelId);
    const BuildingLevelCVO* next = nextId > 0 ? GetTable<BuildingLevelCTable>().getByID(nextId) : nullptr;
    return next && m_Level >= next->buildNeedHomeLevel &&
           (next->condition < 1 || ConditionFacade::isFit(next->condition));
}

// ---- Requests ---------------------------------------------------------------------------------------------

void HomeBuildModule::RequestGetProduce(EntityId id) {
    api::home::HomeBuildingGetProductRequest request;
    request.set_homebuildinguid(std::int64_t(id));
    WorldManager::GetInstance()->Send(api::client::HOME_BUILDING_GET_PRODUCT, request);
}

void HomeBuildModule::CompleteBuilding(EntityId id) {
    api::Int64Wrapper request;
    request.set_val(std::int64_t(id));
    WorldManager::GetInstance()->Send(api::client::HOME_BUILDING_FINISH_REQUEST, request);
}

bool HomeBuildModule::SaveHomeEdit() {
    // Asked first, so that no save begins while the request cannot go out.
    if (!WorldManager::GetInstance()->IsInTouchFor(api::client::HOME_SCENE_EDIT_REQUEST)) return false;
    m_Saving.Save(m_PlanId);
    return true;
}

void HomeBuildModule::EditHomeResponse(int errorId, const Value&) {
    if (errorId == 0) m_Editor.OnSaved(m_Editor.GetChanges());
}

// ---- The own player and the camera ------------------------------------------------------------------------

void HomeBuildModule::UpdateCameraLimitSize() {
    const HomeBaseCTable& base = GetTable<HomeBaseCTable>();
    const bool isIndoors = WorldManager::GetInstance()->GetSceneId() == base.homeIndoorSceneId;
    const ListInt& margins = isIndoors ? base.homeIndoorExtendSize : base.homeSceneExtendSize;
    // Fewer than four margins in the table count as none at all.
    const auto margin = [&](std::size_t side) { return margins.size() >= 4 ? margins[side] : 0; };

    const CellRect area = m_Cells.GetUnlockedRect();
    const Vector2 least = Vector2(float(area.minX - margin(0)), float(area.minY - margin(1))) * CellSize;
    // The last cell is included, hence the + 1: cells 10 to 19 with margins of 2 and 3 run from 8
    // to 23, 15 cells wide.
    const Vector2 most =
        Vector2(float(area.maxX + margin(2) + 1), float(area.maxY + margin(3) + 1)) * CellSize;
    // An area whose first column lies past its last has no cells; the limit is then the empty Rect
    // that Clear sets too.
    const bool hasArea = area.minX <= area.maxX;
    CameraManager::GetInstance()->ChangeLimitRect(
        hasArea ? Rect{least.x, least.y, most.x - least.x, most.y - least.y} : Rect());
    CheckNearBorder();
}

void HomeBuildModule::GiveUpEdit() {
    m_Saving.ForgetNext();
    m_Editor.GiveUpEdit();
}

void HomeBuildModule::LeaveEditMode() {
    m_Saving.ForgetNext();
    m_Editor.LeaveEditMode();
    // Only now, since CheckNearBorder does nothing in edit mode.
    CheckNearBorder();
}

void HomeBuildModule::CheckNearBorder() {
    const GameEntity* master = Entities().GetMaster();
    if (!master || IsEditMode()) return;  // all walls show then
    if (m_Borders.FollowPlayer(master->GetDisplayPosition()))
        dispatchEvent(HomeBuildEventDefine::On_Near_Border_Change);
}

void HomeBuildModule::OnMasterMove(const Value&) {
    for (const auto& [buildingId, range] : m_Ranges) {
        const HomeBuildingEntity* nearest = m_Buildings.GetNearestBuilding(buildingId);
        if (!nearest) continue;
        const Vector3 way = nearest->GetDisplayPosition() - Entities().GetMaster()->GetDisplayPosition();
        // Squares are compared, which saves the root: with range 3, a squared distance of 9 is
        // already too far.
        if (way.SquaredLength() >= range * range) continue;
        GlobalEventListener::DispatchEvent(GlobalEventDefine::On_Enter_Building, buildingId);
        // One step reports one building at most, even where ranges overlap.
        break;
    }
    CheckNearBorder();
}

std::optional<Vector3> HomeBuildModule::FindBuildingCenter(EntityId id) const {
    const HomeBuildingEntity* building = m_Buildings.GetBuildingEntity(id);
    if (!building) return std::nullopt;
    return building->Get<BuildingDisplayComponent>()->GetCenterWorldPosition();
}

std::optional<Vector3> HomeBuildModule::FindBuildingFront(int buildingId) const {
    const HomeBuildingEntity* building = m_Buildings.GetNearestBuilding(buildingId);
    if (!building) return std::nullopt;
    // Only x of the centre is added: a building at (10, 0, 5) with its centre at (2, 0, 1.5)
    // answers (12, 0, 5), the middle of its side at z 5.
    return building->GetDisplayPosition() +
           Vector3(building->Get<BuildingDisplayComponent>()->GetCenterPosition().x, 0, 0);
}

}  // namespace halcyon
