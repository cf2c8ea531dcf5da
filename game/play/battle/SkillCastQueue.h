#pragma once

#include "engine/core/Math.h"
#include "engine/object/Type.h"
#include "game/play/Forward.h"

namespace halcyon {

/// The one press that came a little too early. It waits for half a second of the game's time; a newer one
/// takes its place.
class SkillCastQueue final : public Counted {
    HALCYON_CLASS(SkillCastQueue, Counted)
public:
    void addQueueSkill(int skillId, Vector3 targetPos, Vector3 direction, EntityId targetId);
    int getQueueSkill();  ///< below 0: none waits
    void clearQueue() { m_SkillId = -1; }

    Vector3 GetTargetPos() const { return m_TargetPos; }
    Vector3 GetDirection() const { return m_Direction; }  ///< from the caster to that point
    EntityId GetTargetId() const { return m_TargetId; }

private:
    int m_SkillId = -1;
    Vector3 m_TargetPos, m_Direction;
    EntityId m_TargetId = 0;
    double m_AddTime = 0;
};

}  // namespace halcyon
