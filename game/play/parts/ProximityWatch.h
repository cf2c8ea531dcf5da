#pragma once

#include "game/play/entity/GameEntity.h"

namespace halcyon {

/// Tells the game when a boss or an object of common state comes near the own player, and when it is far
/// again or gone. It knows one of each at a time.
class ProximityWatch {
public:
    void Update(Vector3 position);

private:
    void Scan(Vector3 position, bool wantsBoss, bool wantsObject);

    // Held: the event of its leaving names the object, also after its release.
    Ptr<GameEntity> m_BossEntity, m_CommonStateNPCEntity;
    float m_BossLeaveDistance = 0;
};

}  // namespace halcyon
