/*
 * Follows ids from one config table to the next, from a level row to its group and on to the
 * indicator, giving null as soon as a row is missing.
 */
#include "game/play/battle/SkillRows.h"

#include <string>

#include "config/ConfigFacade.h"
#include "engine/core/Error.h"

namespace halcyon {

const SkillCVO* FindSkill(int skillId) {
    const SkillLvCVO* level = GetTable<SkillLvCTable>().getByID(skillId);
    return level ? GetTable<SkillCTable>().getByID(level->SkillGroup) : nullptr;
}

const SkillIndicatorCVO* FindIndicator(int skillId) {
    const SkillCVO* skill = FindSkill(skillId);
    return skill ? GetTable<SkillIndicatorCTable>().getByID(skill->IndicatorId) : nullptr;
}

const SkillElementCVO* FindElement(int elementId) {
    const SkillElementLvCVO* level = GetTable<SkillElementLvCTable>().getByID(elementId);
    return level ? GetTable<SkillElementCTable>().getByID(level->GroupId) : nullptr;
}

// The indicator is found only by way of the level and the skill, so once it is there the other two
// lookups can be dereferenced.
SkillRows SkillRows::Of(int skillId) {
    const SkillIndicatorCVO* indicator = FindIndicator(skillId);
    if (!indicator) throw Error("Missing: a row of the skill " + std::to_string(skillId));
    return {*GetTable<SkillLvCTable>().getByID(skillId), *FindSkill(skillId), *indicator};
}

// An id without rows counts as no normal attack.
bool IsNormalAttack(int skillId) {
    const SkillCVO* skill = FindSkill(skillId);
    return skill && skill->SkillCastType == SkillCastType::Attack;
}

}  // namespace halcyon
