#pragma once

#include <vector>

#include "engine/object/Type.h"
#include "game/play/Forward.h"

namespace halcyon {

/// A batch that a building works on.
struct ProduceInfo {
    HALCYON_PLAIN(ProduceInfo)
    int produceStaticId = 0;  ///< a key of "produce" at a manufacture, else of "plant"
    int count = 0;
    std::int64_t finishTime = 0;  ///< of the whole batch, in the server's milliseconds
    int reduceTime = 0;           ///< milliseconds taken off each item
};

/// What the server has said of a building of the home.
class HomeBuildingInfo final : public Counted {
    HALCYON_CLASS(HomeBuildingInfo, Counted)
public:
    void AddProduce(int produceStaticId, std::int64_t finishTime, int count, int reduceTime) {
        ProducList.push_back({produceStaticId, count, finishTime, reduceTime});
    }
    bool CanGrow() const { return ProducList.empty(); }
    void ClearProduce() { ProducList.clear(); }

    EntityId Id = 0;
    int BuildingLevelId = 0, VariantId = 0, SkinId = 0;
    int IndexX = 0, IndexY = 0;  ///< its origin cell
    int State = 0;               ///< 0: finished
    EntityId PetId = 0;          ///< who works there
    int PetStaticId = 0;
    std::vector<ProduceInfo> ProducList;
    bool IsBroken = false;  ///< it could not be built, which was logged; its next news may mend it

    // Kept for the scripts
    std::int64_t FinishTime = 0;
    int Sequence = 0;
    bool Locked = false;
};

}  // namespace halcyon
