#pragma once

#include "game/play/parts/PlayOnce.h"
#include "game/play/parts/VehicleComponent.h"

namespace halcyon {

struct StaticVehicleCVO;

/// Puts a character into the seat of a vehicle and takes it out again, with the vehicle's animations. It
/// rides, and cannot walk, from the moment it gets on until it has stood up.
class RideComponent final : public AbstractEntityComponent {
    HALCYON_PART(RideComponent, AbstractEntityComponent)
public:
    using Super::Super;

    /// The server's word; the vehicle 0 is none. `immediately` leaves out the sitting down.
    void UpdateState(EntityId vehicleEntityId, int seatIndex, bool immediately);
    /// A rider changes its seat. It stands at once when that is in another vehicle.
    void GetOn(GameEntity& vehicle, int seatIndex, bool immediately);
    void GetOff();
    void LoseVehicle();  ///< it stands at once
    void ShowInSeat();   ///< also in another model of its vehicle

    bool IsRide() const { return bool(m_Vehicle); }
    GameEntity* GetVechicle() const { return m_Vehicle.Get(); }
    /// It sits down or stands up, which nothing may cut short.
    bool IsChangingPlace() const { return m_Motion.IsPlaying(); }
    std::string GetLoopName() const;  ///< the animation that its vehicle has for riders, if any

private:
    void OnRelease() override;

    bool IsGettingOff() const { return m_IsStandingUp && !m_NextSeat; }
    void Move(const std::string& animation, const Callback<void()>& then);
    void StandOrWalk() const;
    void TakeSeat(Seat& seat, bool immediately);
    void OnSeated();
    void StandUp(Seat* nextSeat);
    void OnStoodUp();
    void FreeSeat();
    void ShowTitle(bool isVisible) const;

    Ptr<GameEntity> m_Vehicle;
    const StaticVehicleCVO* m_VehicleCVO = nullptr;
    Ptr<Seat> m_Seat;
    Ptr<Seat> m_NextSeat;  // while it stands up; none to get off
    bool m_IsStandingUp = false;
    PlayOnce m_Motion;
};

}  // namespace halcyon
