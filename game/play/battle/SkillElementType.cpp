#include "game/play/battle/SkillElementType.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(SkillElementType) {
    AddIds(type, kIds);
    type.Method("getType", &SkillElementType::getType);
}

}  // namespace halcyon
