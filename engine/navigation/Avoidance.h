#pragma once

#include <memory>
#include <vector>

#include "engine/core/Math.h"

namespace halcyon {

/// A disc that wants to get somewhere. Its owner moves it, as far as the last step has advised.
struct AvoidanceAgent {
    Vector2 position, target;
    float desiredSpeed = 0, mostSpeed = 0;
    float radius = 2;
    float agentHorizon = 10, wallHorizon = 2;  ///< seconds for which its way must be free
    int mostNeighbours = 10;
    int layer = 1, collidesWith = -1;  ///< bits
    float priority = 0.5f;             ///< of two, the one with less gives way more

    // The advice
    Vector2 velocity;
    Vector2 advisedTarget;  ///< the velocity's way, as far off as the target
};

/// Advises agents of velocities with which they pass each other and keep off walls. Each gives way for its
/// share and relies on the others for theirs. Agents and walls count as long as somebody holds them.
class Avoidance {
public:
    using Wall = std::vector<Vector2>;  ///< a closed line

    std::shared_ptr<AvoidanceAgent> AddAgent(Vector2 position);
    std::shared_ptr<const Wall> AddWall(Wall wall);

    /// Takes a step when one is due.
    void Update(float seconds);

    float stepSeconds = 1 / 30.f;
    float symmetryBias = 0.1f;  ///< how much all keep to the right, so that two who meet head on get past

private:
    /// Allows the velocities v with Dot(v, normal) >= least.
    struct Limit {
        Vector2 normal;
        float least;
    };

    Vector2 Advise(const AvoidanceAgent& agent);
    void LimitByWalls(const AvoidanceAgent& agent);
    void FindNeighbours(const AvoidanceAgent& agent);
    Limit LimitBy(const AvoidanceAgent& agent, const AvoidanceAgent& other) const;
    Vector2 NearestAllowed(Vector2 wish, float mostSpeed);

    std::vector<std::shared_ptr<AvoidanceAgent>> m_Agents;
    std::vector<std::shared_ptr<const Wall>> m_Walls;
    float m_SinceStep = 0;

    std::vector<const AvoidanceAgent*> m_Neighbours;
    std::vector<Limit> m_Limits;  // the most urgent first
    std::vector<Vector2> m_Advice;
};

}  // namespace halcyon
