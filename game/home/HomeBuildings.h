#pragma once

#include "engine/core/OrderedMap.h"
#include "game/home/HomeBuildingInfo.h"
#include "game/home/HomeCells.h"

namespace halcyon {

class HomeBuildingEntity;

/// What the player is doing to the home.
struct HomeModes {
    bool edit = false;
    bool terrain = false, building = false;    ///< one at a time
    bool foundation = false, storage = false;  ///< only plates are shown; a tap stores
};

/// The server's records of the home's buildings, and the entities that stand for them. These are not in the
/// registry: they are owned and released here.
class HomeBuildings {
public:
    using Building = HomeBuildingEntity;

    HomeBuildings(HomeCells& cells, const HomeModes& modes);
    ~HomeBuildings();
    void Clear();

    // Records. The variant 0 is the level's default; without one nothing happens.
    void AddBuildingInfo(EntityId id, int buildingLevelId, int x, int y, int variantId, int skinId, int state,
                         int sequence, bool locked, EntityId petId, int petStaticId);
    void UpdateBuildingPlanData(EntityId id, int x, int y, int variantId, int skinId);
    void AddProduceInfo(EntityId id, int produceStaticId, std::int64_t finishTime, int count, int reduceTime);
    HomeBuildingInfo* GetBuildingInfo(EntityId id) const;
    void RemoveBuildingInfo(EntityId id) { m_Records.Erase(id); }
    void RemoveAllInfos() { m_Records.Clear(); }
    int GetDefaultVariantId(int buildingLevelId) const;
    int GetBuildingUpgradeId(int buildingLevelId) const;  ///< the next level, or 0

    // From records to entities. A building that fails is logged, and the others go on.
    void Load(EntityId id);  ///< unless it stands already, or lies in a locked range
    void UpdateBuilding();   ///< removes, moves, informs and loads
    void UpdateBuildingEntity(EntityId id);
    void UpdateBuildingState();
    std::vector<EntityId> GetRecordIds() const;
    void ExpectNewBuildingAt(int index) { m_CreateGridIndex = index; }  ///< it will be seen being built

    // Entities
    Building* GetBuildingEntity(EntityId id) const;
    Building* GetNearestBuilding(int buildingId) const;  ///< to the own player
    std::vector<Ptr<Building>> GetAll() const;           ///< a copy, for walks that may reach scripts
    static Ptr<Building> Create(EntityId id, int buildingLevelId, int variantId, int skinId, int state);
    void Adopt(Building& building);
    void Remove(Building& building);  ///< frees its cells and releases it

    void OccupyGrid(Building& building);
    void VacateGrid(Building& building);
    void SetBuildingPosition(Building& building, int index);

private:
    int IndexOf(const HomeBuildingInfo& record) const {
        return m_Cells.GetIndex(record.IndexX, record.IndexY);
    }
    void Raise(Building& building, HomeBuildingInfo& record);

    HomeCells& m_Cells;
    const HomeModes& m_Modes;
    OrderedMap<EntityId, Ptr<HomeBuildingInfo>> m_Records;
    OrderedMap<EntityId, Ptr<Building>> m_Entities;
    int m_CreateGridIndex = -1;
};

}  // namespace halcyon
