#include "game/home/HomeBuildings.h"

#include "config/ConfigFacade.h"
#include "config/catalogue/HomeTables.h"
#include "config/table/ConfigUtil.h"
#include "engine/core/Format.h"
#include "framework/log/XLogger.h"
#include "game/home/BuildingDisplayComponent.h"
#include "game/home/BuildingEditComponent.h"
#include "game/home/BuildingPetComponent.h"
#include "game/home/BuildingStateComponent.h"
#include "game/home/HomeBuildingEntity.h"
#include "game/home/HomeBuildingUIComponent.h"
#include "game/home/MakePrepared.h"
#include "game/play/entity/EntityAPI.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/fx/XEffect.h"

namespace halcyon {
namespace {

const BuildingCVO* RowOf(const HomeBuildingEntity& building) {
    return GetTable<BuildingCTable>().getByID(building.GetBuildingId());
}

CellRect ToCells(Vector2 start, Vector2 end) {
    return {int(start.x), int(start.y), int(end.x), int(end.y)};
}

/// A ruin (state 1) blocks but has no ways through it; a site (2 and more) does neither.
Footprint FootprintOf(const HomeBuildingEntity& building) {
    const BuildingEditComponent& place = *building.Get<BuildingEditComponent>();
    const int state = building.GetBuildingState();
    return {place.GetPositionIndex(), place.GetGridWidth(), place.GetGridHeight(),
            state <= 1 ? ToCells(place.GetUnwalkableStart(), place.GetUnwalkableEnd()) : CellRect(),
            state == 0 ? ToCells(place.GetForceWalkableStart(), place.GetForceWalkableEnd()) : CellRect()};
}

void ShowDisappearing(HomeBuildingEntity& building) {
    const BuildingCVO* row = RowOf(building);
    if (!row || building.GetBuildingType() != EBuildingType::Collection) return;
    BuildingDisplayComponent& display = *building.Get<BuildingDisplayComponent>();
    if (!TableUtil::isEmptyString(row->buildingDisappearEffect))
        if (const Ptr<XEffect> effect =
                EffectResFacade::CreateAutoDestroyEffect(row->buildingDisappearEffect))
            effect->SetPosition(display.GetCenterWorldPosition());
    if (!TableUtil::isEmptyString(row->buildingDisappearAction)) display.Die();
}

}  // namespace

HomeBuildings::HomeBuildings(HomeCells& cells, const HomeModes& modes) : m_Cells(cells), m_Modes(modes) {}
HomeBuildings::~HomeBuildings() = default;

void HomeBuildings::Clear() {
    for (const Ptr<Building>& building : GetAll())
        Remove(*building);
    m_Records.Clear();
    m_CreateGridIndex = -1;
}

// ---- Records ----------------------------------------------------------------------------------------------

void HomeBuildings::AddBuildingInfo(EntityId id, int buildingLevelId, int x, int y, int variantId, int skinId,
                                    int state, int sequence, bool locked, EntityId petId, int petStaticId) {
    if (variantId == 0) variantId = GetDefaultVariantId(buildingLevelId);
    if (variantId == 0) return;
    const Ptr<HomeBuildingInfo> record = Make<HomeBuildingInfo>();
    if (!m_Records.Add(id, record)) throw Error(Format("The building {0} has a record already", id));
    record->Id = id;
    record->BuildingLevelId = buildingLevelId;
    record->State = state;
    record->Sequence = sequence;
    record->Locked = locked;
    record->PetId = petId;
    record->PetStaticId = petStaticId;
    UpdateBuildingPlanData(id, x, y, variantId, skinId);
}

void HomeBuildings::UpdateBuildingPlanData(EntityId id, int x, int y, int variantId, int skinId) {
    HomeBuildingInfo* record = GetBuildingInfo(id);
    if (record && variantId == 0) variantId = GetDefaultVariantId(record->BuildingLevelId);
    if (!record || variantId == 0) return;
    record->IndexX = x;
    record->IndexY = y;
    record->VariantId = variantId;
    record->SkinId = skinId;
}

void HomeBuildings::AddProduceInfo(EntityId id, int produceStaticId, std::int64_t finishTime, int count,
                                   int reduceTime) {
    if (HomeBuildingInfo* record = GetBuildingInfo(id))
        record->AddProduce(produceStaticId, finishTime, count, reduceTime);
}

HomeBuildingInfo* HomeBuildings::GetBuildingInfo(EntityId id) const {
    const auto* record = m_Records.Find(id);
    return record ? record->Get() : nullptr;
}

std::vector<EntityId> HomeBuildings::GetRecordIds() const {
    std::vector<EntityId> ids;
    for (const auto& [id, record] : m_Records)
        ids.push_back(id);
    return ids;
}

int HomeBuildings::GetDefaultVariantId(int buildingLevelId) const {
    const BuildingLevelCVO* level = GetTable<BuildingLevelCTable>().getByID(buildingLevelId);
    if (!level) {
        XLogger::LogError(Format("No building level {0}", buildingLevelId));
        return 0;
    }
    const auto* variant = GetTable<BuildingVariantCTable>().getDefaultVariant(level->buildingGroupId);
    return variant ? variant->key : 0;
}

int HomeBuildings::GetBuildingUpgradeId(int buildingLevelId) const {
    BuildingLevelCTable& levels = GetTable<BuildingLevelCTable>();
    if (const BuildingLevelCVO* level = levels.getByID(buildingLevelId))
        for (const BuildingLevelCVO* other : levels.getListByIndex(level->buildingGroupId))
            if (other->buildingLevel == level->buildingLevel + 1) return other->key;
    return 0;
}

// ---- From records to entities -----------------------------------------------------------------------------

void HomeBuildings::Load(EntityId id) {
    const Ptr<HomeBuildingInfo> record = GetBuildingInfo(id);
    const HomeGrid* origin = record ? m_Cells.GetGridByIndex(IndexOf(*record)) : nullptr;
    if (!origin || !origin->UnLocked || m_Entities.Contains(id)) return;

    Ptr<Building> unfinished;
    XLogger::Guard([&] {
        unfinished = Create(id, record->BuildingLevelId, record->VariantId, record->SkinId, record->State);
        Raise(*unfinished, *record);
        unfinished = nullptr;
    });
    if (unfinished) Remove(*unfinished);
}

void HomeBuildings::Raise(Building& building, HomeBuildingInfo& record) {
    const int index = IndexOf(record);
    Adopt(building);
    SetBuildingPosition(building, index);
    if (index == m_CreateGridIndex) {
        m_CreateGridIndex = -1;
        if (!m_Modes.foundation && Need(RowOf(building), "the building's row").isPlayBuildAnimation)
            building.Get<BuildingStateComponent>()->ShowBuildingAnimation();
    }
    building.Get<BuildingStateComponent>()->UpdateBuildingInfo(record);
    building.Get<BuildingEditComponent>()->SetOriginalPositionIndex(index);
    building.Get<BuildingPetComponent>()->SetPet(record.PetId, record.PetStaticId, 0);

    if (m_Modes.edit) building.Get<HomeBuildingUIComponent>()->SetVisibleByEdit(false);
    if (m_Modes.foundation) building.Get<BuildingDisplayComponent>()->HideBuilding();
    if (m_Modes.foundation || m_Modes.building)
        building.Get<BuildingDisplayComponent>()->SetFoundationVisible(true);
}

void HomeBuildings::UpdateBuilding() {
    // All cells are free before any is taken: two buildings may have changed places.
    for (const Ptr<Building>& building : GetAll()) {
        VacateGrid(*building);
        const bool isTemporary = building->Get<BuildingEditComponent>()->IsTmpBuilding;
        if (!isTemporary && m_Records.Contains(building->GetId())) continue;
        if (!isTemporary) XLogger::Guard([&] { ShowDisappearing(*building); });
        Remove(*building);
    }
    for (const EntityId id : GetRecordIds()) {
        UpdateBuildingEntity(id);
        const HomeBuildingInfo* record = GetBuildingInfo(id);
        if (const Ptr<Building> building = GetBuildingEntity(id); building && record)
            SetBuildingPosition(*building, IndexOf(*record));
        else
            Load(id);
    }
}

void HomeBuildings::UpdateBuildingEntity(EntityId id) {
    const Ptr<Building> building = GetBuildingEntity(id);
    if (const Ptr<HomeBuildingInfo> record = GetBuildingInfo(id); building && record)
        XLogger::Guard([&] { building->Get<BuildingStateComponent>()->UpdateBuildingInfo(*record); });
}

void HomeBuildings::UpdateBuildingState() {
    for (const EntityId id : GetRecordIds())
        UpdateBuildingEntity(id);
}

// ---- Entities ---------------------------------------------------------------------------------------------

HomeBuildingEntity* HomeBuildings::GetBuildingEntity(EntityId id) const {
    const auto* building = m_Entities.Find(id);
    return building ? building->Get() : nullptr;
}

HomeBuildingEntity* HomeBuildings::GetNearestBuilding(int buildingId) const {
    const GameEntity* master = EntityAPI::GetMaster();
    if (!master) return nullptr;
    Building* nearest = nullptr;
    float least = 0;
    for (const auto& [id, building] : m_Entities) {
        if (building->GetBuildingId() != buildingId) continue;
        const float distance =
            (building->GetDisplayPosition() - master->GetDisplayPosition()).SquaredLength();
        if (nearest && distance >= least) continue;
        nearest = building.Get();
        least = distance;
    }
    return nearest;
}

std::vector<Ptr<HomeBuildingEntity>> HomeBuildings::GetAll() const {
    std::vector<Ptr<Building>> all;
    all.reserve(m_Entities.Size());
    for (const auto& [id, building] : m_Entities)
        all.push_back(building);
    return all;
}

Ptr<HomeBuildingEntity> HomeBuildings::Create(EntityId id, int buildingLevelId, int variantId, int skinId,
                                              int state) {
    return MakePrepared<Building>(
        id, [&](Building& made) { made.SetBuildingLevelId(buildingLevelId, variantId, skinId, state); });
}

void HomeBuildings::Adopt(Building& building) {
    m_Entities.Add(building.GetId(), &building);
}

void HomeBuildings::Remove(Building& building) {
    const Ptr<Building> leaving = &building;
    if (GetBuildingEntity(building.GetId()) == &building) {
        VacateGrid(building);
        m_Entities.Erase(building.GetId());
    }
    building.Release();
}

void HomeBuildings::OccupyGrid(Building& building) {
    if (!building.IsRelease()) m_Cells.Occupy(building.GetId(), FootprintOf(building));
}

void HomeBuildings::VacateGrid(Building& building) {
    m_Cells.Vacate(building.GetId());
}

void HomeBuildings::SetBuildingPosition(Building& building, int index) {
    building.Get<BuildingEditComponent>()->SetPosition(index);
    OccupyGrid(building);
}

}  // namespace halcyon
