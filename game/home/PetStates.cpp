/*
 * Chooses what a pet of the home does and plays the looped animation for it. The idle state polls
 * the move component at each update and decides by the clock and a random draw between standing,
 * showing off and strolling to a place from DrawOpenPlace. The standby and working states just
 * start their loop on entry.
 */
#include "game/home/PetStates.h"

#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/object/ClassBuilder.h"
#include "game/home/HomePetEntity.h"
#include "game/home/PetPool.h"
#include "game/play/parts/AutoPathComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/parts/PlayOnce.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/stage/avatar/MotionAnim.h"

namespace halcyon {

namespace {

constexpr double kChoiceSeconds = 3, kShowSeconds = 3, kRestSeconds = 15;
constexpr float kStrollAbove = 0.5f, kShowAbove = 0.75f;  // of a draw from 0 to 1
constexpr int kOpenGround = 1;                            // the tags that it may cross

}  // namespace

void PetIdleState::OnPrepare() {
    Need(GetOwner().As<HomePetEntity>(), "a pet of the home");
}

void PetIdleState::StandAbout() {
    m_IsShow = false;
    PlayLoop(GetOwner(), GetOwner().Get<DisplayComponent>()->GetIdleName());
}

void PetIdleState::OnUpdate() {
    const double now = Clock::Time();
    const bool isWalking = GetOwner().Get<MoveComponent>()->IsOnPath();  // perhaps where a script has sent it
    // True only on the update where a walk has ended. Stroll sets the flag itself, so a walk that
    // never got onto a path also counts as ended and starts a new rest.
    if (std::exchange(m_IsWalking, isWalking) && !isWalking) {
        m_RestTime = now;
        StandAbout();
    }
    if (isWalking) return;
    if (m_IsShow) {
        if (now - m_LastChoiceTime > kShowSeconds) StandAbout();
        return;
    }
    if (now - m_LastChoiceTime < kChoiceSeconds) return;

    m_LastChoiceTime = now;
    const float draw = Random::Shared().Float(0, 1);
    // After an arrival at 100 seconds, choices up to 115 give a show for a quarter of the draws;
    // later ones give a stroll for half of them. Both times start long ago, so a new pet may
    // stroll at its first choice.
    if (now - m_RestTime > kRestSeconds) {
        if (draw > kStrollAbove) Stroll();
    } else if (draw > kShowAbove) {
        m_IsShow = true;
        PlayLoop(GetOwner(), MotionAnim::Show);
    }
}

void PetIdleState::Stroll() {
    m_IsWalking = true;
    GetOwner().Get<AutoPathComponent>()->WalkTo(DrawOpenPlace(), {}, kOpenGround);
}

void PetIdleState::OnStateExit() {
    // A walk cut short counts as finished now, so the rest runs on while another state is active.
    if (std::exchange(m_IsWalking, false)) m_RestTime = Clock::Time();
    GetOwner().Get<MoveComponent>()->StopMove();
}

void PetStandbyState::OnStateEnter() {
    PlayLoop(GetOwner(), MotionAnim::getIdle());
}

void PetWorkingState::OnStateEnter() {
    PlayLoop(GetOwner(), MotionAnim::Working);
}

HALCYON_DESCRIBE(PetIdleState) {
    type.Constructor<GameEntity&>();
}

HALCYON_DESCRIBE(PetStandbyState) {
    type.Constructor<GameEntity&>();
}

HALCYON_DESCRIBE(PetWorkingState) {
    type.Constructor<GameEntity&>();
}

}  // namespace halcyon
