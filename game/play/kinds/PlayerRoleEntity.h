#pragma once

#include "game/play/kinds/RoleEntity.h"

namespace halcyon {

/// The own player. It moves by local input, and the camera and the view of the others go with it.
class PlayerRoleEntity final : public RoleEntity {
    HALCYON_CLASS(PlayerRoleEntity, RoleEntity)
public:
    static constexpr int kEntityType = GameEntityType::PlayerRoleEntity;
    using Super::Super;

    void UpdateBaseLevel(int level) override { m_BaseLevel = level; }

    MasterMoveComponent* GetMasterMoveComponent() const { return m_MasterMoveComponent; }
    FollowComponent* GetFollowComponent() const { return m_FollowComponent; }
    ActorInteractableComponent* GetActorInteractableComponent() const { return m_ActorInteractableComponent; }

private:
    void OnInitComponents() override;
    void OnInitEntity() override;

    MasterMoveComponent* m_MasterMoveComponent = nullptr;
    FollowComponent* m_FollowComponent = nullptr;
    ActorInteractableComponent* m_ActorInteractableComponent = nullptr;
};

}  // namespace halcyon
