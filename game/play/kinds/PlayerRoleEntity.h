#pragma once

#include "game/play/kinds/RoleEntity.h"

namespace halcyon {

/// The own player. It moves by local input, and the camera and the view of the others go with it.
class PlayerRoleEntity final : public RoleEntity {
    HALCYON_CLASS(PlayerRoleEntity, RoleEntity)
public:
    static const int kEntityType;
    using Super::Super;

    void UpdateBaseLevel(int level) override { m_BaseLevel = level; }

    // Aiming a skill; see SkillIndicatorComponent
    void ShowIndicator(int skillId);
    void SetIndicatorDirectionOrAim(Vector2 direction, bool worldSpace);
    void IndicatorEnabled(bool isValid);
    void HideIndicator();

private:
    void OnInitComponents() override;
    void OnInitEntity() override;
};

}  // namespace halcyon
