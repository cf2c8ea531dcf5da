/*
 * Turns one piece of movement news into calls on observers and then global events. The news value
 * picks a row of a table, which names the observer hook and up to two event ids. The hub is told
 * first, then the listeners for entities at large, then those for the own player. Scripted callers
 * come in through extensions on the hub and end in the same function.
 */
#include "game/play/parts/Movement.h"

#include "engine/object/ClassBuilder.h"
#include "framework/events/GlobalEventListener.h"
#include "game/play/entity/GameEntity.h"
#include "game/play/entity/Subjects.h"
#include "game/play/world/EntityModule.h"

namespace halcyon {

namespace {

using Event = GlobalEventDefine;
constexpr int kNoEvent = -1;

/// For each Movement.
constexpr struct {
    // The rows stand in the order of the enum, which is their index: Jump is 3 and finds
    // OnSyncDisplayPos.
    void (IMoveObserver::*hook)();
    int event, masterEvent;
} kNews[] = {
    {&IMoveObserver::OnStartMove, Event::OnEntityMoveStart, Event::OnMasterMoveStart},
    {&IMoveObserver::OnMoving, Event::OnEntityMoving, Event::OnMasterMoving},
    {&IMoveObserver::OnEndMove, Event::OnEntityMoveEnd, Event::OnMasterMoveEnd},
    {&IMoveObserver::OnSyncDisplayPos, kNoEvent, Event::OnMasterSyncDisplayPos},
    {&IMoveObserver::OnChangeDisplayDir, kNoEvent, kNoEvent},
};

template <Movement news>
void Dispatch(MoveSubject& hub, GameEntity& entity) {
    Announce(hub, entity, news);
}

}  // namespace

void Announce(GameEntity& entity, Movement news) {
    Announce(*entity.getMoveSubject(), entity, news);
}

void Announce(MoveSubject& hub, GameEntity& entity, Movement news) {
    const auto& [hook, event, masterEvent] = kNews[int(news)];
    const auto raise = [&](int id) {
        // Asked again before each event, since an observer or an earlier listener may have
        // released the entity.
        if (id != kNoEvent && !entity.IsRelease()) GlobalEventListener::DispatchEvent(id, &entity);
    };
    if (entity.IsRelease()) return;
    hub.Tell(hook);
    raise(event);
    if (Entities().IsMaster(entity)) raise(masterEvent);
}

HALCYON_EXTEND(MoveSubject) {
    type.Extension("dispatchStartMove", &Dispatch<Movement::Start>)
        .Extension("dispatchEndMove", &Dispatch<Movement::End>)
        .Extension("dispatchMoving", &Dispatch<Movement::Step>)
        .Extension("dispatchSyncDisplayPos", &Dispatch<Movement::Jump>)
        .Extension("dispatchSyncDisplayDir", &Dispatch<Movement::Turn>);
}

}  // namespace halcyon
