#pragma once

#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/Observers.h"

namespace halcyon {

/// Offers its building to the player who comes near.
class YardBuildingInteractableComponent : public AbstractEntityComponent, public ITriggerObserver {
    HALCYON_PART(YardBuildingInteractableComponent, AbstractEntityComponent)
public:
    using Super::Super;

protected:
    void OnEntityEnterResponse() override;
    void OnEntityLeaveResponse() override;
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
