/*
 * Keeps the server's records and the entities that stand for them in two maps by id, and brings
 * the entities in line with the records and the player's unsaved layout. Show leads this: it frees
 * the cells, removes what no longer fits, then stands the recorded buildings and after them those
 * of the layout. FindPlace decides where one belongs, Stand makes or adjusts it, and HomeCells
 * holds the ground it covers.
 */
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
#include "game/home/MakePrepared.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/fx/XEffect.h"
#include "game/play/world/EntityModule.h"

namespace halcyon {
namespace {

const BuildingCVO* RowOf(const HomeBuildingEntity& building) {
    return GetTable<BuildingCTable>().getByID(building.GetBuildingId());
}

// Fractions are cut off, so a corner at 1.9 counts as cell 1. The results are offsets within the
// building, as HomeCells::Occupy tests them.
CellRect ToCells(Vector2 start, Vector2 end) {
    return {int(start.x), int(start.y), int(end.x), int(end.y)};
}

/// A ruin (state 1) blocks but has no ways through it; a site (2 and more) does neither.
Footprint FootprintOf(const HomeBuildingEntity& building) {
    // The origin comes from the edit component, so a new position must be set there before the
    // cells are taken.
    const BuildingEditComponent& place = *building.Get<BuildingEditComponent>();
    const int state = building.GetBuildingState();
    return {place.GetPositionIndex(), place.GetGridWidth(), place.GetGridHeight(),
            state <= 1 ? ToCells(place.GetUnwalkableStart(), place.GetUnwalkableEnd()) : CellRect(),
            state == 0 ? ToCells(place.GetForceWalkableStart(), place.GetForceWalkableEnd()) : CellRect()};
}

// Plays the farewell of a Collection building; other types go silently. It needs the display
// component, so Show calls it before Remove.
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

HomeBuildings::HomeBuildings(HomeCells& cells) : m_Cells(cells) {}
HomeBuildings::~HomeBuildings() = default;

// Remove erases from m_Entities, which is why the walk goes over the copy from GetAll.
void HomeBuildings::Clear() {
    for (const Ptr<Building>& building : GetAll())
        Remove(*building);
    m_Records.Clear();
}

// ---- Records ----------------------------------------------------------------------------------------------

void HomeBuildings::AddBuildingInfo(EntityId id, int buildingLevelId, int x, int y, int variantId, int skinId,
                                    int state, int sequence, bool locked, EntityId petId, int petStaticId) {
    if (variantId == 0) variantId = GetDefaultVariantId(buildingLevelId);
    if (variantId == 0) return;
    const Ptr<HomeBuildingInfo> record = Make<HomeBuildingInfo>();
    // A second record for an id is an Error: the old one must be removed before the server's news
    // is added again.
    if (!m_Records.Add(id, record)) throw Error(Format("The building {0} has a record already", id));
    record->Id = id;
    record->BuildingLevelId = buildingLevelId;
    record->State = state;
    record->Sequence = sequence;
    record->Locked = locked;
    record->PetId = petId;
    record->PetStaticId = petStaticId;
    // From here the path is the same as for later news. The variant is no longer 0, so the default
    // is not looked up twice.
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
    // New data earns a failed building another try: FindPlace passes over it while this flag is
    // set.
    record->IsBroken = false;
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

std::vector<Ptr<HomeBuildingInfo>> HomeBuildings::GetBuildingInfos() const {
    std::vector<Ptr<HomeBuildingInfo>> all;
    all.reserve(m_Records.Size());
    for (const auto& [id, record] : m_Records)
        all.push_back(record);
    return all;
}

// Answers 0 both for an unknown level, which is logged, and for a group without a default variant,
// which is not.
int HomeBuildings::GetDefaultVariantId(int buildingLevelId) const {
    const BuildingLevelCVO* level = GetTable<BuildingLevelCTable>().getByID(buildingLevelId);
    if (!level) {
        XLogger::LogError(Format("No building level {0}", buildingLevelId));
        return 0;
    }
    const auto* variant = GetTable<BuildingVariantCTable>().getDefaultVariant(level->buildingGroupId);
    return variant ? variant->key : 0;
}

// Looks within the same group for the level one higher: from level 3 it finds the row of level 4,
// and from the highest it answers 0.
int HomeBuildings::GetBuildingUpgradeId(int buildingLevelId) const {
    BuildingLevelCTable& levels = GetTable<BuildingLevelCTable>();
    if (const BuildingLevelCVO* level = levels.getByID(buildingLevelId))
        for (const BuildingLevelCVO* other : levels.getListByIndex(level->buildingGroupId))
            if (other->buildingLevel == level->buildingLevel + 1) return other->key;
    return 0;
}

// ---- From records to entities -----------------------------------------------------------------------------

EntityId HomeBuildings::Show(HomeLayout layout, const Building* inHand) {
    // All cells are free before any is taken: two buildings may have changed places.
    for (const Ptr<Building>& building : GetAll()) {
        const EntityId id = building->GetId();
        // This goes for the building in hand too, so its old cells do not stand in the way of the
        // others. It is skipped in the later loops and takes no cells here.
        VacateGrid(*building);
        if (building == inHand) continue;
        const bool wasRecorded = !building->Get<BuildingEditComponent>()->IsTmpBuilding;
        // An entity stays only if it has a place and was made with a record exactly when there is
        // one now. A building the player placed and the server has since recorded fails this test,
        // and is rebuilt with its state and pet.
        if (wasRecorded == m_Records.Contains(id) && FindPlace(id, layout)) continue;
        // Only a building that had a record and that the layout does not name gets a farewell; one
        // the player puts into storage leaves without it.
        if (wasRecorded && !layout.Contains(id)) XLogger::Guard([&] { ShowDisappearing(*building); });
        Remove(*building);  // made anew where it is wanted: now it has a record, or none any more
    }
    const auto isInHand = [&](EntityId id) { return inHand && inHand->GetId() == id; };
    // The walk is over a copy of the map, since making a building may reach scripts that change
    // the records. Those named by the layout wait for the next loop.
    for (const auto& [id, record] : OrderedMap(m_Records)) {
        if (layout.Contains(id) || isInHand(id)) continue;
        const auto place = FindPlace(id, layout);
        if (!place) continue;
        // Stand answers null only when a new building could not be made. Marking the record keeps
        // every later Show from trying and logging it again until there is news.
        if (const Ptr<Building> building = Stand(id, *place))
            OccupyGrid(*building);
        else
            record->IsBroken = true;
    }
    // These come after the recorded ones, so CheckPlace meets cells that are already taken. Each
    // takes its own before the next is checked, so two wanted buildings cannot both claim the same
    // ground.
    for (const auto& [id, place] : layout) {
        if (place.index < 0 || isInHand(id)) continue;
        const Ptr<Building> building = Stand(id, place);
        // The building that finds no room keeps its entity if it has one, but holds no cells when
        // its id is returned.
        if (!building || !building->Get<BuildingEditComponent>()->CheckPlace()) return id;
        OccupyGrid(*building);
    }
    return 0;
}

// The layout wins over the record, and a negative index there means no place at all. A wanted
// place is passed on without a look at the grid, as Show runs CheckPlace on it, while a recorded
// one needs an origin cell that exists and is unlocked.
std::optional<WantedBuilding> HomeBuildings::FindPlace(EntityId id, const HomeLayout& layout) const {
    if (const WantedBuilding* wanted = layout.Find(id))
        return wanted->index < 0 ? std::nullopt : std::optional(*wanted);
    const HomeBuildingInfo* record = GetBuildingInfo(id);
    const HomeGrid* origin = record ? m_Cells.GetGridByIndex(IndexOf(*record)) : nullptr;
    if (!origin || !origin->UnLocked || record->IsBroken) return std::nullopt;
    return WantedBuilding{record->BuildingLevelId, IndexOf(*record), record->VariantId, record->SkinId};
}

/// The variant comes before the place, for it decides the footprint.
Ptr<HomeBuildingEntity> HomeBuildings::Stand(EntityId id, const WantedBuilding& place) {
    Ptr<Building> building = GetBuildingEntity(id);
    // When a step fails, a new building is never adopted and null is returned, while one that
    // stood already is returned as far as it got.
    XLogger::Guard([&] {
        if (!building) {
            building = Build(id, place);
            Adopt(*building);
        }
        // With a new variant the skin is set without a display update, because ChangeVariant loads
        // the model afterwards. If only the skin differs, ChangeSkin updates the display itself.
        const bool isTurned = building->GetBuildingVariantId() != place.variantId;  // which loads the model
        if (building->GetBuildingSkinId() != place.skinId) building->ChangeSkin(place.skinId, !isTurned);
        if (isTurned) building->ChangeVariant(place.variantId);
        building->Get<BuildingEditComponent>()->SetPosition(place.index);
    });
    return building;
}

// Prepares an entity but does not put it into m_Entities; the caller must Adopt it, or it stays
// unknown here. The record is held by a Ptr, so it outlives its removal from the map during the
// work.
Ptr<HomeBuildingEntity> HomeBuildings::Build(EntityId id, const WantedBuilding& place) const {
    const Ptr<HomeBuildingInfo> record = GetBuildingInfo(id);
    return MakePrepared<Building>(id, [&](Building& made) {
        // Level and state come from the record if there is one, but variant and skin come from the
        // place, which may carry a choice the server does not know yet.
        made.SetBuildingLevelId(record ? record->BuildingLevelId : place.buildingLevelId, place.variantId,
                                place.skinId, record ? record->State : 0);
        BuildingEditComponent& edit = *made.Get<BuildingEditComponent>();
        edit.IsTmpBuilding = !record;
        edit.IsCreate = place.isCreate;
        edit.SetPosition(place.index);
        edit.SetOriginalPositionIndex(place.index);
        // Without a record there is no state or worker to hand on, so the preparation ends here.
        if (!record) return made.Get<BuildingDisplayComponent>()->ChangeToEmpty();
        made.Get<BuildingStateComponent>()->UpdateBuildingInfo(*record);
        made.Get<BuildingPetComponent>()->SetPet(record->PetId, record->PetStaticId, 0);
    });
}

// Does nothing unless both entity and record exist. Both are held by a Ptr, so that neither is
// destroyed if the update leads to its removal.
void HomeBuildings::UpdateBuildingEntity(EntityId id) {
    const Ptr<Building> building = GetBuildingEntity(id);
    if (const Ptr<HomeBuildingInfo> record = GetBuildingInfo(id); building && record)
        XLogger::Guard([&] { building->Get<BuildingStateComponent>()->UpdateBuildingInfo(*record); });
}

void HomeBuildings::UpdateBuildingState() {
    for (const auto& [id, record] : OrderedMap(m_Records))  // scripts may hear of it
        UpdateBuildingEntity(id);
}

// ---- Entities ---------------------------------------------------------------------------------------------

HomeBuildingEntity* HomeBuildings::GetBuildingEntity(EntityId id) const {
    const auto* building = m_Entities.Find(id);
    return building ? building->Get() : nullptr;
}

// Compares squared distances, which have the same order as the real ones and need no root. Answers
// null without an own player or a building of that kind; at equal distance the one met first
// stays.
HomeBuildingEntity* HomeBuildings::GetNearestBuilding(int buildingId) const {
    const GameEntity* master = Entities().GetMaster();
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

void HomeBuildings::Adopt(Building& building) {
    m_Entities.Add(building.GetId(), &building);
}

void HomeBuildings::Remove(Building& building) {
    // The map may hold the last reference, so this one keeps the building alive after the Erase
    // until it has been released.
    const Ptr<Building> leaving = &building;
    // A building that was never adopted may share its id with one that was; then the other keeps
    // its cells and its entry.
    if (GetBuildingEntity(building.GetId()) == &building) {
        VacateGrid(building);
        m_Entities.Erase(building.GetId());
    }
    // The pet must go before the release, while the component is still in use.
    if (!building.IsRelease()) building.Get<BuildingPetComponent>()->RemovePet(0);  // who has no work now
    building.Release();
}

void HomeBuildings::OccupyGrid(Building& building) {
    if (!building.IsRelease()) m_Cells.Occupy(building.GetId(), FootprintOf(building));
}

void HomeBuildings::VacateGrid(Building& building) {
    m_Cells.Vacate(building.GetId());
}

// The position comes first, as the footprint is read from it. Occupy gives back the old cells
// itself, so no VacateGrid is needed before.
void HomeBuildings::SetBuildingPosition(Building& building, int index) {
    building.Get<BuildingEditComponent>()->SetPosition(index);
    OccupyGrid(building);
}

}  // namespace halcyon
