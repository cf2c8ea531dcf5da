#include "config/catalogue/BattleTables.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE_ROW(SkillLvCVO)
HALCYON_DESCRIBE_ROW(SkillCVO)
HALCYON_DESCRIBE(SkillIndicatorCVO) {
    DescribeColumns(type)
        .Method("getAttackRange", &SkillIndicatorCVO::getAttackRange)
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
HALCYON_DESCRIBE_ROW(SkillMainShowCVO)
HALCYON_DESCRIBE_ROW(SkillAddShowCVO)
HALCYON_DESCRIBE_ROW(SkillElementCVO)
HALCYON_DESCRIBE_ROW(SkillElementLvCVO)
HALCYON_DESCRIBE(FightObjectCVO) {
    DescribeColumns(type).Method("getShowHpBarRange", &FightObjectCVO::getShowHpBarRange);
}
HALCYON_DESCRIBE_ROW(PropertyCVO)

}  // namespace halcyon
