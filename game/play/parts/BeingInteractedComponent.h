#pragma once

#include "game/play/entity/AbstractEntityComponent.h"

namespace halcyon {

/// The side of an interaction that is worked on. It is in BeingInteractedState from the first start to the
/// last stop, and only counts them, whoever they come from.
class BeingInteractedComponent final : public AbstractEntityComponent {
    HALCYON_PART(BeingInteractedComponent, AbstractEntityComponent)
public:
    using Super::Super;

    void StartInteract(InteractiveData& data);
    void StopInteract(EntityId interactEntityId);

private:
    unsigned m_InteractCount = 0;
};

}  // namespace halcyon
