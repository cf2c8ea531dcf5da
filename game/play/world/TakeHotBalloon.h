#pragma once

#include "framework/events/CallOwner.h"
#include "game/play/parts/PlayOnce.h"
#include "game/play/parts/WalkEnd.h"
#include "game/stage/avatar/BoneEnum.h"

namespace halcyon {

/// The own player boards a balloon and rises with it. Half-way up the scripts are called, to take over.
///
/// The ride is a part of the errand that waits at the balloon, or one of its own, and lasts no longer:
/// whoever stops him, sends him elsewhere or strikes him down ends it without a word. So does the server that
/// takes him elsewhere, or refuses to. He comes down where he is then, and the balloon where it was.
class TakeHotBalloon final : public Counted, CallOwner {
    HALCYON_CLASS(TakeHotBalloon, Counted)
public:
    static void TakeOnBalloon(GameEntity& balloon, Callback<void()> onComplete);  ///< on the shared one

    void TakeOn(GameEntity& balloon, Callback<void()> onComplete);  ///< in place of the ride before
    void Complete();                                                ///< calls the scripts, each time

private:
    using Step = void (TakeHotBalloon::*)();
    void WalkTo(BoneEnum place, Step next);
    void OnWalked(WalkEnd how, Step next);
    void Play(const char* animation, Step next);

    // The steps
    void OpenDoor() { Play("opening", &TakeHotBalloon::Board); }
    void Board();
    void CloseDoor() { Play("closing", &TakeHotBalloon::TakeOff); }
    void TakeOff();
    void Rise();  ///< once a frame

    bool IsGoingOn() const;
    void GoOn(Step next) { IsGoingOn() ? (this->*next)() : EndRide(); }
    void OnEnd(const Value&) { EndRide(); }
    void EndRide();

    Ref<GameEntity> m_Balloon, m_Rider;  // he is one from the take-off on
    Callback<void()> m_OnComplete;
    PlayOnce m_Door;
    int m_Errand = 0, m_OwnErrand = 0;  // of which it is a part; the same when it is the whole, else 0
    float m_Progress = 0;               // of the rise
    bool m_IsComplete = false;
};

}  // namespace halcyon
