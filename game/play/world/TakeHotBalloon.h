#pragma once

#include "engine/scene/Routine.h"
#include "framework/events/CallOwner.h"
#include "game/play/entity/PlayOnce.h"
#include "game/stage/avatar/BoneEnum.h"

namespace halcyon {

/// The own player boards a balloon and rises with it. Half-way up the scripts are called, to go on with the
/// journey. A walk that fails ends the ride without a word, and so does leaving the scene. Who is refused the
/// journey, or walks on instead, comes down where he was.
class TakeHotBalloon final : public Counted, CallOwner {
    HALCYON_CLASS(TakeHotBalloon, Counted)
public:
    static void TakeOnBalloon(GameEntity& balloon, Callback<void()> onComplete);  ///< on the shared one

    void TakeOn(GameEntity& balloon, Callback<void()> onComplete);  ///< in place of the ride before
    void Complete();                                                ///< calls the scripts, each time

private:
    using Step = void (TakeHotBalloon::*)();
    Callback<void()> InThisRide(Step step);
    void WalkTo(BoneEnum place, Step arrived);
    void Play(const char* animation, Step ended) {
        m_Door.Play(*m_Balloon.Get(), animation, InThisRide(ended));
    }

    // The steps
    void OpenDoor() { Play("opening", &TakeHotBalloon::Board); }
    void Board();
    void CloseDoor() { Play("closing", &TakeHotBalloon::TakeOff); }
    void TakeOff();
    static Routine Rise(Ptr<TakeHotBalloon> self, int ride);

    void OnEnd(const Value&) { EndRide(); }
    void EndRide();

    Ref<GameEntity> m_Balloon, m_Rider;
    Callback<void()> m_OnComplete;
    PlayOnce m_Door;
    int m_Ride = 0;  // counts, so that what is left of an earlier one does nothing
    bool m_IsComplete = false;
};

}  // namespace halcyon
