/*
 * Decides whether a step may cross a round wall, and keeps the scene's list of walls in line with
 * whether this one stands. Setting a radius above 0 raises it; a radius of 0 or the release takes
 * it down.
 */
#include "game/play/parts/ObstacleWallComponent.h"

#include "engine/object/ClassBuilder.h"
#include "framework/modules/ModuleManager.h"
#include "game/play/entity/Ground.h"
#include "game/play/world/SceneModule.h"

namespace halcyon {

namespace {

constexpr float kSquaredReach = 4;  // a step from farther out is a leap, and passes

}  // namespace

void ObstacleWallComponent::SetData(float radius, int type) {
    m_RadiusSqr = radius * radius;
    m_ObstacleType = type;
    SetStanding(radius > 0 && !IsRelease());
}

void ObstacleWallComponent::SetStanding(bool stands) {
    // Adding and removing stay in pairs: a wall that only changes its radius or type is not added
    // twice.
    if (std::exchange(m_IsStanding, stands) == stands) return;
    SetEnabled(stands);
    if (const auto scene = Module<SceneModule>())
        stands ? scene->AddObstacleWall(*this) : scene->RemoveObstacleWall(*this);
}

bool ObstacleWallComponent::CheckTraversable(const GameEntity& entity, Vector3 start, Vector3 end) const {
    const GameEntity& wall = GetEntity();
    if (entity.forceId == wall.forceId) return true;
    const Vector3 centre = OnGround(wall.GetDisplayPosition());
    const float from = SquaredDistance(OnGround(start), centre), to = SquaredDistance(OnGround(end), centre);
    // The margin is added to the square: with radius 3 the limit is 9 + 4 = 13, so a step from
    // about 3.6 or farther passes.
    if (from > m_RadiusSqr + kSquaredReach) return true;
    // Both comparisons are strict, so a step that starts or ends exactly on the circle passes.
    if (m_ObstacleType == kKeepsIn) return !(from < m_RadiusSqr && to > m_RadiusSqr);
    if (m_ObstacleType == kKeepsOut) return !(from > m_RadiusSqr && to < m_RadiusSqr);
    return true;
}

HALCYON_DESCRIBE(ObstacleWallComponent) {
    type.Constructor<GameEntity&>()
        .Method("SetData", &ObstacleWallComponent::SetData)
        .Method("CheckTraversable", &ObstacleWallComponent::CheckTraversable);
}

}  // namespace halcyon
