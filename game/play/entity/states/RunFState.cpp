#include "game/play/entity/states/RunFState.h"

#include "engine/object/ClassBuilder.h"
#include "game/play/entity/ActorStateComponent.h"
#include "game/play/entity/MoveComponent.h"

namespace halcyon {

void RunFState::playRun() {
    // AWAIT(display): DisplayComponent* display = GetOwner().GetDisplayComponent();
    // AWAIT(display): if (!display) return;
    // AWAIT(display): display->PlayAnimationWeak(display->GetRunName(), true, 0, 0, 1, nullptr);
    // AWAIT(display): display->PlayMountAnimation(MotionAnim::mountRun, true, 1);
}

void RunFState::stopMove() {
    const ActorStateComponent* host = GetOwner().GetStateComponent();
    if (!host || !host->IsIdle()) return;
    // AWAIT(display): DisplayComponent* display = GetOwner().GetDisplayComponent();
    // AWAIT(display): if (!display) return;
    // AWAIT(display): display->PlayMountAnimation(MotionAnim::mountIdle, true, 1);
    // AWAIT(display): display->PlayAnimationForce(display->GetIdleName(), true, 0, 0, 1, nullptr);
}

void RunFState::stopBattleState() {
    if (GetOwner().GetMoveComponent()->IsMoving()) playRun();
}

void RunFState::SetRunBackwords(float directionX, float) {
    if (!GetOwner().GetMoveComponent()->IsMoving()) return;
    // AWAIT(display): if (DisplayComponent* display = GetOwner().GetDisplayComponent())
    // display->SetActionBackwards((display->GetFacingDir() > FacingDir::Down) != (directionX < 0));
}

HALCYON_DESCRIBE(RunFState) {
    type.Constructor<GameEntity&>()
        .Method("startMove", &RunFState::startMove)
        .Method("playRun", &RunFState::playRun)
        .Method("stopMove", &RunFState::stopMove)
        .Method("stopBattleState", &RunFState::stopBattleState)
        .Method("SetRunBackwords", &RunFState::SetRunBackwords);
}

}  // namespace halcyon
