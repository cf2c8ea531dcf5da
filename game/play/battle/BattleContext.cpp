/*
 * Registers the record of one cast stage with the object system, so that it can be made without
 * arguments and its four fields reached by name.
 */
#include "game/play/battle/BattleContext.h"

#include "api/client/scene_battle.pb.h"
#include "engine/object/ClassBuilder.h"
#include "scripted/messages/ConvertMessage.h"

namespace halcyon {

HALCYON_DESCRIBE(BattleContext) {
    type.Constructor<>()
        .Property("castSkillNotify", &BattleContext::castSkillNotify)
        .Property("skillStage", &BattleContext::skillStage)
        .Property("stageIndex", &BattleContext::stageIndex)
        .Property("isLastStage", &BattleContext::isLastStage);
}

}  // namespace halcyon
