/*
 * Compares one position with the display positions of the entities and turns the distances into
 * enter and leave events for a boss and an object of common state. Update first lets go of what
 * has left, then Scan looks for newcomers. It seeks only for a slot that was empty when Update
 * began, so a slot freed in one Update is filled in a later one.
 */
#include "game/play/parts/ProximityWatch.h"

#include <utility>

#include "config/ConfigFacade.h"
#include "config/catalogue/BattleTables.h"
#include "config/catalogue/SettingTables.h"
#include "framework/events/GlobalEventListener.h"
#include "game/play/entity/GameEntityType.h"
#include "game/play/entity/Ground.h"
#include "game/play/kinds/MonsterEntity.h"
#include "game/play/world/EntityModule.h"

namespace halcyon {

namespace {

// One leaves farther out than it has entered, so that nothing flickers at the edge.
constexpr float kBossLeaveMargin = 2;
constexpr float kObjectLeaveDistance = 11;

// Squares are compared, which spares the root, and both tests are strict. A boss with a range of
// 10 comes in below 10 and leaves beyond 12; at 11 nothing changes either way.
bool HasLeft(const GameEntity& entity, Vector3 position, float range) {
    return entity.IsRelease() || SquaredDistance(entity.GetDisplayPosition(), position) > range * range;
}
bool HasCome(const GameEntity& entity, Vector3 position, float range) {
    return !entity.IsRelease() && SquaredDistance(entity.GetDisplayPosition(), position) < range * range;
}

}  // namespace

void ProximityWatch::Update(Vector3 position) {
    const bool wantsBoss = !m_BossEntity, wantsObject = !m_CommonStateNPCEntity;
    if (m_BossEntity && HasLeft(*m_BossEntity, position, m_BossLeaveDistance)) {
        m_BossEntity = nullptr;
        GlobalEventListener::DispatchEvent(GlobalEventDefine::On_BossLeave);
    }
    // The exchange empties the slot before the event goes out, while its result keeps the object
    // alive for the listeners.
    if (m_CommonStateNPCEntity && HasLeft(*m_CommonStateNPCEntity, position, kObjectLeaveDistance))
        GlobalEventListener::DispatchEvent(GlobalEventDefine::On_CommonStateNpcLeave,
                                           std::exchange(m_CommonStateNPCEntity, nullptr));
    if (wantsBoss || wantsObject) Scan(position, wantsBoss, wantsObject);
}

void ProximityWatch::Scan(Vector3 position, bool wantsBoss, bool wantsObject) {
    GameEntity *boss = nullptr, *object = nullptr;
    for (const Ptr<GameEntity>& entity : Entities().GetEntityList()) {
        const int kind = entity->GetEntityType();
        if (kind == GameEntityType::MonsterEntity && wantsBoss) {
            const auto& monster = static_cast<const MonsterEntity&>(*entity);
            if (!monster.IsBoss()) continue;
            const float range = float(monster.GetRow()->getShowHpBarRange());
            if (!HasCome(monster, position, range)) continue;
            m_BossEntity = boss = entity.Get();
            m_BossLeaveDistance = range + kBossLeaveMargin;
            // This takes the first boss in the order of the list, not the nearest. An object
            // farther down is left to a later Update, which no longer wants a boss.
            break;
        }
        if (kind == GameEntityType::CommonStateNpcEntity && wantsObject && !object &&
            HasCome(*entity, position, float(GetTable<InstanceBaseCTable>().getInteractiveRange())))
            m_CommonStateNPCEntity = object = entity.Get();
    }
    // Only now: listeners may change the list.
    if (object) GlobalEventListener::DispatchEvent(GlobalEventDefine::On_CommonStateNpcEnter, object);
    if (boss) GlobalEventListener::DispatchEvent(GlobalEventDefine::On_BossEnter, boss);
}

}  // namespace halcyon
