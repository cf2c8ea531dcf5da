#pragma once

#include "engine/object/Type.h"

namespace halcyon {

// clang-format off
/// The ids of battle attributes.
HALCYON_ID_CLASS(DP_BattleAttr,
    strength = 1, intelligence = 2, vitality = 3, agility = 4, dexterity = 5, luck = 6, maxHp = 7, maxSp = 8,
    attackSpeed = 9, cdReduce = 10, physicalAttack = 11, magicalAttack = 12, physicalDefense = 13,
    magicDefense = 14, physicPenetration = 15, magicPenetration = 16, criticalStrike = 17, toughness = 18,
    dodge = 19, hit = 20, realPhysicAttack = 21, realPhysicDefense = 22, realMagicAttack = 23,
    realMagicDefense = 24, maxWeight = 25, moveSpeed = 26, maxHpPercent = 27, maxSpPercent = 28,
    finalAttackSpeed = 29, finalCdReduce = 30, physicalAttackPercent = 31, magicalAttackPercent = 32,
    finalPhysicDefense = 33, finalMagicDefense = 34, finalPhysicPenetration = 35,
    finalMagicPenetration = 36, finalCriticalStrike = 37, finalToughness = 38, finalHit = 39,
    finalDodge = 40, finalRealPhysicAttack = 41, finalRealPhysicDefense = 42, finalRealMagicAttack = 43,
    finalRealMagicDefense = 44, lifeSteal = 45, spellLifeSteal = 46, physicRebound = 47, magicRebound = 48,
    stateExertProlonging = 49, negativeStateReduce = 50, healedAmplification = 51,
    healAmplification = 52, recoverHP = 53, recoverSp = 54, additionalRange = 141)
// clang-format on

}  // namespace halcyon
