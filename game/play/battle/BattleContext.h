#pragma once

#include <memory>

#include "engine/object/Type.h"
#include "game/play/Forward.h"

namespace halcyon {

/// One stage of a cast: the argument of the events On_Skill_State_Enter and On_Skill_State_Exit.
class BattleContext final : public Counted {
    HALCYON_CLASS(BattleContext, Counted)
public:
    std::shared_ptr<const api::scene::CastSkillNotify> castSkillNotify;
    std::shared_ptr<const api::scene::SkillStage> skillStage;
    int stageIndex = 0;
    bool isLastStage = false;
};

}  // namespace halcyon
