/*
 * Stores the mount id and passes changes of it to the display, if there is one.
 */
#include "game/play/parts/MountComponent.h"

#include "engine/object/ClassBuilder.h"
#include "game/play/battle/FightUtil.h"
#include "game/play/presentation/DisplayComponent.h"

namespace halcyon {

void MountComponent::UpdateMount(int mountId) {
    if (std::exchange(m_MountId, mountId) != mountId) Remount();
}

void MountComponent::Remount() {
    DisplayComponent* display = GetEntity().Get<DisplayComponent>();
    // A change while dead is only stored, so Remount() has to be called after the revival to show
    // it.
    if (!display || IsDead(GetEntity())) return;
    m_MountId > 0 ? display->MountOn(m_MountId) : display->MountOff();
}

HALCYON_DESCRIBE(MountComponent) {
    type.Constructor<GameEntity&>()
        .Property("MountId", &MountComponent::GetMountId)
        .Method("UpdateMount", &MountComponent::UpdateMount);
}

}  // namespace halcyon
