/*
 * Steers discs by turning nearby walls and neighbours into half-planes of allowed velocities and
 * choosing the allowed one nearest to the wish. Update first works out the advice for all agents
 * from their old velocities and writes it back afterwards. For one agent the limits are gathered
 * walls first, then neighbours from near to far, and that order ranks them when not all can be
 * met. The lists of neighbours and limits are scratch that all agents share, so advice is made for
 * one agent at a time.
 */
#include "engine/navigation/Avoidance.h"

#include <algorithm>
#include <cmath>

#include "engine/navigation/Flat.h"

namespace halcyon {
namespace {

Vector2 ToTheRight(Vector2 way) {
    return {way.y, -way.x};
}
Vector2 Shortened(Vector2 way, float most) {
    return way.Length() > most ? way.Normalized() * most : way;
}

}  // namespace

std::shared_ptr<AvoidanceAgent> Avoidance::AddAgent(Vector2 position) {
    std::erase_if(m_Agents, [](const auto& agent) { return agent.use_count() == 1; });
    const auto agent = std::make_shared<AvoidanceAgent>();
    agent->position = agent->target = agent->advisedTarget = position;
    return m_Agents.emplace_back(agent);
}

std::shared_ptr<const Avoidance::Wall> Avoidance::AddWall(Wall wall) {
    std::erase_if(m_Walls, [](const auto& old) { return old.use_count() == 1; });
    return m_Walls.emplace_back(std::make_shared<const Wall>(std::move(wall)));
}

void Avoidance::Update(float seconds) {
    m_SinceStep += seconds;
    if (m_SinceStep < stepSeconds) return;
    // A call takes at most one step and carries over at most one. After 0.5 s with steps of 1/30 s
    // the next call steps again, and the rest is dropped.
    m_SinceStep = std::min(m_SinceStep - stepSeconds, stepSeconds);
    const auto isLetGo = [](const auto& held) { return held.use_count() == 1; };
    std::erase_if(m_Agents, isLetGo);
    std::erase_if(m_Walls, isLetGo);

    m_Advice.clear();  // all go by the velocities of the last step
    for (const auto& agent : m_Agents)
        m_Advice.push_back(Advise(*agent));
    for (std::size_t i = 0; i < m_Agents.size(); ++i) {
        AvoidanceAgent& agent = *m_Agents[i];
        agent.velocity = m_Advice[i];
        agent.advisedTarget =
            agent.position + agent.velocity.Normalized() * (agent.target - agent.position).Length();
    }
}

Vector2 Avoidance::Advise(const AvoidanceAgent& agent) {
    m_Limits.clear();
    LimitByWalls(agent);
    FindNeighbours(agent);
    for (const AvoidanceAgent* other : m_Neighbours)
        m_Limits.push_back(LimitBy(agent, *other));

    // Dividing by the step avoids overshooting: 0.1 from the target, with steps of 1/30 s, the
    // wish is a speed of 3 even where 5 is desired.
    const Vector2 wish = Shortened((agent.target - agent.position) / stepSeconds, agent.desiredSpeed);
    // Whoever is not hindered heads straight for the target. Otherwise, with a bias of 0.1, a wish
    // of (0, 5) becomes (0.5, 5).
    const bool isHindered = std::ranges::any_of(
        m_Limits, [&](const Limit& limit) { return Dot(wish, limit.normal) < limit.least; });
    return NearestAllowed(isHindered ? wish + ToTheRight(wish) * symmetryBias : wish, agent.mostSpeed);
}

void Avoidance::LimitByWalls(const AvoidanceAgent& agent) {
    for (const auto& wall : m_Walls)
        for (std::size_t i = 0; i < wall->size(); ++i) {
            const Vector2 away =
                agent.position -
                ClosestOnSegment((*wall)[i], (*wall)[(i + 1) % wall->size()], agent.position);
            // The speed that uses up the gap in just the horizon: 5 from the wall, radius 2 and
            // horizon 2 give 1.5. At a touch it is 0, which forbids coming nearer but does not
            // push away.
            const float approach = std::max(away.Length() - agent.radius, 0.f) / agent.wallHorizon;
            if (approach < agent.mostSpeed) m_Limits.push_back({away.Normalized(), -approach});
        }
}

void Avoidance::FindNeighbours(const AvoidanceAgent& agent) {
    const auto distance = [&](const AvoidanceAgent* other) {
        return (other->position - agent.position).Length();
    };
    m_Neighbours.clear();
    for (const auto& other : m_Agents) {
        const float reach =
            agent.radius + other->radius + (agent.mostSpeed + other->mostSpeed) * agent.agentHorizon;
        if (other.get() != &agent && (other->layer & agent.collidesWith) && distance(other.get()) < reach)
            m_Neighbours.push_back(other.get());
    }
    // Sorted before the cut, so that the farthest are dropped and the nearest rank first among the
    // limits.
    std::ranges::sort(m_Neighbours, {}, distance);
    m_Neighbours.resize(std::min(m_Neighbours.size(), std::size_t(agent.mostNeighbours)));
}

/// The relative velocities that lead to a touch within the horizon make a cone with a round tip. The limit is
/// its tangent at the point nearest to the present one, of which the agent makes up its share.
Avoidance::Limit Avoidance::LimitBy(const AvoidanceAgent& agent, const AvoidanceAgent& other) const {
    const Vector2 toOther = other.position - agent.position, closing = agent.velocity - other.velocity;
    const float distance = toOther.Length(), both = agent.radius + other.radius;
    const bool isApart = distance > both;
    // Those that overlap are to be apart after one step. At rest, 3 apart with radii of 2 and a
    // step of 1/30 s, the tip's centre is at 90 and its radius 120, so 30 is lacking.
    const float horizon = isApart ? agent.agentHorizon : stepSeconds;
    const Vector2 fromTip = closing - toOther / horizon;

    Vector2 normal = fromTip.Normalized();
    if (normal.SquaredLength() == 0) {  // on the same spot: the one that was there first goes to the right
        // Both agents find the same one in the shared list, so their normals are opposite. Both
        // are in m_Agents, so there is a result.
        const auto first = std::ranges::find_if(
            m_Agents, [&](const auto& held) { return held.get() == &agent || held.get() == &other; });
        normal.x = first->get() == &agent ? 1.f : -1.f;
    }
    float lacking = both / horizon - fromTip.Length();
    if (isApart && Dot(normal, toOther) > -both) {  // nearer to a side than to the tip
        const Vector2 ahead = toOther / distance, right = ToTheRight(ahead);
        const float sine = both / distance;
        // With radii of 4 together and a distance of 5 the sine is 0.8, so the normal points 0.6
        // sideways and 0.8 back. Being apart keeps the root real. Exactly head on, each picks its
        // own right.
        normal = (Dot(fromTip, right) >= 0 ? right : -right) * std::sqrt(1 - sine * sine) - ahead * sine;
        lacking = -Dot(closing, normal);
    }
    // What there is to spare is for both alike: who had no part in it could never turn to the other one.
    const float priorities = agent.priority + other.priority;
    // With priorities 1 and 3 the first makes up 3/4 of what is lacking and the second 1/4.
    const float share = lacking > 0 && priorities > 0 ? other.priority / priorities : 0.5f;
    return {normal, Dot(agent.velocity, normal) + lacking * share};
}

/// Takes one limit after the other. Where the more urgent ones leave no room, one is met as nearly as can be.
Vector2 Avoidance::NearestAllowed(Vector2 wish, float mostSpeed) {
    constexpr float kParallel = 1e-5f;
    Vector2 best = Shortened(wish, mostSpeed);
    // Puts best on the line of this limit where the earlier ones are still met. On failure best
    // stays as it was.
    const auto moveOnto = [&](std::size_t index) {
        const Limit& limit = m_Limits[index];
        if (limit.least > mostSpeed) return false;
        const Vector2 foot = limit.normal * limit.least, along = ToTheRight(limit.normal);
        // The stretch of the line within the speed circle: speed 5 and least 3 leave 4 to each
        // side of the foot. Earlier limits then cut it from either end.
        float most = std::sqrt(std::max(mostSpeed * mostSpeed - limit.least * limit.least, 0.f)),
              least = -most;
        for (std::size_t i = 0; i < index; ++i) {
            const float slope = Dot(along, m_Limits[i].normal),
                        lacking = m_Limits[i].least - Dot(foot, m_Limits[i].normal);
            if (slope > kParallel)
                least = std::max(least, lacking / slope);
            else if (slope < -kParallel)
                most = std::min(most, lacking / slope);
            else if (lacking > 0)
                return false;
        }
        if (least <= most) best = foot + along * std::clamp(Dot(wish, along), least, most);
        return least <= most;
    };

    constexpr int kHalvings = 12;
    for (std::size_t i = 0; i < m_Limits.size(); ++i) {
        Limit& limit = m_Limits[i];
        float met = Dot(best, limit.normal), missed = limit.least;
        if (met >= missed || moveOnto(i)) continue;
        // The bound met can be reached together with all earlier limits, missed cannot. Each
        // halving keeps that, and 12 leave 1/4096 of the gap.
        for (int halving = 0; halving < kHalvings; ++halving) {
            limit.least = (met + missed) / 2;
            (moveOnto(i) ? met : missed) = limit.least;
        }
        // The loosened bound stays in the list, so later limits are weighed against what could be
        // met.
        limit.least = met;
    }
    return best;
}

}  // namespace halcyon
