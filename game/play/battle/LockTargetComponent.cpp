#include "game/play/battle/LockTargetComponent.h"

#include "config/ConfigFacade.h"
#include "config/catalogue/SettingTables.h"
#include "engine/object/ClassBuilder.h"
#include "framework/math/MathUtil.h"
#include "framework/time/TimeUtil.h"
#include "game/play/battle/ActorSkillComponent.h"
#include "game/play/battle/BattleModule.h"
#include "game/play/battle/FightUtil.h"
#include "game/play/battle/SkillRows.h"
#include "game/play/entity/EntityAPI.h"
#include "game/play/entity/EntityModule.h"
#include "game/play/presentation/DisplayComponent.h"

namespace halcyon {

namespace {

constexpr float kSlack = 1;  // the target may move so far before the way is searched anew

bool IsAlive(const GameEntity* entity) {
    return entity && !entity->IsRelease() && !IsDead(*entity);
}

}  // namespace

void LockTargetComponent::MoveToAttack(int skillId, GameEntity* target) {
    if (IsRelease() || !IsAlive(target)) return;
    m_SkillIndicatorCvo = &SkillRows::Of(skillId).indicator;
    m_SkillId = skillId;
    m_Target = target;
    if (IsInRange(*target)) {
        if (m_IsLockTarget) Halt();
        return CastSkill();
    }
    GetEntity().Get<DisplayComponent>()->StopAim();
    WalkTo(*target);
    m_LockProtectEndTime = TimeUtil::GetServerTms() + GetTable<SkillBaseCTable>().searchEnemyMinExecuteTime;
}

void LockTargetComponent::OnTick(float) {
    if (!m_IsLockTarget) return;
    GameEntity* target = GetTargetEntity();
    if (!IsAlive(target)) {
        if (!IsLockProteced()) Halt();
    } else if (IsInRange(*target)) {
        Halt();
        CastSkill();
    } else if (MathUtil::SqrDistanceXZ(target->GetDisplayPosition(), m_MovePosition) > kSlack * kSlack) {
        WalkTo(*target);
    }
}

bool LockTargetComponent::IsInRange(GameEntity& target) const {
    const ActorSkillComponent& skills =
        Need(GetEntity().Get<ActorSkillComponent>(), "the skills of a pursuer");
    return FightUtil::IsInAttackRange(GetEntity(), target, skills.getAttackRange(*m_SkillIndicatorCvo));
}

void LockTargetComponent::WalkTo(const GameEntity& target) {
    m_MovePosition = target.GetDisplayPosition();
    EntityAPI::AutoPathToTarget(&GetEntity(), m_MovePosition, {this, &LockTargetComponent::OnAutoPathStop},
                                true);
    m_IsLockTarget = bool(m_Target);  // only now: the walk before this one has reported its interruption
}

void LockTargetComponent::OnAutoPathStop(int code) {
    if (code != AutoPathResult::Arrived) m_IsLockTarget = false;
}

void LockTargetComponent::Halt() {
    m_IsLockTarget = false;
    EntityAPI::MasterStopMove(false);
}

void LockTargetComponent::CastSkill() {
    if (const GameEntity* target = GetTargetEntity())
        NeedModule<BattleModule>().RequestCastSkill(m_SkillId, target->GetDisplayPosition(), target->GetId(),
                                                    0);
}

bool LockTargetComponent::IsLockProteced() const {
    return m_IsLockTarget && TimeUtil::GetServerTms() < m_LockProtectEndTime;
}

void LockTargetComponent::Clear() {
    m_Target = nullptr;
    m_IsLockTarget = false;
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
