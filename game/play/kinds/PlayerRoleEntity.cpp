#include "game/play/kinds/PlayerRoleEntity.h"

#include "engine/object/ClassBuilder.h"
#include "game/play/battle/ActorSkillComponent.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/battle/LockTargetComponent.h"
#include "game/play/battle/indicators/SkillIndicatorComponent.h"
#include "game/play/entity/ActorInteractableComponent.h"
#include "game/play/entity/ActorStateComponent.h"
#include "game/play/entity/AutoPathComponent.h"
#include "game/play/entity/FollowComponent.h"
#include "game/play/entity/MasterMoveComponent.h"
#include "game/play/entity/MountComponent.h"
#include "game/play/entity/MoveComponent.h"
#include "game/play/entity/PlotStateComponent.h"
#include "game/play/entity/RideComponent.h"
#include "game/play/fx/ActionAudioComponent.h"
#include "game/play/fx/AudioComponent.h"
#include "game/play/presentation/ActorDisplayComponent.h"
#include "game/play/presentation/headup/DialogBubbleComponent.h"
#include "game/play/presentation/headup/EmotionComponent.h"
#include "game/play/presentation/headup/FighterTitles.h"
#include "game/play/presentation/headup/HeadUIComponent.h"
#include "game/play/world/AOIComponent.h"

namespace halcyon {

void PlayerRoleEntity::OnInitComponents() {
    m_DisplayComponent = Add<ActorDisplayComponent>(ComponentDefine::DisplayComponent);
    m_AutoPathComponent = Add<AutoPathComponent>(ComponentDefine::AutoPathComponent);
    m_MasterMoveComponent = Add<MasterMoveComponent>(ComponentDefine::MasterMoveComponent);
    m_BuffComponent = Add<BuffComponent>(ComponentDefine::BuffComponent);
    m_StateComponent = Add<ActorStateComponent>(ComponentDefine::ActorStateComponent);
    m_SkillComponent = Add<ActorSkillComponent>(ComponentDefine::ActorSkillComponent);
    m_SkillIndicatorComponent = Add<SkillIndicatorComponent>(ComponentDefine::SkillIndicatorComponent);
    m_TitleComponent = Add<ActorTitleComponent>(ComponentDefine::TitleComponent);
    m_HeadUIComponent = Add<HeadUIComponent>(ComponentDefine::HeadUIComponent);
    m_ActorInteractableComponent =
        Add<ActorInteractableComponent>(ComponentDefine::ActorInteractableComponent);
    Add<DialogBubbleComponent>(ComponentDefine::DialogBubbleComponent);
    Add<RideComponent>(ComponentDefine::RideComponent);
    m_FollowComponent = Add<FollowComponent>(ComponentDefine::FollowMasterComponent);
    m_LockTargetComponent = Add<LockTargetComponent>(ComponentDefine::LockTargetComponent);
    m_EmotionComponent = Add<EmotionComponent>(ComponentDefine::EmotionComponent);
    Add<PlotStateComponent>(ComponentDefine::PlotStateComponent);
    Add<MountComponent>(ComponentDefine::MountComponent);
    m_AudioComponent = Add<AudioComponent>(ComponentDefine::AudioComponent);
    Add<PlayerActionAudioComponent>(ComponentDefine::ActionAudioComponent);

    m_DisplayComponent->IsCameraFollow = true;
    m_AoiComponent->ScanWithCamera(true);
}

void PlayerRoleEntity::OnInitEntity() {
    m_MoveComponent->SetSyncServerMoveData(false);
}

void PlayerRoleEntity::ShowIndicator(int skillId) {
    m_SkillIndicatorComponent->ShowIndicator(skillId);
}

void PlayerRoleEntity::SetIndicatorDirectionOrAim(Vector2 direction, bool worldSpace) {
    m_SkillIndicatorComponent->SetDirectionOrAim(direction, worldSpace, false);
}

void PlayerRoleEntity::IndicatorEnabled(bool isValid) {
    m_SkillIndicatorComponent->SetEffective(isValid);
}

void PlayerRoleEntity::HideIndicator() {
    m_SkillIndicatorComponent->HideIndicator();
}

HALCYON_DESCRIBE(PlayerRoleEntity) {
    type.Factory(&MakeEntity<PlayerRoleEntity>)
        .Method("ShowIndicator", &PlayerRoleEntity::ShowIndicator)
        .Method("SetIndicatorDirectionOrAim", &PlayerRoleEntity::SetIndicatorDirectionOrAim, false)
        .Method("IndicatorEnabled", &PlayerRoleEntity::IndicatorEnabled)
        .Method("HideIndicator", &PlayerRoleEntity::HideIndicator)
        .Property("skillIndicatorComponent", &PlayerRoleEntity::GetSkillIndicatorComponent)
        .Property("masterMoveComponent", &PlayerRoleEntity::GetMasterMoveComponent)
        .Property("lockTargetComponent", &PlayerRoleEntity::GetLockTargetComponent)
        .Property("followComponent", &PlayerRoleEntity::GetFollowComponent);
    type.Property("actorInteractableComponent", &PlayerRoleEntity::GetActorInteractableComponent);
}

}  // namespace halcyon
