/*
 * Describes the entity's id as a property of the component's type.
 */
#include "game/stage/avatar/EntityIdentifier.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(EntityIdentifier) {
    type.Property("EntityId", &EntityIdentifier::EntityId);
}

}  // namespace halcyon
