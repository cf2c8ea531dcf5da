#pragma once

#include "game/play/entity/AbstractEntityComponent.h"

namespace halcyon {

/// The mount that the server says a character has. It is a part of its look; for seats see RideComponent.
class MountComponent final : public AbstractEntityComponent {
    HALCYON_PART(MountComponent, AbstractEntityComponent)
public:
    using Super::Super;

    int GetMountId() const { return m_MountId; }  ///< below 1: none
    void UpdateMount(int mountId);
    void Remount();  ///< the dead lie on the ground until their revival

private:
    int m_MountId = 0;
};

}  // namespace halcyon
