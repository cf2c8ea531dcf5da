/*
 * Publishes the component keys and state names as constants, from the same lists that declare
 * them.
 */
#include "game/play/entity/EntityDefine.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

// The constant is named by the identifier but holds key.name, so AudioComponent yields
// "AudioComponenet". That key is outside the list and is added by hand.
#define HALCYON_KEY(key) type.Constant(#key, key.name);
#define HALCYON_CONSTANT(name) type.Constant(#name, name);

HALCYON_DESCRIBE(ComponentDefine){HALCYON_COMPONENT_KEYS(HALCYON_KEY) HALCYON_KEY(AudioComponent)}

HALCYON_DESCRIBE(EntityStateName) {
    HALCYON_ENTITY_STATES(HALCYON_CONSTANT);
}

}  // namespace halcyon
