#pragma once

#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/Observers.h"

namespace halcyon {

/// What a scene object does when the own player comes near: it acts out the behaviours of its row, and
/// offers itself to the InteractiveModule.
class DynamicInteractableComponent final : public AbstractEntityComponent, public ITriggerObserver {
    HALCYON_PART(DynamicInteractableComponent, AbstractEntityComponent)
public:
    using Super::Super;

private:
    void OnEntityEnter() override;
    void OnEntityEnterResponse() override;
    void OnEntityLeaveResponse() override;

    void Say(int bubbleId) const;
};

}  // namespace halcyon
