#pragma once

#include <vector>

#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/Observers.h"
#include "game/play/parts/Seat.h"

namespace halcyon {

/// The seats of a scene object: a cart's, a swing's. Without a row it has none.
class VehicleComponent final : public AbstractEntityComponent, public ILoadObserver {
    HALCYON_PART(VehicleComponent, AbstractEntityComponent)
public:
    using Super::Super;

    void SetData(int vehicleId);
    int GetVehicleId() const { return m_VehicleId; }
    Seat* GetSeat(int index) const;  ///< nothing for one that it does not have

private:
    void OnActorLoadComplete() override;
    void OnRelease() override;
    void ForEachRider(void (RideComponent::*action)()) const;

    std::vector<Ptr<Seat>> m_SeatList;
    int m_VehicleId = 0;
};

}  // namespace halcyon
