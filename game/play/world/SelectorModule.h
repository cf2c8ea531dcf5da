#pragma once

#include "game/play/world/TargetMarker.h"
#include "online/GameBaseModule.h"

namespace halcyon {

/// Whom the player has selected, and the markers that show it. The selection ends when its entity leaves the
/// scene or the select range, and when the own player is teleported.
class SelectorModule final : public GameBaseModule {
    HALCYON_CLASS(SelectorModule, GameBaseModule)
public:
    /// Raises On_Select_Entity on the global bus, also when nothing changes. The released and the dead count
    /// as nobody; one with an Unselectable buff is refused without a word.
    void SetSelectedEntity(GameEntity* target);
    GameEntity* GetSelectedEntity() const;
    void Clear() { SetSelectedEntity(nullptr); }

    /// Whom a skill is being aimed at. It has a marker of its own, and ends when its entity leaves.
    void SetIndicatorTarget(GameEntity* target);

private:
    void OnInit() override;
    void OnDestroy() override;
    void OnEntityLeave(const Value& entity);
    void OnTeleported(const Value&) { Clear(); }

    void MoveMarkersTo(GameEntity* target);
    void CheckRange();

    TargetMarker m_RoleMarker{"Effect/CommonEffect/VFXUi_Select_Foot.prefab", BoneEnum::Foot_Shadow};
    TargetMarker m_OtherMarker{"Effect/CommonEffect/VFXUi_SelectEnemy_Foot.prefab", BoneEnum::Foot_Shadow};
    TargetMarker m_HeadMarker{"Effect/CommonEffect/VFXUi_Select_Head.prefab", BoneEnum::OverHead_NoRotate};
    TargetMarker m_EnemyAimMarker{"SkillIndicators/Selector_Target_Enemy.prefab", BoneEnum::Foot_Shadow};
    TargetMarker m_TeamAimMarker{"SkillIndicators/Selector_Target_Team.prefab", BoneEnum::Foot_Shadow};
    Ref<GameEntity> m_SelectedTarget, m_IndicatorTarget;
    TimedCall m_RangeCheck;  // while somebody is selected
    float m_SelectRange = 1;
};

}  // namespace halcyon
