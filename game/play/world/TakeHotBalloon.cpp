#include "game/play/world/TakeHotBalloon.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/time/TimeFacade.h"
#include "game/play/entity/AutoPathComponent.h"
#include "game/play/entity/EntityAPI.h"
#include "game/play/entity/EntityModule.h"
#include "game/play/entity/MoveComponent.h"
#include "game/play/kinds/PlayerRoleEntity.h"
#include "game/play/presentation/PetDisplayComponent.h"

namespace halcyon {

namespace {

constexpr float kRiseSeconds = 3, kRiseHeight = 10;
constexpr float kCompleteAt = 0.5f, kStopAt = 0.7f;  // of the rise

}  // namespace

void TakeHotBalloon::TakeOnBalloon(GameEntity& balloon, Callback<void()> onComplete) {
    static const Ptr<TakeHotBalloon>& shared = *new Ptr(Make<TakeHotBalloon>());
    shared->TakeOn(balloon, std::move(onComplete));
}

void TakeHotBalloon::TakeOn(GameEntity& balloon, Callback<void()> onComplete) {
    Need(balloon.Get<DisplayComponent>(), "the display of a balloon");
    EndRide();
    m_Balloon = &balloon;
    m_OnComplete = std::move(onComplete);
    m_IsComplete = false;
    Listen(GlobalEventDefine::On_Leave_Scene, {this, &TakeHotBalloon::OnEnd});
    WalkTo(BoneEnum::Enter, &TakeHotBalloon::OpenDoor);
}

void TakeHotBalloon::Complete() {
    m_IsComplete = true;
    m_OnComplete();
}

void TakeHotBalloon::EndRide() {
    ++m_Ride;
    m_Door.Cancel();
    m_OnComplete = nullptr;
    StopCalls();
    if (GameEntity* rider = std::exchange(m_Rider, nullptr).Get(); rider && !rider->IsRelease())
        rider->Get<MoveComponent>()->FlyToHeight(0);
}

Callback<void()> TakeHotBalloon::InThisRide(Step step) {
    return {this, [this, step, ride = m_Ride] {
                if (ride == m_Ride && m_Balloon && !m_Balloon.Get()->IsRelease()) (this->*step)();
            }};
}

void TakeHotBalloon::WalkTo(BoneEnum place, Step arrived) {
    const Vector3 position = m_Balloon.Get()->Get<DisplayComponent>()->GetBonePosition(place, false);
    const PlayerRoleEntity* rider = EntityAPI::FindOwnPlayer();
    if (!rider) return;
    rider->Get<AutoPathComponent>()->WalkTo(position, [next = InThisRide(arrived)](WalkEnd how) {
        if (how == WalkEnd::Arrived) next();
    });
}

void TakeHotBalloon::Board() {
    m_Balloon.Get()->Get<DisplayComponent>()->PlayAnimationForce({"idleOpen", true});
    WalkTo(BoneEnum::Active, &TakeHotBalloon::CloseDoor);
}

void TakeHotBalloon::TakeOff() {
    m_Balloon.Get()->Get<DisplayComponent>()->PlayAnimationForce({"takeoff"});
    m_Rider = EntityAPI::GetMaster();
    // The server may refuse the journey, or the scripts never ask for one.
    for (const int event : {GlobalEventDefine::On_ErrorCode, GlobalEventDefine::OnMasterMoveStart})
        Listen(event, {this, &TakeHotBalloon::OnEnd});
    TimeFacade::StartTimeCoroutine(Rise(Ptr<TakeHotBalloon>(this), m_Ride));
    for (const Ptr<GameEntity>& pet : EntityModule::EntityList(Entities().GetMyPetList()))
        if (auto* display = pet->Get<PetDisplayComponent>()) display->RecallPet();
}

Routine TakeHotBalloon::Rise(Ptr<TakeHotBalloon> self, int ride) {
    const auto isAboard = [&] {
        return ride == self->m_Ride && self->m_Rider && !self->m_Rider.Get()->IsRelease();
    };
    if (!isAboard()) co_return;
    const Vector3 start = self->m_Rider.Get()->GetDisplayPosition();
    for (float progress = 0; progress < kStopAt;) {
        co_await Wait::NextFrame();
        progress = std::min(progress + float(Clock::Step()) / kRiseSeconds, 1.0f);
        if (isAboard() && progress >= kCompleteAt && !self->m_IsComplete) self->Complete();
        if (!isAboard()) co_return;
        self->m_Rider.Get()->Get<MoveComponent>()->TransferToPosition(start +
                                                                      Vector3(0, kRiseHeight * progress, 0));
    }
}

HALCYON_DESCRIBE(TakeHotBalloon) {
    type.Constructor<>()
        .Method("TakeOnBalloon", &TakeHotBalloon::TakeOnBalloon)
        .Method("TakeOn", &TakeHotBalloon::TakeOn)
        .Method("Complete", &TakeHotBalloon::Complete);
}

}  // namespace halcyon
