#include "game/play/entity/states/BasicStates.h"

#include "config/catalogue/BattleTables.h"
#include "config/table/ConfigUtil.h"
#include "config/table/ScriptRows.h"
#include "engine/object/ClassBuilder.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/entity/EntityAPI.h"
#include "game/play/entity/MoveComponent.h"

namespace halcyon {

void IdleState::OnStateEnter() {
    const BuffComponent* buffs = GetOwner().GetBuffComponent();
    if (const SkillElementCVO* row = buffs ? buffs->getBuffContinueAnimation() : nullptr)
        ChangeState(EntityStateName::BuffAnimationState, ToScriptItem(row));
    else
        tryPlayCurrentAnimation();
}

void IdleState::tryPlayCurrentAnimation() {
    // AWAIT(display): DisplayComponent* display = GetOwner().GetDisplayComponent();
    // AWAIT(display): if (!display) return;
    // AWAIT(display): GetOwner().GetMoveComponent()->IsMoving() ? display->OnStartMove() :
    // display->OnEndMove();
}

void DeadState::OnStateEnter() {
    GameEntity& owner = GetOwner();
    if (EntityAPI::IsMaster(&owner)) EntityAPI::MasterStopMove(false);
    // AWAIT(display): if (DisplayComponent* display = owner.GetDisplayComponent()) display->Die();
    // AWAIT(objects): if (HeadUIComponent* icons = owner.GetHeadUIComponent(); icons &&
    // EntityAPI::ShowDeathIconUI()) icons->AddHeadTopIcon(Death, "UI/Prefab/worldUI/UI_DeathIcon.prefab");
}

void DeadState::OnStateExit() {
    // AWAIT(objects): if (HeadUIComponent* icons = GetOwner().GetHeadUIComponent())
    // icons->RemoveHeadTopIcon(Death);
}

void BuffAnimationState::OnPrepare() {
    m_SkillElementCVO = &Need(GetParam().As<SkillElementCVO>(), "the element's row for BuffAnimationState");
}

void BuffAnimationState::OnStateEnter() {
    const SkillElementCVO& row = *m_SkillElementCVO;
    if (BuffComponent* buffs = GetOwner().GetBuffComponent()) buffs->PlayingAnimationElement = row.Key;
    // AWAIT(display): DisplayComponent* display = GetOwner().GetDisplayComponent();
    // AWAIT(display): if (!display) return;
    // AWAIT(display): if (!TableUtil::isEmptyString(row.elementContinueAction))
    // display->PlayUpperAnimation(row.elementContinueAction, true, 1, nullptr); AWAIT(display): if
    // (!TableUtil::isEmptyString(row.elementLowerAction)) display->PlayAnimationWeak(row.elementLowerAction,
    // true, 0, 0, 1, nullptr); AWAIT(display): if (display->IsMounting() &&
    // !TableUtil::isEmptyString(row.elementMountAction)) display->PlayMountAnimation(row.elementMountAction,
    // true, 1);
}

void BuffAnimationState::OnStateExit() {
    const SkillElementCVO* row = std::exchange(m_SkillElementCVO, nullptr);
    if (BuffComponent* buffs = GetOwner().GetBuffComponent()) buffs->PlayingAnimationElement = 0;
    if (!row || TableUtil::isEmptyString(row->elementContinueAction)) return;
    // AWAIT(display): if (DisplayComponent* display = GetOwner().GetDisplayComponent())
    // display->ClearSpecialAnimation();
}

HALCYON_DESCRIBE(EntityState) {}

HALCYON_DESCRIBE(EmptyState) {
    type.Constructor<>();
}

HALCYON_DESCRIBE(IdleState) {
    type.Constructor<GameEntity&>()
        .Method("tryPlayCurrentAnimation", &IdleState::tryPlayCurrentAnimation)
        .Method("stopBattleState", &IdleState::stopBattleState);
}

HALCYON_DESCRIBE(DeadState) {
    type.Constructor<GameEntity&>();
}

HALCYON_DESCRIBE(BuffAnimationState) {
    type.Constructor<GameEntity&>();
}

}  // namespace halcyon
