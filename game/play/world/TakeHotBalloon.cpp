/*
 * Takes the own player through a balloon ride as a chain of steps: walk to the Enter bone, open
 * the door, walk to the Active bone, close the door, take off. Each step names the next one as a
 * member pointer, and GoOn enters it only while IsGoingOn holds, else it ends the ride. Rise is
 * called beside the chain from the start, but does nothing until TakeOff has set m_Rider. EndRide
 * is the common way out of every stage, so it has to cope with a ride that is half set up or not
 * there.
 */
#include "game/play/world/TakeHotBalloon.h"

#include <algorithm>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "framework/events/GlobalEventListener.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/presentation/PetDisplayComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/Errand.h"
#include "game/stage/avatar/MotionAnim.h"

namespace halcyon {

namespace {

constexpr float kRiseSeconds = 3, kRiseHeight = 10;
constexpr float kCompleteAt = 0.5f, kStopAt = 0.7f;  // of the rise

// Pets without a display are passed over, so callers need no test for null.
std::vector<PetDisplayComponent*> GetOwnPets() {
    std::vector<PetDisplayComponent*> pets;
    for (const Ptr<GameEntity>& pet : Entities().GetMyPetList())
        if (auto* display = pet->Get<PetDisplayComponent>()) pets.push_back(display);
    return pets;
}

// The instance is made on first use and held through a Ptr that is never deleted, so no destructor
// runs for it at exit.
Ptr<TakeHotBalloon> GetShared() {
    static const Ptr<TakeHotBalloon>& shared = *new Ptr(Make<TakeHotBalloon>());
    return shared;
}

}  // namespace

void TakeHotBalloon::TakeOnBalloon(GameEntity& balloon, Callback<void()> onComplete) {
    GetShared()->TakeOn(balloon, std::move(onComplete));
}

void TakeHotBalloon::TakeOn(GameEntity& balloon, Callback<void()> onComplete) {
    // Later steps use this display without testing it, so it is checked before the present ride is
    // touched.
    Need(balloon.Get<DisplayComponent>(), "the display of a balloon");
    // The ride before must end first: its own errand would otherwise still be under way below, and
    // the new ride would join it as if it were an awaited one.
    EndRide();
    const GameEntity* rider = Entities().GetMaster();
    if (!rider) return;
    Errand& errand = Errand::Present();
    const bool isAwaited = errand.IsUnderWay() && !rider->Get<MoveComponent>()->IsOnPath();
    // An errand that is under way while he stands still is joined, and 0 is kept as the own number
    // so that EndRide leaves it to whoever began it. In any other case a new errand is begun, and
    // both numbers are the same.
    m_OwnErrand = isAwaited ? 0 : errand.Begin({});
    m_Errand = isAwaited ? errand.GetNumber() : m_OwnErrand;
    m_Balloon = &balloon;
    m_OnComplete = std::move(onComplete);
    m_Progress = 0;
    m_IsComplete = false;
    Listen(GlobalEventDefine::On_Leave_Scene, {this, &TakeHotBalloon::OnEnd});
    // Going through GoOn makes this the check of the whole ride on each call, even while he walks
    // or the door moves.
    CallRepeating(0, 0, {this, [this] { GoOn(&TakeHotBalloon::Rise); }});
    WalkTo(BoneEnum::Enter, &TakeHotBalloon::OpenDoor);
}

void TakeHotBalloon::Complete() {
    m_IsComplete = true;
    m_OnComplete();
}

void TakeHotBalloon::EndRide() {
    StopCalls();
    m_Door.Cancel();
    m_OnComplete = nullptr;
    // The members are emptied before anything is called on the objects, so a call that comes back
    // into EndRide finds nothing left to undo.
    if (GameEntity* balloon = std::exchange(m_Balloon, nullptr).Get(); balloon && !balloon->IsRelease())
        PlayLoop(*balloon, MotionAnim::getIdle());
    if (GameEntity* rider = std::exchange(m_Rider, nullptr).Get(); rider && !rider->IsRelease()) {
        rider->Get<MoveComponent>()->FlyToHeight(0);
        for (PetDisplayComponent* pet : GetOwnPets())
            pet->SetVisibleByFunction(true);
    }
    if (Errand::Present().IsUnderWay(m_OwnErrand)) Errand::Present().End(WalkEnd::Stopped);
}

bool TakeHotBalloon::IsGoingOn() const {
    // m_Rider is empty until the take-off, so the walks to the balloon do not count. After it, a
    // path means that something else is moving him.
    const bool isTakenOn = m_Rider && m_Rider.Get()->Get<MoveComponent>()->IsOnPath();
    return m_Balloon && !m_Balloon.Get()->IsRelease() && Errand::Present().IsUnderWay(m_Errand) && !isTakenOn;
}

void TakeHotBalloon::WalkTo(BoneEnum place, Step next) {
    const Vector3 position = m_Balloon.Get()->Get<DisplayComponent>()->GetBonePosition(place, false);
    const GameEntity* rider = Entities().GetMaster();
    if (!rider) return EndRide();
    rider->Get<MoveComponent>()->WalkPath(position, -1,
                                          {this, [this, next](WalkEnd how) { OnWalked(how, next); }});
}

void TakeHotBalloon::OnWalked(WalkEnd how, Step next) {
    if (how == WalkEnd::Arrived) return GoOn(next);
    // The number is kept because ending the ride may let another one begin. An own errand is
    // already over after EndRide, so what can still be under way is an awaited one, which is told
    // that there is no way.
    const int errand = m_Errand;
    EndRide();
    if (how == WalkEnd::NoWay && Errand::Present().IsUnderWay(errand)) Errand::Present().End(how);
}

void TakeHotBalloon::Play(const char* animation, Step next) {
    m_Door.Play(*m_Balloon.Get(), animation, {this, [this, next] { GoOn(next); }});
}

void TakeHotBalloon::Board() {
    PlayLoop(*m_Balloon.Get(), "idleOpen");
    WalkTo(BoneEnum::Active, &TakeHotBalloon::CloseDoor);
}

void TakeHotBalloon::TakeOff() {
    // From here on Rise has a rider and begins to move him.
    m_Rider = Entities().GetMaster();
    if (!m_Rider) return EndRide();
    m_Balloon.Get()->Get<DisplayComponent>()->PlayAnimationForce({"takeoff"});
    Listen(GlobalEventDefine::On_ErrorCode, {this, &TakeHotBalloon::OnEnd});  // taken for a refusal
    for (PetDisplayComponent* pet : GetOwnPets())
        pet->RecallPet();
}

void TakeHotBalloon::Rise() {
    // At 0.7 the climb stops, yet GoOn still checks the ride before each call.
    if (!m_Rider || m_Progress >= kStopAt) return;
    // A step of 0.03 seconds adds 0.01, so the scripts are called after about 1.5 seconds and the
    // climb stops after about 2.1.
    m_Progress = std::min(m_Progress + float(Clock::Step()) / kRiseSeconds, 1.0f);
    if (m_Progress >= kCompleteAt && !m_IsComplete) Complete();
    if (!m_Rider) return;                // that has ended the ride, and may have begun another one
    if (!IsGoingOn()) return EndRide();  // or it has taken him elsewhere
    MoveComponent& move = *m_Rider.Get()->Get<MoveComponent>();
    move.TransferToPosition(move.GetDisplayPosition() + Vector3(0, kRiseHeight * m_Progress, 0));
}

HALCYON_DESCRIBE(TakeHotBalloon) {
    type.Constructor<>()
        .Property("m_TakeHotBalloon", &GetShared)
        .Method("TakeOnBalloon", &TakeHotBalloon::TakeOnBalloon)
        .Method("TakeOn", &TakeHotBalloon::TakeOn)
        .Method("Complete", &TakeHotBalloon::Complete);
}

}  // namespace halcyon
