#include "game/play/parts/VehicleComponent.h"

#include "config/ConfigFacade.h"
#include "config/catalogue/SceneTables.h"
#include "engine/object/ClassBuilder.h"
#include "game/play/parts/RideComponent.h"
#include "game/play/presentation/NpcDisplayComponent.h"
#include "game/play/world/EntityModule.h"

namespace halcyon {

void VehicleComponent::SetData(int vehicleId) {
    m_VehicleId = vehicleId;
    const StaticVehicleCVO* row = GetTable<StaticVehicleCTable>().getByID(vehicleId);
    m_SeatList.clear();
    for (int index = 1; row && index <= row->LoadPlayerNum; ++index)
        m_SeatList.push_back(Make<Seat>(index));
}

Seat* VehicleComponent::GetSeat(int index) const {
    return index >= 1 && index <= int(m_SeatList.size()) ? m_SeatList[std::size_t(index - 1)].Get() : nullptr;
}

void VehicleComponent::OnActorLoadComplete() {
    auto* display = GetEntity().Get<NpcDisplayComponent>();
    if (!display || m_SeatList.empty()) return;
    display->InitSeat(m_SeatList);
    // Who comes into a scene hears of its riders before their vehicle has a model.
    ForEachRider(&RideComponent::ShowInSeat);
}

void VehicleComponent::OnRelease() {
    ForEachRider(&RideComponent::LoseVehicle);
}

/// The riders know where they sit. A seat only knows the last whom the server has put there.
void VehicleComponent::ForEachRider(void (RideComponent::*action)()) const {
    if (m_SeatList.empty()) return;
    Entities().ForEach([&](GameEntity* entity) {
        auto* ride = entity->Get<RideComponent>();
        if (ride && ride->GetVechicle() == FindEntity()) (ride->*action)();
    });
}

HALCYON_DESCRIBE(VehicleComponent) {
    type.Constructor<GameEntity&>()
        .Property("VehicleId", &VehicleComponent::GetVehicleId)
        .Method("SetData", &VehicleComponent::SetData)
        .Method("GetSeat", &VehicleComponent::GetSeat);
}

}  // namespace halcyon
