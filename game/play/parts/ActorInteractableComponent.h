#pragma once

#include "game/play/entity/AbstractEntityComponent.h"

namespace halcyon {

/// The side of an interaction that works: a player's or a mercenary's.
class ActorInteractableComponent final : public AbstractEntityComponent {
    HALCYON_PART(ActorInteractableComponent, AbstractEntityComponent)
public:
    using Super::Super;

    /// Turns to the target and enters InteractState, unless it is at work, or fishing, already.
    void StartInteract(InteractiveData& data);
    void StopInteract();
    /// The last interaction was ended from outside, not by its own state.
    bool IsStopByServer() const { return m_IsStopByServer; }
    bool CanInteract() const;  ///< not while it casts, or is carried by a skill

    void HandleUIAction(int type);  ///< a click on the icon over its head, a HeadTopIconType

private:
    bool m_IsStopByServer = false;
};

}  // namespace halcyon
