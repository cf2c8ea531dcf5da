/*
 * A behaviour tree action that hands an entity's MoveComponent a target in OnStart and compares
 * positions in OnUpdate until it has arrived; m_Entity and m_TargetPosition carry the state
 * between the two.
 */
#include "game/play/parts/BehaviourActions.h"

#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "game/play/entity/Ground.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/world/EntityModule.h"

namespace halcyon {

namespace {

constexpr Vector3 kDirections[] = {{-1, 0, 0}, {1, 0, 0}, {0, 0, 1}, {0, 0, -1}};
constexpr float kDistance = 10, kNearEnough = 1;

}  // namespace

void MoveToPositionTask::OnStart() {
    // The turn advances before the entity is looked up, so a start without one uses up a direction
    // too: index 5 gives 5 % 4 = 1, east.
    const Vector3 direction = kDirections[m_StepIndex++ % std::size(kDirections)];
    GameEntity* entity = Entities().GetEntity(EntityId(Get(m_EntityId)));
    m_Entity = entity;
    if (!entity) return;
    m_TargetPosition = entity->GetDisplayPosition() + direction * kDistance;
    entity->Get<MoveComponent>()->MoveToTargetPosition(m_TargetPosition);
}

TaskStatus MoveToPositionTask::OnUpdate() {
    const GameEntity* entity = m_Entity.Get();
    if (!entity) {
        XLogger::LogError("MoveToPositionTaskFailedForNullEntity");
        return TaskStatus::Failure;
    }
    // Squares spare the root: 0.9 units away gives 0.81 < 1, success.
    const bool isThere =
        SquaredDistance(entity->GetDisplayPosition(), m_TargetPosition) < kNearEnough * kNearEnough;
    return isThere ? TaskStatus::Success : TaskStatus::Running;
}

HALCYON_DESCRIBE(MoveToPositionTask) {
    type.Constructor<>().Stored("m_EntityId", &MoveToPositionTask::m_EntityId);
}

HALCYON_DESCRIBE(TestAction) {
    type.Constructor<>();
}

}  // namespace halcyon
