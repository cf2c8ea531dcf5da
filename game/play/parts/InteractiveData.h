#pragma once

#include "engine/object/Type.h"
#include "game/play/Forward.h"

namespace halcyon {

/// One interaction: who works on what, and when.
class InteractiveData final : public Counted {
    HALCYON_CLASS(InteractiveData, Counted)
public:
    int interactId = 0;  ///< the key of its DeviceInteractCVO; 0: none
    EntityId targetId = 0;
    std::uint64_t startTime = 0, endTime = 0;  ///< ms of the server's clock; without a known end that is 0
    EntityId interactEntityId = 0;             ///< the one who works
};

}  // namespace halcyon
