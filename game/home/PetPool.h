#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "engine/object/Ptr.h"
#include "game/play/Forward.h"

namespace halcyon {

class HomePetEntity;

/// A pet that has no entity at the moment.
struct HomePetInfo {
    EntityId id = 0;
    int staticId = 0;
};

/// The pets of a home or a yard. Each waits without an entity, strolls, or has been taken for work. The
/// entities belong to the registry; an id that it has already is not added again.
class PetPool {
public:
    static constexpr int kStrollingLimit = 50;

    explicit PetPool(Vector2 area = {});  ///< x and z from the origin; pets start in its middle 80 %
    ~PetPool();
    void SetArea(Vector2 area) { m_Area = area; }

    void Add(EntityId id, int staticId);                      ///< beyond the limit it waits
    void AddAt(EntityId id, int staticId, float x, float z);  ///< whatever the limit
    void Remove(EntityId id);                                 ///< not one that works
    HomePetEntity* Take(EntityId id, int staticId);           ///< made if need be, and then not placed
    void GiveBack(HomePetEntity* pet);

    void Tick();   ///< every two minutes one that waits takes the place of one that strolls
    void Clear();  ///< leaves the entities to the scene; the clock runs on

    // The steps of these
    HomePetEntity* Create(EntityId id, int staticId);  ///< registered and counted, but off the map
    void PutAnywhere(HomePetEntity& pet) const;
    void SendToWait(int index);  ///< among those that stroll
    void Swap();

private:
    void SetLoose(HomePetEntity& pet);
    void Dismiss(std::size_t index);

    Vector2 m_Area;
    std::vector<HomePetInfo> m_Waiting;
    std::vector<Ptr<HomePetEntity>> m_Strolling;
    int m_CreatedCount = 0;  // strolling or at work
    double m_LastSwapTime = -1;
};

}  // namespace halcyon
