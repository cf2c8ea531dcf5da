#pragma once

#include <cstdint>

#include "engine/scene/Component.h"

namespace halcyon {

/// Leads from a collider that was tapped, at or below its object, back to the entity.
class EntityIdentifier : public Component {
    HALCYON_CLASS(EntityIdentifier, Component)
public:
    std::uint64_t EntityId = 0;
};

}  // namespace halcyon
