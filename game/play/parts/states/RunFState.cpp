/*
 * Switches an entity and its mount between the loops of running and standing, and turns the run
 * backwards when facing and direction disagree. It keeps no state but the owner: whether it moves
 * and what it plays are asked of the other components at each call.
 */
#include "game/play/parts/states/RunFState.h"

#include "engine/object/ClassBuilder.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/parts/states/BasicStates.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/stage/avatar/MotionAnim.h"

namespace halcyon {

void RunFState::playRun() {
    DisplayComponent* display = GetOwner().Get<DisplayComponent>();
    if (!display) return;
    display->PlayAnimationWeak({display->GetRunName(), true});
    display->PlayMountAnimation(MotionAnim::mountRun, true);
}

void RunFState::stopMove() {
    DisplayComponent* display = GetOwner().Get<DisplayComponent>();
    if (!display) return;
    const bool isRunning = display->GetCurrentAnimName() == display->GetRunName();
    if (!isRunning && !FindState<IdleState>(GetOwner())) return;
    display->PlayMountAnimation(MotionAnim::mountIdle, true);
    // An empty name leaves the entity's own animation as it is, though the mount already stands.
    if (const std::string name = display->GetLoopName(); !name.empty())
        display->PlayAnimationForce({name, true});
}

void RunFState::stopBattleState() {
    if (GetOwner().Get<MoveComponent>()->IsMoving()) playRun();
}

void RunFState::SetRunBackwords(float directionX, float) {
    if (!GetOwner().Get<MoveComponent>()->IsMoving()) return;
    // Facing left with an x of 0.5 gives true != false, so it runs backwards. An x of 0 counts as
    // moving right.
    if (DisplayComponent* display = GetOwner().Get<DisplayComponent>())
        display->SetActionBackwards(display->IsFacingLeft() != (directionX < 0));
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
