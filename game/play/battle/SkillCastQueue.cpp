/*
 * Holds a single skill press with its aim, and lets it lapse by comparing times when it is asked
 * for.
 */
#include "game/play/battle/SkillCastQueue.h"

#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

namespace {
constexpr double kWaitSeconds = 0.5;
}

void SkillCastQueue::addQueueSkill(int skillId, Vector3 targetPos, Vector3 direction, EntityId targetId) {
    m_SkillId = skillId;
    m_TargetPos = targetPos;
    m_Direction = direction;
    m_TargetId = targetId;
    m_AddTime = Clock::Time();
}

// Reading does not use the press up; the caller clears it. Exactly half a second still counts: a
// press at 10.0 is returned at 10.5 and gone at 10.6.
int SkillCastQueue::getQueueSkill() {
    if (m_SkillId > 0 && Clock::Time() - m_AddTime > kWaitSeconds) clearQueue();
    return m_SkillId;
}

HALCYON_DESCRIBE(SkillCastQueue) {
    using Self = SkillCastQueue;
    type.Constructor<>()
        .Property("TargetPos", &Self::GetTargetPos)
        .Property("Direction", &Self::GetDirection)
        .Property("TargetId", &Self::GetTargetId)
        .Method("addQueueSkill", &Self::addQueueSkill)
        .Method("getQueueSkill", &Self::getQueueSkill)
        .Method("clearQueue", &Self::clearQueue);
}

}  // namespace halcyon
