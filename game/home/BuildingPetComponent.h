#pragma once

#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/Observers.h"

namespace halcyon {

class HomePetEntity;

/// The pets at the stations of a building. In the home too they come from YardModule, and go back to it.
/// Those of a released building stay where they are.
class BuildingPetComponent final : public AbstractEntityComponent,
                                   public ILoadObserver,
                                   public IMoveObserver {
    HALCYON_PART(BuildingPetComponent, AbstractEntityComponent)
public:
    using Super::Super;

    void SetPet(EntityId id, int staticId, int stationIndex);  ///< the id 0 empties the station
    void RemovePet(int stationIndex);
    void ChangeToWorking(int stationIndex) { ChangeWorkState(stationIndex, true); }
    void ChangeToStandBy(int stationIndex) { ChangeWorkState(stationIndex, false); }

private:
    void OnActorLoadComplete() override { PlaceAll(); }
    void OnSyncDisplayPos() override { PlaceAll(); }

    HomePetEntity* FindPet(int stationIndex) const;
    void ChangeWorkState(int stationIndex, bool isWorking);
    void Place(HomePetEntity& pet, int stationIndex) const;
    void PlaceAll();
};

}  // namespace halcyon
