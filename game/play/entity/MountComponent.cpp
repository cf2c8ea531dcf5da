/*
 * Remembers which mount an entity rides and passes changes on to its DisplayComponent.
 */
#include "game/play/entity/MountComponent.h"

#include "engine/object/ClassBuilder.h"
#include "game/play/presentation/DisplayComponent.h"

namespace halcyon {

void MountComponent::UpdateMount(int mountId) {
    DisplayComponent* display = GetEntity().Get<DisplayComponent>();
    // The exchange comes first, so the id is kept even without a display, and Remount can apply it
    // later. The same id again does nothing.
    if (std::exchange(m_MountId, mountId) == mountId || !display) return;
    // 0 and below mean dismounting.
    mountId > 0 ? display->MountOn(mountId) : display->MountOff();
}

void MountComponent::Remount() {
    if (DisplayComponent* display = GetEntity().Get<DisplayComponent>(); display && m_MountId > 0)
        display->MountOn(m_MountId);
}

HALCYON_DESCRIBE(MountComponent) {
    type.Constructor<GameEntity&>()
        .Property("MountId", &MountComponent::GetMountId)
        .Method("UpdateMount", &MountComponent::UpdateMount);
}

}  // namespace halcyon
