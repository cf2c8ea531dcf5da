#pragma once

#include "game/play/parts/OfferPart.h"

namespace halcyon {

/// What a scene object does when the own player comes near: it acts out the behaviours of its row, and
/// offers itself.
class DynamicInteractableComponent final : public OfferPart {
    HALCYON_PART(DynamicInteractableComponent, AbstractEntityComponent)
public:
    using OfferPart::OfferPart;

private:
    void OnEntityEnter() override;
    void Say(int bubbleId) const;
};

}  // namespace halcyon
