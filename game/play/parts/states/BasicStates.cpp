/*
 * Holds what an entity does when it idles, lies dead or shows the lasting animation of a buff.
 * Entering the idle state passes straight on to BuffAnimationState when the buffs offer a row, and
 * otherwise lets the display stand or run. The dead and the buff state start their looks on
 * entering and take them back on leaving, and both get by without a display.
 */
#include "game/play/parts/states/BasicStates.h"

#include <utility>

#include "config/catalogue/BattleTables.h"
#include "config/table/ConfigUtil.h"
#include "config/table/ScriptRows.h"
#include "engine/object/ClassBuilder.h"
#include "framework/modules/ModuleManager.h"
#include "game/play/battle/BattleEffect.h"
#include "game/play/battle/BattleModule.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/battle/digits/FloatDigitManager.h"
#include "game/play/kinds/MonsterEntity.h"
#include "game/play/parts/MountComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/parts/PlayOnce.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/presentation/headup/HeadUIComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/Errand.h"
#include "game/play/world/WorldManager.h"

namespace halcyon {

void IdleState::OnStateEnter() {
    const BuffComponent* buffs = GetOwner().Get<BuffComponent>();
    // An entity without a BuffComponent counts as one without such a buff. The row travels as the
    // parameter of the new state, where OnPrepare takes it out again.
    if (const SkillElementCVO* row = buffs ? buffs->getBuffContinueAnimation() : nullptr)
        ChangeState(EntityStateName::BuffAnimationState, ToScriptItem(row));
    else
        tryPlayCurrentAnimation();
}

void IdleState::tryPlayCurrentAnimation() {
    DisplayComponent* display = GetOwner().Get<DisplayComponent>();
    if (!display) return;
    // An entity with a display needs a MoveComponent here, too, since its movement chooses the
    // animation.
    GetOwner().Get<MoveComponent>()->IsMoving() ? display->OnStartMove() : display->OnEndMove();
}

bool DeadState::HasIcon() {
    using enum WorldSceneType;
    const Ref<WorldManager> world = WorldManager::GetInstance();
    return !world->IsInTypeScene(EndlessTower) && !world->IsInTypeScene(Dungeon) &&
           !world->IsInTypeScene(DungeonBoss);
}

void DeadState::OnStateEnter() {
    GameEntity& owner = GetOwner();
    // The errand, the cast queue and BattleEffect are reached without naming an entity. Without
    // this test the death of anybody else would clear them for the own player.
    if (Entities().IsMaster(owner)) {
        Errand::Present().Halt();
        if (const Ptr<BattleModule> battle = Module<BattleModule>()) battle->ClearCastQueue();
        BattleEffect::Clear();
    }
    owner.Get<MoveComponent>()->StopMove();
    if (DisplayComponent* display = owner.Get<DisplayComponent>()) {
        display->UpdateLooks();  // the frozen fall, too
        display->Die();
    }
    if (HeadUIComponent* icons = owner.Get<HeadUIComponent>(); icons && HasIcon())
        icons->AddHeadTopIcon(HeadTopIconType::Death, "UI/Prefab/worldUI/UI_DeathIcon.prefab");
    // Only the digits queued under the boss's own id are dropped; other monsters keep theirs.
    if (const MonsterEntity* monster = owner.As<MonsterEntity>(); monster && monster->IsBoss())
        FloatDigitManager::GetInstance()->ClearQueue(owner.GetId());
}

void DeadState::OnStateExit() {
    if (MountComponent* mount = GetOwner().Get<MountComponent>()) mount->Remount();
    if (DisplayComponent* display = GetOwner().Get<DisplayComponent>()) {
        display->PlayLoop();  // or it would freeze again as it lies
        display->UpdateLooks();
    }
    // HasIcon is not asked again: its answer depends on the scene of the moment, which need not be
    // the one of the entry.
    if (HeadUIComponent* icons = GetOwner().Get<HeadUIComponent>())
        icons->RemoveHeadTopIcon(HeadTopIconType::Death);
}

void BuffAnimationState::OnPrepare() {
    // A parameter that is no such row fails here, before anything has started, so OnStateEnter can
    // use the pointer untested.
    m_SkillElementCVO = &Need(GetParam().As<SkillElementCVO>(), "the element's row for BuffAnimationState");
}

void BuffAnimationState::OnStateEnter() {
    const SkillElementCVO& row = *m_SkillElementCVO;
    // Noted before the display is looked for, so the buffs know the element even when nothing can
    // be shown. The exit sets it back to 0.
    if (BuffComponent* buffs = GetOwner().Get<BuffComponent>()) buffs->PlayingAnimationElement = row.Key;
    DisplayComponent* display = GetOwner().Get<DisplayComponent>();
    if (!display) return;
    // Upper body, lower body and mount have a cell each, and an empty one for the upper body or
    // the mount leaves that part alone.
    if (!TableUtil::isEmptyString(row.elementContinueAction))
        display->PlayUpperAnimation({row.elementContinueAction, true});
    PlayLoop(GetOwner(), GetLoopName());
    if (!TableUtil::isEmptyString(row.elementMountAction))
        display->PlayMountAnimation(row.elementMountAction, true);
}

std::string BuffAnimationState::GetLoopName() const {
    // There is no row before OnPrepare and after the exit, and the name is then empty.
    return m_SkillElementCVO ? m_SkillElementCVO->elementLowerAction : std::string();
}

void BuffAnimationState::OnStateExit() {
    // This has to come before the exchange: GetLoopName reads the row, and with the row gone it
    // would name no loop to end.
    EndLoop(GetOwner(), GetLoopName());
    const SkillElementCVO* row = std::exchange(m_SkillElementCVO, nullptr);
    if (BuffComponent* buffs = GetOwner().Get<BuffComponent>()) buffs->PlayingAnimationElement = 0;
    // The special animation is cleared only if this state has started one for the upper body.
    if (!row || TableUtil::isEmptyString(row->elementContinueAction)) return;
    if (DisplayComponent* display = GetOwner().Get<DisplayComponent>()) display->ClearSpecialAnimation();
}

// It registers no constructor, unlike the states below.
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
