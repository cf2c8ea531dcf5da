#include "game/play/entity/Subjects.h"

#include "engine/object/ClassBuilder.h"
#include "framework/events/GlobalEventListener.h"
#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/EntityModule.h"

namespace halcyon {

namespace {

using Event = GlobalEventDefine;
constexpr int kNoEvent = -1;

/// For a component that a script has added, and that has therefore joined no hub. Only the entity's own may:
/// those are sure to outlive a dispatch.
template <auto getHub, class Hub>
void DescribeJoining(ClassBuilder<Hub>& type) {
    type.Extension("AddObserver", [](Hub& hub, AbstractEntityComponent& component) {
        const GameEntity& entity = component.GetEntity();
        if ((entity.*getHub)() != &hub || entity.GetComponent(component.GetName()) != &component)
            throw Error("AddObserver takes a component of the hub's entity");
        hub.AddObserver(component);
    });
    type.Extension("RemoveObserver",
                   [](Hub& hub, AbstractEntityComponent& component) { hub.RemoveObserver(component); });
}

}  // namespace

void MoveSubject::dispatchStartMove(GameEntity& entity) {
    Announce(entity, &IMoveObserver::OnStartMove, Event::OnEntityMoveStart, Event::OnMasterMoveStart);
}
void MoveSubject::dispatchEndMove(GameEntity& entity) {
    Announce(entity, &IMoveObserver::OnEndMove, Event::OnEntityMoveEnd, Event::OnMasterMoveEnd);
}
void MoveSubject::dispatchMoving(GameEntity& entity) {
    Announce(entity, &IMoveObserver::OnMoving, Event::OnEntityMoving, Event::OnMasterMoving);
}
void MoveSubject::dispatchSyncDisplayPos(GameEntity& entity) {
    Announce(entity, &IMoveObserver::OnSyncDisplayPos, kNoEvent, Event::OnMasterSyncDisplayPos);
}
void MoveSubject::dispatchSyncDisplayDir(GameEntity& entity) {
    Announce(entity, &IMoveObserver::OnChangeDisplayDir, kNoEvent, kNoEvent);
}

void MoveSubject::Announce(GameEntity& entity, void (IMoveObserver::*operation)(), int event,
                           int masterEvent) {
    const auto raise = [&](int id) {
        if (id != kNoEvent && !entity.IsRelease()) GlobalEventListener::DispatchEvent(id, &entity);
    };
    if (entity.IsRelease()) return;
    Tell(operation);
    raise(event);
    if (Entities().IsMaster(entity)) raise(masterEvent);
}

HALCYON_DESCRIBE(MoveSubject) {
    DescribeJoining<&GameEntity::getMoveSubject>(type);
    type.Method("dispatchStartMove", &MoveSubject::dispatchStartMove)
        .Method("dispatchEndMove", &MoveSubject::dispatchEndMove)
        .Method("dispatchMoving", &MoveSubject::dispatchMoving)
        .Method("dispatchSyncDisplayPos", &MoveSubject::dispatchSyncDisplayPos)
        .Method("dispatchSyncDisplayDir", &MoveSubject::dispatchSyncDisplayDir);
}

HALCYON_DESCRIBE(TriggerSubject) {
    DescribeJoining<&GameEntity::getTriggerSubject>(type);
    type.Method("dispatchEntityEnter", &TriggerSubject::dispatchEntityEnter)
        .Method("dispatchEntityLeave", &TriggerSubject::dispatchEntityLeave)
        .Method("dispatchEntityEnterResponse", &TriggerSubject::dispatchEntityEnterResponse)
        .Method("dispatchEntityLeaveResponse", &TriggerSubject::dispatchEntityLeaveResponse);
}

HALCYON_DESCRIBE(PropSubject) {
    DescribeJoining<&GameEntity::getPropSubject>(type);
    type.Method("dispatchHPChange", &PropSubject::dispatchHPChange)
        .Method("dispatchMaxHPChange", &PropSubject::dispatchMaxHPChange)
        .Method("dispatchSPChange", &PropSubject::dispatchSPChange);
}

HALCYON_DESCRIBE(LoadSubject) {
    DescribeJoining<&GameEntity::getLoadSubject>(type);
    type.Method("dispatchLoadComplete", &LoadSubject::dispatchLoadComplete);
}

HALCYON_DESCRIBE(BuffStatusSubject) {
    DescribeJoining<&GameEntity::getBuffStatusSubject>(type);
    type.Method("dispatchEntityFreezeChange", &BuffStatusSubject::dispatchEntityFreezeChange)
        .Method("dispatchEntityHitFlyChange", &BuffStatusSubject::dispatchEntityHitFlyChange)
        .Method("dispatchEntityVolumeChange", &BuffStatusSubject::dispatchEntityVolumeChange)
        .Method("dispatchEntityStealthChange", &BuffStatusSubject::dispatchEntityStealthChange)
        .Method("dispatchEntityConfusionChange", &BuffStatusSubject::dispatchEntityConfusionChange)
        .Method("dispatchEntityDarkChange", &BuffStatusSubject::dispatchEntityDarkChange)
        .Method("dispatchEntityImprison", &BuffStatusSubject::dispatchEntityImprison);
}

HALCYON_DESCRIBE(DisplaySubject) {
    DescribeJoining<&GameEntity::getDisplaySubject>(type);
    type.Method("dispatchVisibleUpdate", &DisplaySubject::dispatchVisibleUpdate)
        .Method("dispatchDisplayJobUpdate", &DisplaySubject::dispatchDisplayJobUpdate);
}

}  // namespace halcyon
