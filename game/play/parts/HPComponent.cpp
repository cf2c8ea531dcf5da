/*
 * Stores reported points and turns their changes into notices and state changes. SetHp() compares
 * death before and after the new value and leads to Die() or GetUp(); Revive() gets the entity up
 * ahead of the next report. It leaves m_Hp empty, which counts as alive, so that report does not
 * raise the entity a second time.
 */
#include "game/play/parts/HPComponent.h"

#include "engine/object/ClassBuilder.h"
#include "framework/events/GlobalEventListener.h"
#include "game/play/entity/Subjects.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/states/BasicStates.h"
#include "game/play/world/EntityModule.h"

namespace halcyon {

void HPComponent::SetHp(std::int64_t hp) {
    // Read before m_Hp changes: 0 to 30 gives true and may lead to GetUp(), 50 to 30 gives false.
    const bool wasDead = IsDead();
    m_Hp = hp;
    GetEntity().getPropSubject()->dispatchHPChange();
    XLogger::Guard(m_HpChangeCallback);
    RaiseForMaster(GetEntity(), GlobalEventDefine::OnMasterHpChange);
    if (IsDead())
        Die();
    else if (wasDead && FindState<DeadState>(GetEntity()))
        GetUp();
}

void HPComponent::SetMaxHp(std::int64_t maxHp) {
    m_MaxHp = maxHp;
    GetEntity().getPropSubject()->dispatchMaxHPChange();
}

void HPComponent::SetHp(std::int64_t hp, std::int64_t maxHp) {
    // The maximum goes first, so listeners to the new hit points already read the new maximum.
    SetMaxHp(maxHp);
    SetHp(hp);
}

void HPComponent::setHpChangeCallback(Callback<void()> callback) {
    // OnRelease() has cleared it by then, and nothing would clear a later one.
    if (!IsRelease()) m_HpChangeCallback = std::move(callback);
}

void HPComponent::Die() {
    GameEntity& entity = GetEntity();
    if (!FindState<DeadState>(entity)) entity.ChangeState(EntityStateName::DeadState);
    RaiseForMaster(GetEntity(), GlobalEventDefine::On_Master_Die);
}

void HPComponent::Revive() {
    const bool hadNoPoints = IsDead();
    if (hadNoPoints) {
        // Emptied before GetUp(), so its listeners find IsDead() false; hadNoPoints keeps the old
        // answer for the test below.
        m_Hp = std::nullopt;
        GetEntity().getPropSubject()->dispatchHPChange();
    }
    if (hadNoPoints || FindState<DeadState>(GetEntity())) GetUp();
}

void HPComponent::GetUp() {
    GameEntity& entity = GetEntity();
    // The state changes before the event, whose listeners thus find the entity on its feet.
    entity.ChangeState(EntityStateName::IdleState);
    if (Entities().IsMaster(entity))
        GlobalEventListener::DispatchEvent(GlobalEventDefine::On_Master_Revive);
    else
        GlobalEventListener::DispatchEvent(GlobalEventDefine::On_Role_Revive, &entity);
}

void HPComponent::SetSp(std::int64_t sp) {
    m_Sp = sp;
    GetEntity().getPropSubject()->dispatchSPChange();
    RaiseForMaster(GetEntity(), GlobalEventDefine::OnMasterSpChange);
}

void HPComponent::SetSp(std::int64_t sp, std::int64_t maxSp) {
    // SetMaxSp() announces nothing, so the notice from SetSp() has to come after it to cover both.
    SetMaxSp(maxSp);
    SetSp(sp);
}

HALCYON_DESCRIBE(HPComponent) {
    using Points = std::int64_t;
    type.Constructor<GameEntity&>()
        .Property("Hp", &HPComponent::GetHp, Overload<Points>(&HPComponent::SetHp))
        .Property("MaxHp", &HPComponent::GetMaxHp, &HPComponent::SetMaxHp)
        .Property("Sp", &HPComponent::GetSp, Overload<Points>(&HPComponent::SetSp))
        .Property("MaxSp", &HPComponent::GetMaxSp, &HPComponent::SetMaxSp)
        .Property("attackerId", &HPComponent::attackerId)
        .Method("SetHp", Overload<Points, Points>(&HPComponent::SetHp))
        .Method("SetSp", Overload<Points, Points>(&HPComponent::SetSp))
        .Method("setHpChangeCallback", &HPComponent::setHpChangeCallback)
        .Method("Revive", &HPComponent::Revive);
}

}  // namespace halcyon
