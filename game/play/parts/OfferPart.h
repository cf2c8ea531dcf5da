#pragma once

#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/Observers.h"

namespace halcyon {

/// Offers its entity to the own player while he is near: see world/InteractiveModule.h.
class OfferPart : public AbstractEntityComponent, public ITriggerObserver {
public:
    using AbstractEntityComponent::AbstractEntityComponent;

protected:
    void OnEntityEnterResponse() override;
    void OnEntityLeaveResponse() override;
};

}  // namespace halcyon
