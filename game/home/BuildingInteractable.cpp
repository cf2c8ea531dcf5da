#include "game/home/BuildingInteractable.h"

#include "engine/object/ClassBuilder.h"
#include "framework/modules/ModuleManager.h"
#include "game/home/HomeBuildModule.h"
#include "game/play/world/InteractiveModule.h"

namespace halcyon {

void YardBuildingInteractableComponent::OnEntityEnterResponse() {
    if (const auto offers = Module<InteractiveModule>()) offers->TriggerEnter(GetEntity());
}

void YardBuildingInteractableComponent::OnEntityLeaveResponse() {
    if (const auto offers = Module<InteractiveModule>()) offers->TriggerLeave(GetEntity());
}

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
