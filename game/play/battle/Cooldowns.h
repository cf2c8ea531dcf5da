#pragma once

#include <cstdint>
#include <unordered_map>

#include "engine/object/Type.h"

namespace halcyon {

class SkillCD final : public Counted {
    HALCYON_CLASS(SkillCD, Counted)
public:
    int skillGroupId = 0;
    int last = 0;  ///< its whole length
    std::uint64_t endTime = 0;
};

class SkillChargePointVo final : public Counted {
    HALCYON_CLASS(SkillChargePointVo, Counted)
public:
    int skillId = 0;
    int point = 0;
    std::uint64_t lastRecoverTime = 0;
};

/// Our copy of what the server counts for the own player: cooldowns by skill group, charge points by skill.
/// Nothing advances by itself. Times are milliseconds of the server's clock. A record stays the same object
/// when it changes, so scripts may keep it.
class Cooldowns {
public:
    /// The end time 0 takes away one that is known.
    void Set(int groupId, std::uint64_t endTime, int length);
    SkillCD* Find(int groupId) const;
    int GetTimeLeft(int groupId, std::uint64_t now) const;

    SkillChargePointVo& SetPoints(int skillId, int points, std::uint64_t lastRecoverTime);
    SkillChargePointVo* FindPoints(int skillId) const;

    std::uint64_t globalEndTime = 0;  ///< of the pause that the skills `withGlobalCD` share

private:
    std::unordered_map<int, Ptr<SkillCD>> m_ByGroup;
    std::unordered_map<int, Ptr<SkillChargePointVo>> m_Points;
};

}  // namespace halcyon
