/*
 * Describes the battle tables and their rows to scripts. Most bodies are empty; the two that are
 * not add getters that work out a value from the columns of a row.
 */
#include "config/catalogue/BattleTables.h"

#include "config/ConfigFacade.h"
#include "config/table/ScriptRows.h"

namespace halcyon {

HALCYON_TABLE(SkillLvCTable, SkillLvCVO) {}
HALCYON_TABLE(SkillCTable, SkillCVO) {}
HALCYON_TABLE(SkillIndicatorCTable, SkillIndicatorCVO) {
    // With type 3 and the parameters 5 and 2, the attack range is 5 and the area range 2. With
    // type 0 the same 2 means that a target is needed, and the area range is 0.
    type.Method("getAttackRange", &SkillIndicatorCVO::getAttackRange)
        .Method("getAreaRange", &SkillIndicatorCVO::getAreaRange)
        .Method("isNeedTarget", &SkillIndicatorCVO::isNeedTarget)
        .Method("isSearchTarget", &SkillIndicatorCVO::isSearchTarget)
        .Method("isCanFill", &SkillIndicatorCVO::isCanFill)
        .Method("getFillTime", &SkillIndicatorCVO::getFillTime)
        .Method("getFillMaxTime", &SkillIndicatorCVO::getFillMaxTime)
        .Method("getFillMinPercent", &SkillIndicatorCVO::getFillMinPercent)
        .Method("getFillMaxPercent", &SkillIndicatorCVO::getFillMaxPercent)
        .Method("getFillMaxOperation", &SkillIndicatorCVO::getFillMaxOperation);
}
HALCYON_TABLE(SkillMainShowCTable, SkillMainShowCVO) {}
HALCYON_TABLE(SkillAddShowCTable, SkillAddShowCVO) {}
HALCYON_TABLE(SkillElementCTable, SkillElementCVO) {}
HALCYON_TABLE(SkillElementLvCTable, SkillElementLvCVO) {}
HALCYON_TABLE(FightObjectCTable, FightObjectCVO) {
    // Gives the second value of hpBarsNum, or 1 if there are fewer than two.
    type.Method("getShowHpBarRange", &FightObjectCVO::getShowHpBarRange);
}
HALCYON_TABLE(PropertyCTable, PropertyCVO) {}

}  // namespace halcyon
