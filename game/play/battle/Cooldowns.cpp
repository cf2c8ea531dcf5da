/*
 * Keeps two maps of records, one by skill group and one by skill id. The setters go through Open,
 * which makes a record at the first use of a key, while the finders never make one and give null
 * for an unknown key.
 */
#include "game/play/battle/Cooldowns.h"

#include <algorithm>
#include <limits>

#include "engine/object/ClassBuilder.h"

namespace halcyon {

namespace {

template <class Record>
Record* FindIn(const std::unordered_map<int, Ptr<Record>>& records, int key) {
    const auto found = records.find(key);
    return found == records.end() ? nullptr : found->second.Get();
}

template <class Record>
Record& Open(std::unordered_map<int, Ptr<Record>>& records, int key) {
    // Indexing adds an empty Ptr for a new key, which the next line fills.
    Ptr<Record>& record = records[key];
    if (!record) record = Make<Record>();
    return *record;
}

}  // namespace

void Cooldowns::Set(int groupId, std::uint64_t endTime, int length) {
    // For an unknown group erase gives 0, so a record with the end time 0 is stored, which
    // GetTimeLeft reads as no time left.
    if (endTime == 0 && m_ByGroup.erase(groupId)) return;
    SkillCD& cooldown = Open(m_ByGroup, groupId);
    cooldown.skillGroupId = groupId;
    cooldown.last = length;
    cooldown.endTime = endTime;
}

SkillCD* Cooldowns::Find(int groupId) const {
    return FindIn(m_ByGroup, groupId);
}

int Cooldowns::GetTimeLeft(int groupId, std::uint64_t now) const {
    const SkillCD* cooldown = Find(groupId);
    // Tested first, since the unsigned subtraction below would wrap. An end of 5000 at 3800 leaves
    // 1200.
    if (!cooldown || now >= cooldown->endTime) return 0;
    return int(std::min<std::uint64_t>(cooldown->endTime - now, std::numeric_limits<int>::max()));
}

SkillChargePointVo& Cooldowns::SetPoints(int skillId, int points, std::uint64_t lastRecoverTime) {
    SkillChargePointVo& charge = Open(m_Points, skillId);
    charge.skillId = skillId;
    charge.point = points;
    charge.lastRecoverTime = lastRecoverTime;
    return charge;
}

SkillChargePointVo* Cooldowns::FindPoints(int skillId) const {
    return FindIn(m_Points, skillId);
}

HALCYON_DESCRIBE(SkillCD) {
    type.Constructor<>()
        .Property("skillGroupId", &SkillCD::skillGroupId)
        .Property("last", &SkillCD::last)
        .Property("endTime", &SkillCD::endTime);
}

HALCYON_DESCRIBE(SkillChargePointVo) {
    type.Constructor<>()
        .Property("skillId", &SkillChargePointVo::skillId)
        .Property("point", &SkillChargePointVo::point)
        .Property("lastRecoverTime", &SkillChargePointVo::lastRecoverTime);
}

}  // namespace halcyon
