/*
 * Ties an entity to one agent of the shared XRVOSimulator. The constructor adds the agent,
 * SetTarget and MoveAgent write the goal and the position into it, and CalculateMovementDelta
 * reads back what was advised. Working out that advice is the simulator's part, not done by these
 * methods.
 */
#include "game/play/world/XRVOController.h"

#include "engine/object/ClassBuilder.h"
#include "game/play/entity/GameEntity.h"
#include "game/play/world/XRVOSimulator.h"

namespace halcyon {

constexpr float kHumanHorizon = 0.5f;

XRVOController::XRVOController(GameEntity& entity) {
    const Ptr<XRVOSimulator> all = XRVOSimulator::GetInstance();
    m_Agent = all->simulator.AddAgent(all->To2D(entity.GetDisplayPosition()));
}

void XRVOController::SetTarget(Vector3 target, float speed, bool isHumanControl) {
    // A default agent supplies the ordinary horizons, so that player control can be switched off
    // again.
    const AvoidanceAgent usual;
    m_Agent->target = XRVOSimulator::GetInstance()->To2D(target);
    m_Agent->desiredSpeed = m_Agent->mostSpeed = speed;
    m_Agent->agentHorizon = isHumanControl ? kHumanHorizon : usual.agentHorizon;
    m_Agent->wallHorizon = isHumanControl ? kHumanHorizon : usual.wallHorizon;
    // The controller's own properties reach the agent here, so a change to them waits for the next
    // SetTarget.
    m_Agent->layer = layer;
    m_Agent->collidesWith = collidesWith;
    m_Agent->priority = priority;
}

void XRVOController::MoveAgent(Vector3 position) {
    m_Agent->position = XRVOSimulator::GetInstance()->To2D(position);
}

Vector3 XRVOController::CalculateMovementDelta(Vector3 position, float seconds) const {
    const Ptr<XRVOSimulator> all = XRVOSimulator::GetInstance();
    const Vector2 from = all->To2D(position);
    // The step is capped at speed times time: a velocity of 4 over 0.05 seconds moves at most 0.2.
    return all->To3D(MoveToward(from, m_Agent->advisedTarget, m_Agent->velocity.Length() * seconds) - from);
}

HALCYON_DESCRIBE(XRVOController) {
    type.Constructor<GameEntity&>()
        .Property("layer", &XRVOController::layer)
        .Property("collidesWith", &XRVOController::collidesWith)
        .Property("priority", &XRVOController::priority)
        .Property("wallAvoidForce", &XRVOController::wallAvoidForce)
        .Property("wallAvoidFalloff", &XRVOController::wallAvoidFalloff)
        .Property("center", &XRVOController::center)
        .Property("debug", &XRVOController::debug);
}

}  // namespace halcyon
