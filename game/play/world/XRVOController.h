#pragma once

#include <memory>

#include "engine/core/Math.h"
#include "engine/object/Type.h"
#include "game/play/Forward.h"

namespace halcyon {

struct AvoidanceAgent;

/// An entity's agent in the local avoidance.
class XRVOController final : public Counted {
    HALCYON_CLASS(XRVOController, Counted)
public:
    explicit XRVOController(GameEntity& entity);

    /// Under a player's control it looks ahead only briefly.
    void SetTarget(Vector3 target, float speed, bool isHumanControl);
    void MoveAgent(Vector3 position);
    /// The advised step from there, for that time.
    Vector3 CalculateMovementDelta(Vector3 position, float seconds) const;

    int layer = 1, collidesWith = -1;
    float priority = 0.5f;
    // Only stored.
    float wallAvoidForce = 1, wallAvoidFalloff = 1, center = 0;
    bool debug = false;

private:
    std::shared_ptr<AvoidanceAgent> m_Agent;
};

}  // namespace halcyon
