/*
 * Registers both scroll directions by name, so that described settings can refer to them.
 */
#include "ui/list/Movement.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE_PLAIN_AS(Movement, "XRingList.Movement") {
    type.Name("Horizontal", Movement::Horizontal).Name("Vertical", Movement::Vertical);
}

}  // namespace halcyon
