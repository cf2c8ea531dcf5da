/*
 * Asks for the edit mode whenever an entity enters, so switching it needs no notice to the
 * buildings; the yard's component adds nothing to its base.
 */
#include "game/home/BuildingInteractable.h"

#include "engine/object/ClassBuilder.h"
#include "framework/modules/ModuleManager.h"
#include "game/home/HomeBuildModule.h"

namespace halcyon {

void HomeBuildingInteractableComponent::OnEntityEnterResponse() {
    if (!NeedModule<HomeBuildModule>().IsEditMode()) Super::OnEntityEnterResponse();
}

HALCYON_DESCRIBE(YardBuildingInteractableComponent) {
    type.Constructor<GameEntity&>();
}

HALCYON_DESCRIBE(HomeBuildingInteractableComponent) {
    type.Constructor<GameEntity&>();
}

}  // namespace halcyon
