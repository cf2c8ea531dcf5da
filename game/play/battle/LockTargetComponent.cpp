/*
 * Walks the entity to a target out of reach and requests the skill once it is in range.
 * MoveToAttack records skill, row and target, then casts at once or begins an errand; OnTick
 * follows that errand until it casts or gives up. The walk itself belongs to the shared Errand, of
 * which this class keeps only the number.
 */
#include "game/play/battle/LockTargetComponent.h"

#include "config/ConfigFacade.h"
#include "config/catalogue/SettingTables.h"
#include "engine/object/ClassBuilder.h"
#include "framework/math/MathUtil.h"
#include "framework/modules/ModuleManager.h"
#include "framework/time/TimeUtil.h"
#include "game/play/battle/ActorSkillComponent.h"
#include "game/play/battle/BattleModule.h"
#include "game/play/battle/FightUtil.h"
#include "game/play/battle/SkillRows.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/world/Errand.h"

namespace halcyon {

static constexpr float kSlack = 1;  // the target may move so far before the way is searched anew

void LockTargetComponent::MoveToAttack(int skillId, GameEntity* target) {
    const SkillIndicatorCVO& row = SkillRows::Of(skillId).indicator;
    // Refused before any field is written, so an earlier pursuit goes on undisturbed.
    if (IsRelease() || !SuitsSurvival(target, row.TargetSurviveType)) return;
    // Must be set before IsInRange, which reads the attack range through it. The pointer is kept,
    // so the row has to outlive the pursuit.
    m_SkillIndicatorCvo = &row;
    m_SkillId = skillId;
    m_Target = target;
    Errand& errand = Errand::Present();
    if (IsInRange(*target)) {
        if (IsPursuing()) errand.Halt();
        return CastSkill();
    }
    if (!GetEntity().Get<MoveComponent>()->IsFree()) return;
    GetEntity().Get<DisplayComponent>()->StopAim();
    errand.End(WalkEnd::Stopped);
    if (IsRelease() || !GetEntity().Get<MoveComponent>()->IsFree()) return;  // who heard of it may hold him
    m_Pursuit = errand.Begin({});
    // With server time 10,000 and a setting of 500, the protection holds while the time is below
    // 10,500.
    m_LockProtectEndTime = TimeUtil::GetServerTms() + GetTable<SkillBaseCTable>().searchEnemyMinExecuteTime;
    WalkTo(*target);
}

void LockTargetComponent::OnTick(float) {
    if (!IsPursuing()) return;
    GameEntity* target = GetTargetEntity();
    if (!SuitsSurvival(target, m_SkillIndicatorCvo->TargetSurviveType)) {
        // While protected he keeps walking to the last known position, even though the target is
        // lost.
        if (!IsLockProteced()) Errand::Present().Halt();
    } else if (IsInRange(*target)) {
        // Halted before the cast, so that the next tick finds no pursuit and does not cast again.
        Errand::Present().Halt();
        CastSkill();
    } else if (MathUtil::SqrDistanceXZ(target->GetDisplayPosition(), m_MovePosition) > kSlack * kSlack) {
        WalkTo(*target);
    }
}

bool LockTargetComponent::IsPursuing() const {
    return Errand::Present().IsUnderWay(m_Pursuit);
}

bool LockTargetComponent::IsInRange(GameEntity& target) const {
    const ActorSkillComponent& skills =
        Need(GetEntity().Get<ActorSkillComponent>(), "the skills of a pursuer");
    return FightUtil::IsInAttackRange(GetEntity(), target, skills.getAttackRange(*m_SkillIndicatorCvo));
}

void LockTargetComponent::WalkTo(const GameEntity& target) {
    m_MovePosition = target.GetDisplayPosition();
    Errand::Present().WalkTo(m_Pursuit, m_MovePosition);
}

void LockTargetComponent::OnAutoPathStop(int code) {
    // Arriving does not end the errand: OnTick still has to find the target in range and cast, or
    // walk on after it.
    if (IsPursuing() && code != int(WalkEnd::Arrived)) Errand::Present().End(WalkEnd(code));
}

void LockTargetComponent::CastSkill() {
    // The target may be gone by now, and then nothing is requested.
    if (const GameEntity* target = GetTargetEntity())
        NeedModule<BattleModule>().RequestCastSkill(m_SkillId, target->GetDisplayPosition(), target->GetId(),
                                                    0);
}

bool LockTargetComponent::IsLockProteced() const {
    // Ends with the pursuit, even if time is left.
    return IsPursuing() && TimeUtil::GetServerTms() < m_LockProtectEndTime;
}

void LockTargetComponent::Clear() {
    // Emptied first, so whoever hears of the errand's end finds no target here.
    m_Target = nullptr;
    if (IsPursuing()) Errand::Present().End(WalkEnd::Gone);
}

HALCYON_DESCRIBE(LockTargetComponent) {
    using Self = LockTargetComponent;
    type.Constructor<GameEntity&>()
        .Method("MoveToAttack", &Self::MoveToAttack)
        .Method("CastSkill", &Self::CastSkill)
        .Method("OnAutoPathStop", &Self::OnAutoPathStop)
        .Method("IsLockProteced", &Self::IsLockProteced)
        .Method("Clear", &Self::Clear)
        .Method("GetTargetEntity", &Self::GetTargetEntity);
}

}  // namespace halcyon
