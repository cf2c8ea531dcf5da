/*
 * Registers the four stage names as constants, each name being its own value.
 */
#include "game/play/battle/SkillDefine.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(SkillStageName) {
    for (const char* name : {SingStage, CastStage, ChannelStage, FillStage})
        type.Constant(name, name);
}

}  // namespace halcyon
