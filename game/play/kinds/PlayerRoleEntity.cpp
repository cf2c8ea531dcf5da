#include "game/play/kinds/PlayerRoleEntity.h"

#include "engine/object/ClassBuilder.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/entity/ActorStateComponent.h"
#include "game/play/entity/AutoPathComponent.h"
#include "game/play/entity/FollowComponent.h"
#include "game/play/entity/MasterMoveComponent.h"
#include "game/play/entity/MoveComponent.h"
#include "game/play/world/AOIComponent.h"

namespace halcyon {

void PlayerRoleEntity::OnInitComponents() {
    // AWAIT(display): m_DisplayComponent = Add<ActorDisplayComponent>(ComponentDefine::DisplayComponent);
    m_AutoPathComponent = Add<AutoPathComponent>(ComponentDefine::AutoPathComponent);
    m_MasterMoveComponent = Add<MasterMoveComponent>(ComponentDefine::MasterMoveComponent);
    m_BuffComponent = Add<BuffComponent>(ComponentDefine::BuffComponent);
    m_StateComponent = Add<ActorStateComponent>(ComponentDefine::ActorStateComponent);
    // AWAIT(objects): m_TitleComponent = Add<ActorTitleComponent>(ComponentDefine::TitleComponent);
    // AWAIT(objects): m_HeadUIComponent = Add<HeadUIComponent>(ComponentDefine::HeadUIComponent);
    // AWAIT(objects): m_ActorInteractableComponent =
    // Add<ActorInteractableComponent>(ComponentDefine::ActorInteractableComponent); AWAIT(objects):
    // Add<DialogBubbleComponent>(ComponentDefine::DialogBubbleComponent); AWAIT(objects):
    // Add<RideComponent>(ComponentDefine::RideComponent);
    m_FollowComponent = Add<FollowComponent>(ComponentDefine::FollowMasterComponent);
    // AWAIT(objects): m_EmotionComponent = Add<EmotionComponent>(ComponentDefine::EmotionComponent);
    // AWAIT(objects): Add<PlotStateComponent>(ComponentDefine::PlotStateComponent);
    // AWAIT(objects): Add<MountComponent>(ComponentDefine::MountComponent);
    // AWAIT(display): m_AudioComponent = Add<AudioComponent>(ComponentDefine::AudioComponent);
    // AWAIT(display): Add<PlayerActionAudioComponent>(ComponentDefine::ActionAudioComponent);

    // AWAIT(display): m_DisplayComponent->m_IsCameraFollow = true;
    m_AoiComponent->ScanWithCamera(true);
}

void PlayerRoleEntity::OnInitEntity() {
    m_MoveComponent->SetSyncServerMoveData(false);
}

HALCYON_DESCRIBE(PlayerRoleEntity) {
    type.Factory(&MakeEntity<PlayerRoleEntity>)
        .Property("masterMoveComponent", &PlayerRoleEntity::GetMasterMoveComponent)
        .Property("followComponent", &PlayerRoleEntity::GetFollowComponent);
    // AWAIT(objects): type.Property("actorInteractableComponent",
    // &PlayerRoleEntity::GetActorInteractableComponent);
}

}  // namespace halcyon
