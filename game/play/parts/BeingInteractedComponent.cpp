/*
 * Counts the interactions in progress on an entity and changes its state only when the count
 * leaves zero or returns to it.
 */
#include "game/play/parts/BeingInteractedComponent.h"

#include "engine/object/ClassBuilder.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/InteractiveData.h"
#include "game/play/parts/states/InteractStates.h"

namespace halcyon {

void BeingInteractedComponent::StartInteract(InteractiveData& data) {
    // With two starts in a row only the first one's data reaches the state.
    if (++m_InteractCount == 1) GetEntity().ChangeState(EntityStateName::BeingInteractedState, &data);
}

void BeingInteractedComponent::StopInteract(EntityId) {
    // A stop without a start is ignored, or the unsigned count would wrap round.
    if (m_InteractCount > 0 && --m_InteractCount == 0) Leave<BeingInteractedState>(GetEntity());
}

HALCYON_DESCRIBE(BeingInteractedComponent) {
    type.Constructor<GameEntity&>()
        .Method("StartInteract", &BeingInteractedComponent::StartInteract)
        .Method("StopInteract", &BeingInteractedComponent::StopInteract);
}

}  // namespace halcyon
