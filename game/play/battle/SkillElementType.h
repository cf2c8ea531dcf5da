/*
 * Gives each kind of skill element one number, computed by getType as the big type times 10000
 * plus the small one. The sum is taken in 64 bits, so the multiplication cannot overflow before
 * the result is narrowed to int.
 */
#pragma once

#include "engine/object/Type.h"

namespace halcyon {

/// What a skill element does: the big and the small type of its row in one number.
struct SkillElementType {
    // The ids have to match what getType yields: 4 and 7 make 40007, Freeze. Small types must stay
    // below 10000, or they run into the next big type: 1 and 10001 would give the same 20001 as 2
    // and 1.
    HALCYON_PLAIN(SkillElementType)
    // clang-format off
    HALCYON_IDS(
        HpElementDirect = 10001, SpChangeDirect = 10002, SkillChangeDirect = 10004, KillDirect = 10005,
        Revive = 10006, HpChangeUnDirect = 20001, SpChangeUnDirect = 20002, AddPassiveSkills = 20004,
        PropertyChangeNormal = 30001, ForbidMove = 40001, ForbidSkill = 40002, LockHp = 40003,
        ChangeVisible = 40004, ForceAttack = 40005, ChangeArmorProperty = 40006, Freeze = 40007,
        HitFly = 40008, Sheild = 40009, SuperArmor = 40010, VolumeBig = 40011, Unselectable = 40012,
        Protected = 40013, Dizzy = 40014, Sleepy = 40015, Frozen = 40016, Petrifaction = 40017,
        Paralysis = 40018, Imprison = 40019, Confusion = 40020, Dark = 40021, Poisoning = 40022,
        Bleed = 40023, Burn = 40024, UnReal = 40025, Invincible = 40026, Pureness = 40027, Blindness = 40028,
        CapturePetLock = 40029, Mark = 50001, LockHpMark = 50002, HitBack = 60001, DragForward = 60002)
    // clang-format on

    static int getType(int bigType, int smallType) { return int(std::int64_t(bigType) * 10000 + smallType); }
};

}  // namespace halcyon
