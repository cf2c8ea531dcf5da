/*
 * Registers the element ids and the function that computes them.
 */
#include "game/play/battle/SkillElementType.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(SkillElementType) {
    type.AddIds(kIds);
    type.Method("getType", &SkillElementType::getType);
}

}  // namespace halcyon
