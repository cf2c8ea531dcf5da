#pragma once

#include "engine/behaviour/BehaviourTree.h"
#include "game/play/entity/GameEntity.h"

namespace halcyon {

/// Sends an entity ten units away, and succeeds when it is there: west, east, north and south by turns.
class MoveToPositionTask final : public BehaviourAction {
    HALCYON_CLASS(MoveToPositionTask, BehaviourAction)
public:
    void OnStart() override;
    TaskStatus OnUpdate() override;

private:
    SharedInt m_EntityId{"ID"};
    Ref<GameEntity> m_Entity;
    Vector3 m_TargetPosition;
    std::size_t m_StepIndex = 0;
};

/// Does nothing.
class TestAction final : public BehaviourAction {
    HALCYON_CLASS(TestAction, BehaviourAction)
};

}  // namespace halcyon
