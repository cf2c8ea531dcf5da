#pragma once

#include <optional>

#include "engine/core/OrderedMap.h"
#include "game/home/HomeBuildingInfo.h"
#include "game/home/HomeCells.h"

namespace halcyon {

class HomeBuildingEntity;

/// How the player wants a building that he has touched.
struct WantedBuilding {
    bool operator==(const WantedBuilding&) const = default;

    int buildingLevelId = 0;
    int index = -1;  ///< its origin cell; -1 is storage
    int variantId = 0, skinId = 0;
    int lastIndex = 0;        ///< where it was last picked up
    bool isCreate = false;    ///< the server does not know it, and its id is ours
    int requestedIndex = -1;  ///< where the last save has asked the server to build it
    bool isSaved = false;     ///< the server has agreed: its next records will say so
};
/// By id. Whatever it does not name stands as recorded.
using HomeLayout = OrderedMap<EntityId, WantedBuilding>;

/// The server's records of the home's buildings, and the entities that stand for them. These are not in the
/// registry: they are owned and released here.
class HomeBuildings {
public:
    using Building = HomeBuildingEntity;

    explicit HomeBuildings(HomeCells& cells);
    ~HomeBuildings();
    void Clear();

    // Records. One in storage has the column -1. The variant 0 is the level's default; without one nothing
    // happens.
    void AddBuildingInfo(EntityId id, int buildingLevelId, int x, int y, int variantId, int skinId, int state,
                         int sequence, bool locked, EntityId petId, int petStaticId);
    void UpdateBuildingPlanData(EntityId id, int x, int y, int variantId, int skinId);
    void AddProduceInfo(EntityId id, int produceStaticId, std::int64_t finishTime, int count, int reduceTime);
    HomeBuildingInfo* GetBuildingInfo(EntityId id) const;
    std::vector<Ptr<HomeBuildingInfo>> GetBuildingInfos() const;
    void RemoveBuildingInfo(EntityId id) { m_Records.Erase(id); }
    void RemoveAllInfos() { m_Records.Clear(); }
    int GetDefaultVariantId(int buildingLevelId) const;
    int GetBuildingUpgradeId(int buildingLevelId) const;  ///< the next level, or 0

    // From records to entities. A building that fails is logged, and the others go on.
    /// Makes, moves, dresses and removes entities until they stand as the layout has it. None is made in a
    /// locked range, and the one in hand is left alone. Answers the first building of the layout that finds
    /// no room, or 0; those after it have not been looked at.
    EntityId Show(HomeLayout layout, const Building* inHand);
    void UpdateBuildingEntity(EntityId id);
    void UpdateBuildingState();
    int IndexOf(const HomeBuildingInfo& record) const {
        return m_Cells.GetIndex(record.IndexX, record.IndexY);
    }

    // Entities
    Building* GetBuildingEntity(EntityId id) const;
    Building* GetNearestBuilding(int buildingId) const;  ///< to the own player
    std::vector<Ptr<Building>> GetAll() const;           ///< a copy, for walks that may reach scripts
    Ptr<Building> Build(EntityId id, const WantedBuilding& place) const;  ///< of its record, if it has one
    void Adopt(Building& building);
    void Remove(Building& building);  ///< frees its cells and releases it

    void OccupyGrid(Building& building);
    void VacateGrid(Building& building);
    void SetBuildingPosition(Building& building, int index);

private:
    std::optional<WantedBuilding> FindPlace(EntityId id, const HomeLayout& layout) const;
    Ptr<Building> Stand(EntityId id, const WantedBuilding& place);

    HomeCells& m_Cells;
    OrderedMap<EntityId, Ptr<HomeBuildingInfo>> m_Records;
    OrderedMap<EntityId, Ptr<Building>> m_Entities;
};

}  // namespace halcyon
