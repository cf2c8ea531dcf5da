/*
 * Takes a character through sitting down, riding and standing up. GetOn leads to TakeSeat and,
 * after the animation, to OnSeated; GetOff leads to StandUp and then OnStoodUp, which frees the
 * seat and either takes m_NextSeat or lets the vehicle go. m_Vehicle is set during all of this,
 * both motions included, and m_IsStandingUp with m_NextSeat tells a change of seat from getting
 * off.
 */
#include "game/play/parts/RideComponent.h"

#include "config/ConfigFacade.h"
#include "config/catalogue/SceneTables.h"
#include "engine/object/ClassBuilder.h"
#include "framework/events/GlobalEventListener.h"
#include "game/play/battle/FightUtil.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/presentation/ActorDisplayComponent.h"
#include "game/play/presentation/headup/TitleComponent.h"
#include "game/play/world/EntityModule.h"

namespace halcyon {

void RideComponent::UpdateState(EntityId vehicleEntityId, int seatIndex, bool immediately) {
    if (vehicleEntityId == 0) return GetOff();
    // An id without an entity changes nothing, and a present rider stays where it is.
    if (GameEntity* vehicle = Entities().GetEntity(vehicleEntityId)) GetOn(*vehicle, seatIndex, immediately);
}

void RideComponent::GetOn(GameEntity& vehicle, int seatIndex, bool immediately) {
    const auto* seats = vehicle.Get<VehicleComponent>();
    if (!seats) return XLogger::LogError("not vehicle:" + std::to_string(vehicle.GetId()));
    const Ptr<Seat> seat = seats->GetSeat(seatIndex);
    if (!seat) return XLogger::LogError("seat is null:" + std::to_string(seatIndex));

    if (IsGettingOff() || m_Vehicle != &vehicle) LoseVehicle();  // it is to sit again before it has stood up
    if (m_Vehicle == &vehicle) {
        // While it stands up, the seat it is heading for counts. On the way from seat 1 to 2,
        // another order for 2 does nothing, and one for 3 only replaces m_NextSeat.
        if ((m_IsStandingUp ? m_NextSeat : m_Seat) != seat) StandUp(seat.Get());
        return;
    }
    GetEntity().Get<MoveComponent>()->StopMove();
    if (IsRelease() || IsRide() || vehicle.IsRelease()) return;  // those who hear of it may do anything
    // The row is fetched before m_Vehicle is set, so that nobody counts as riding without one.
    m_VehicleCVO = &Need(GetTable<StaticVehicleCTable>().getByID(seats->GetVehicleId()), "the vehicle's row");
    m_Vehicle = &vehicle;
    TakeSeat(*seat, immediately);
}

void RideComponent::GetOff() {
    // A second call while it is getting off raises no second event. During a change of seat the
    // call goes through and clears m_NextSeat, which turns the change into getting off.
    if (!IsRide() || IsGettingOff()) return;
    StandUp(nullptr);
    RaiseForMaster(GetEntity(), GlobalEventDefine::On_Master_Get_Off_Vehicle);
}

void RideComponent::LoseVehicle() {
    GetOff();
    m_Motion.Finish();
}

void RideComponent::TakeSeat(Seat& seat, bool immediately) {
    GameEntity& entity = GetEntity();
    m_Seat = &seat;
    seat.SetPassenger(&entity);
    entity.Get<MoveComponent>()->changeDisplayDirection(m_Vehicle->GetForward());
    // Turning the figure may have led to another seat or to none, and the rest would then show the
    // wrong one.
    if (m_Seat != &seat) return;
    ShowInSeat();
    ShowTitle(false);
    if (immediately) return OnSeated();
    Move(m_VehicleCVO->UpSourceAni, {this, &RideComponent::OnSeated});
}

void RideComponent::ShowInSeat() {
    if (auto* figure = GetEntity().Get<ActorDisplayComponent>()) figure->SitDown(m_Seat.Get());
}

/// The dead are carried in and out.
void RideComponent::Move(const std::string& animation, const Callback<void()>& then) {
    // For the dead the callback runs before Move returns, so a caller must have its fields set
    // beforehand and do nothing afterwards that relies on them.
    IsDead(GetEntity()) ? then() : m_Motion.Play(GetEntity(), animation, then);
}

/// Whatever it does besides: its last animation has come to its end.
void RideComponent::StandOrWalk() const {
    if (DisplayComponent* display = GetEntity().Get<DisplayComponent>()) display->PlayLoop();
}

void RideComponent::OnSeated() {
    StandOrWalk();
    RaiseForMaster(GetEntity(), GlobalEventDefine::On_Master_Get_On_Vehicle);
}

std::string RideComponent::GetLoopName() const {
    // The row stays set after a ride, so m_Vehicle has to decide.
    return IsRide() ? m_VehicleCVO->RideAni : std::string();
}

void RideComponent::StandUp(Seat* nextSeat) {
    if (!m_IsStandingUp) m_Motion.Finish();  // every sitting down is announced, however short
    if (!IsRide()) return;
    m_NextSeat = nextSeat;
    // Only the first call starts the animation. Later ones have just changed m_NextSeat, which
    // OnStoodUp reads at the end.
    if (!std::exchange(m_IsStandingUp, true))
        Move(m_VehicleCVO->DownSourceAni, {this, &RideComponent::OnStoodUp});
}

void RideComponent::OnStoodUp() {
    // Cleared before TakeSeat, or the next standing up would never start its animation.
    m_IsStandingUp = false;
    FreeSeat();
    if (const Ptr<Seat> next = std::exchange(m_NextSeat, nullptr)) return TakeSeat(*next, false);

    m_Vehicle = nullptr;
    if (auto* figure = GetEntity().Get<ActorDisplayComponent>()) figure->StandUp();
    StandOrWalk();
    ShowTitle(true);
}

void RideComponent::FreeSeat() {
    // The server may have given it to somebody else while this one was standing up.
    if (m_Seat && m_Seat->GetPassenger() == FindEntity()) m_Seat->SetPassenger(nullptr);
    m_Seat = nullptr;
}

void RideComponent::OnRelease() {
    // The seat is given back directly, without the animation, the title and the event of GetOff.
    m_Motion.Cancel();
    FreeSeat();
    m_Vehicle = nullptr;
}

void RideComponent::ShowTitle(bool isVisible) const {
    if (TitleComponent* title = GetEntity().Get<TitleComponent>()) title->SetVisibleByRide(isVisible);
}

HALCYON_DESCRIBE(RideComponent) {
    type.Constructor<GameEntity&>()
        .Property("Vechicle", &RideComponent::GetVechicle)
        .Method("UpdateState", &RideComponent::UpdateState, false)
        .Method("GetOn", &RideComponent::GetOn, false)
        .Method("GetOff", &RideComponent::GetOff)
        .Method("IsRide", &RideComponent::IsRide);
}

}  // namespace halcyon
