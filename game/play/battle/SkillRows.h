#pragma once

#include "config/catalogue/BattleTables.h"
#include "game/play/battle/SkillDefine.h"

namespace halcyon {

/// A skill id names one level of a skill. That row leads to the skill's, and this one to its indicator's.
struct SkillRows {
    static SkillRows Of(int skillId);  ///< a missing row is an Error

    const SkillLvCVO& level;
    const SkillCVO& skill;
    const SkillIndicatorCVO& indicator;
};

// Nothing where the chain breaks off.
const SkillCVO* FindSkill(int skillId);
const SkillIndicatorCVO* FindIndicator(int skillId);
const SkillElementCVO* FindElement(int elementId);  ///< an element id names a level too

bool IsNormalAttack(int skillId);

}  // namespace halcyon
