#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "game/play/Forward.h"

namespace halcyon {

class HomePetEntity;

/// Somewhere on the open ground of the scene, away from its edges.
Vector3 DrawOpenPlace();

/// The pets of the home or the yard that the player is in. The entities belong to the registry; an id that it
/// has already is not added again.
class PetPool {
public:
    static constexpr int kStrollingLimit = 50;

    void Add(EntityId id, int staticId);                      ///< beyond the limit it waits
    void AddAt(EntityId id, int staticId, float x, float z);  ///< whatever the limit
    void Remove(EntityId id);                                 ///< not one that was taken
    HomePetEntity* Take(EntityId id, int staticId);           ///< made if need be, and then not placed
    void GiveBack(HomePetEntity* pet);
    std::vector<HomePetEntity*> FindWorkers(const GameEntity& building) const;

    void Tick();  ///< every two minutes one that waits takes the place of one that strolls
    void Clear() { m_Pets.clear(); }  ///< leaves the entities to the scene; the clock runs on

    // The steps of these
    HomePetEntity* Create(EntityId id, int staticId);  ///< taken, and off the map
    void PutAnywhere(HomePetEntity& pet) const;
    void SendToWait(int index);  ///< among those that stroll
    void Swap();

private:
    enum class State { Waiting, Strolling, Taken };  ///< only the first has no entity
    struct Pet {
        EntityId id;
        int staticId;
        State state;
    };

    Pet* Find(EntityId id);
    std::vector<EntityId> GetAll(State state) const;
    int CountEntities() const;
    void SetLoose(HomePetEntity& pet);

    std::vector<Pet> m_Pets;
    double m_LastSwapTime = -1;
};

}  // namespace halcyon
