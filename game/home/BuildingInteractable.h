#pragma once

#include "game/play/parts/OfferPart.h"

namespace halcyon {

/// Offers its building to the player who comes near.
class YardBuildingInteractableComponent : public OfferPart {
    HALCYON_PART(YardBuildingInteractableComponent, AbstractEntityComponent)
public:
    using OfferPart::OfferPart;
};

/// The same, but it makes no new offer while the home is edited.
class HomeBuildingInteractableComponent final : public YardBuildingInteractableComponent {
    HALCYON_PART(HomeBuildingInteractableComponent, YardBuildingInteractableComponent)
public:
    using Super::Super;

private:
    void OnEntityEnterResponse() override;
};

}  // namespace halcyon
