/*
 * Keeps the selected entity and the one being aimed at, and moves the markers along with them.
 * Changes of the selection go through SetSelectedEntity to MoveMarkersTo, which swaps markers,
 * capture state and the range check together. The selection is dropped by the leave event, by the
 * own player's teleport or by the repeated range check. The target of the aim is kept apart from
 * it, with its own two markers, and raises no event.
 */
#include "game/play/world/SelectorModule.h"

#include <utility>

#include "config/ConfigFacade.h"
#include "config/catalogue/SettingTables.h"
#include "engine/object/ClassBuilder.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/math/MathUtil.h"
#include "framework/modules/ModuleManager.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/battle/CapturePetComponent.h"
#include "game/play/battle/FightUtil.h"
#include "game/play/battle/SkillElementType.h"
#include "game/play/kinds/RoleEntity.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/SceneModule.h"
#include "game/play/world/WorldManager.h"

namespace halcyon {

namespace {

// Both the first delay and the interval, so a target may stay selected for about this long after
// it has gone out of range.
constexpr float kRangeCheckSeconds = 1;

// An entity without buffs of any sort can be selected.
bool IsUnselectable(const GameEntity& entity) {
    const BuffComponent* buffs = entity.Get<BuffComponent>();
    return buffs && buffs->hasBuffByType(SkillElementType::Unselectable);
}

void SelectForCapture(GameEntity* entity, bool isSelected) {
    // The entity may be null, as MoveMarkersTo passes the old and the new target on untested.
    if (auto* capture = FindComponent<CapturePetComponent>(entity);
        capture && WorldManager::GetInstance()->IsCapturePetState)
        capture->SetSelected(isSelected, 0);
}

}  // namespace

void SelectorModule::OnInit() {
    m_SelectRange = GetTable<FightBaseCTable>().getSelectRange();
    Listen(GlobalEventDefine::On_Entity_Leave_Scene, {this, &SelectorModule::OnEntityLeave});
    if (const Ptr<SceneModule> scene = Module<SceneModule>())
        Listen(scene->GetEvents(), SceneEventDefine::On_Transport_Notify,
               {this, &SelectorModule::OnTeleported});
}

void SelectorModule::OnDestroy() {
    SetIndicatorTarget(nullptr);
    // Called directly and not through Clear, so that no On_Select_Entity is raised while the
    // module goes down.
    MoveMarkersTo(nullptr);
}

GameEntity* SelectorModule::GetSelectedEntity() const {
    GameEntity* target = m_SelectedTarget.Get();
    return target && !target->IsRelease() ? target : nullptr;
}

void SelectorModule::SetSelectedEntity(GameEntity* target) {
    // The two refusals differ: a dead target ends the present selection, while an unselectable one
    // leaves it as it was.
    if (!IsAlive(target)) target = nullptr;
    if (target && IsUnselectable(*target)) return;
    // Null always goes through, even if nobody seems selected: the old target may have been
    // released, and its markers and timer still need clearing.
    if (!target || target != GetSelectedEntity()) MoveMarkersTo(target);
    GlobalEventListener::DispatchEvent(SelectorEventDefine::On_Select_Entity);
}

void SelectorModule::MoveMarkersTo(GameEntity* target) {
    for (TargetMarker* marker : {&m_RoleMarker, &m_OtherMarker, &m_HeadMarker})
        marker->Hide();
    // This must come before m_SelectedTarget is overwritten, as it asks for the old target.
    SelectForCapture(GetSelectedEntity(), false);
    SelectForCapture(target, true);
    m_SelectedTarget = target;
    if (!target) return m_RangeCheck.Cancel();
    if (target->As<RoleEntity>()) {
        m_RoleMarker.ShowOn(*target);
        m_HeadMarker.ShowOn(*target);
    } else {
        m_OtherMarker.ShowOn(*target);
    }
    // A check that is already running is kept when the selection moves from one entity to another.
    if (!m_RangeCheck.IsPending())
        m_RangeCheck =
            CallRepeating(kRangeCheckSeconds, kRangeCheckSeconds, {this, &SelectorModule::CheckRange});
}

void SelectorModule::SetIndicatorTarget(GameEntity* target) {
    if (target && target->IsRelease()) target = nullptr;
    // Null is not cut short here, so the markers are hidden even when the Ref has become empty by
    // itself.
    if (target && target == m_IndicatorTarget.Get()) return;
    m_EnemyAimMarker.Hide();
    m_TeamAimMarker.Hide();
    m_IndicatorTarget = target;
    if (target) (FightUtil::IsEnemy(*target) ? m_EnemyAimMarker : m_TeamAimMarker).ShowOn(*target);
}

void SelectorModule::CheckRange() {
    const GameEntity *master = Entities().GetMaster(), *target = GetSelectedEntity();
    if (!target) return Clear();  // scene objects are removed without an event
    // Height is left out. With a range of 10, a target 6 and 8 away on the two axes gives 100, not
    // more than 100, and stays selected.
    if (master && MathUtil::SqrDistanceXZ(master->GetDisplayPosition(), target->GetDisplayPosition()) >
                      m_SelectRange * m_SelectRange)
        Clear();
}

void SelectorModule::OnEntityLeave(const Value& entity) {
    if (entity.As<GameEntity>() == m_IndicatorTarget.Get()) SetIndicatorTarget(nullptr);
    // The event may carry no entity. Without the first test, that would equal an empty selection
    // and raise On_Select_Entity for nothing.
    if (GetSelectedEntity() && entity.As<GameEntity>() == GetSelectedEntity()) Clear();
}

HALCYON_DESCRIBE(SelectorModule) {
    type.Constructor<>()
        .Method("SetSelectedEntity", &SelectorModule::SetSelectedEntity)
        .Method("GetSelectedEntity", &SelectorModule::GetSelectedEntity)
        .Method("SetIndicatorTarget", &SelectorModule::SetIndicatorTarget)
        .Method("Clear", &SelectorModule::Clear);
}

}  // namespace halcyon
