/*
 * Describes the hubs to scripts, so that a component added by a script can join or leave them and
 * scripts can set off most of the events themselves. DescribeJoining gives each hub the same
 * checked AddObserver and a RemoveObserver; each description then adds the dispatch methods of its
 * own hub.
 */
#include "game/play/entity/Subjects.h"

#include "engine/object/ClassBuilder.h"
#include "game/play/entity/AbstractEntityComponent.h"

namespace halcyon {

namespace {

/// For a component that a script has added, and that has therefore joined no hub. Only the entity's own may:
/// those are sure to outlive a dispatch.
template <auto getHub, class Hub>
void DescribeJoining(ClassBuilder<Hub>& type) {
    // The hub's getter is a template argument, so the lambda captures nothing and still knows
    // which of the entity's hubs to compare with.
    type.Extension("AddObserver", [](Hub& hub, AbstractEntityComponent& component) {
        const GameEntity& entity = component.GetEntity();
        // Both must hold: this is the hub of the component's own entity, and the entity still has
        // this very component under its name. One that was removed, or replaced by another of the
        // same name, is refused.
        if ((entity.*getHub)() != &hub || entity.GetComponent(component.GetName()) != &component)
            throw Error("AddObserver takes a component of the hub's entity");
        hub.AddObserver(component);
    });
    // Needs no such check, since removing an object that is not in the list changes nothing.
    type.Extension("RemoveObserver",
                   [](Hub& hub, AbstractEntityComponent& component) { hub.RemoveObserver(component); });
}

}  // namespace

// Scripts may listen to movement, but get no dispatch method for it here.
HALCYON_DESCRIBE(MoveSubject) {
    DescribeJoining<&GameEntity::getMoveSubject>(type);
}

HALCYON_DESCRIBE(TriggerSubject) {
    DescribeJoining<&GameEntity::getTriggerSubject>(type);
    type.Method("dispatchEntityEnter", &TriggerSubject::dispatchEntityEnter)
        .Method("dispatchEntityLeave", &TriggerSubject::dispatchEntityLeave)
        .Method("dispatchEntityEnterResponse", &TriggerSubject::dispatchEntityEnterResponse)
        .Method("dispatchEntityLeaveResponse", &TriggerSubject::dispatchEntityLeaveResponse);
}

// The events carry no values, so a script has to change the value first and dispatch afterwards.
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

// Unlike those of the other hubs, these dispatches hand a value on to the observers.
HALCYON_DESCRIBE(DisplaySubject) {
    DescribeJoining<&GameEntity::getDisplaySubject>(type);
    type.Method("dispatchVisibleUpdate", &DisplaySubject::dispatchVisibleUpdate)
        .Method("dispatchDisplayJobUpdate", &DisplaySubject::dispatchDisplayJobUpdate);
}

}  // namespace halcyon
