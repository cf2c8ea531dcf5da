#include "game/play/kinds/CharacterEntity.h"

#include "engine/object/ClassBuilder.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/entity/ActorStateComponent.h"

namespace halcyon {

void CharacterEntity::OnInitComponents() {
    // AWAIT(display): m_DisplayComponent = Add<ActorDisplayComponent>(ComponentDefine::DisplayComponent);
    // AWAIT(objects): m_TitleComponent = Add<ActorTitleComponent>(ComponentDefine::TitleComponent);
    m_StateComponent = Add<ActorStateComponent>(ComponentDefine::ActorStateComponent);
    m_BuffComponent = Add<BuffComponent>(ComponentDefine::BuffComponent);
    // AWAIT(objects): m_HeadUIComponent = Add<HeadUIComponent>(ComponentDefine::HeadUIComponent);
    // AWAIT(objects): Add<ActorInteractableComponent>(ComponentDefine::ActorInteractableComponent);
    // AWAIT(objects): Add<DialogBubbleComponent>(ComponentDefine::DialogBubbleComponent);
    // AWAIT(objects): Add<RideComponent>(ComponentDefine::RideComponent);
    // AWAIT(objects): Add<MountComponent>(ComponentDefine::MountComponent);
    // AWAIT(display): m_AudioComponent = Add<AudioComponent>(ComponentDefine::AudioComponent);
    // AWAIT(objects): m_EmotionComponent = Add<EmotionComponent>(ComponentDefine::EmotionComponent);
}

void CharacterEntity::Appear(int replacementId, const api::data::PlayerModel& model, int sex,
                             bool isSameJob) {
    // AWAIT(display): static_cast<ActorDisplayComponent*>(m_DisplayComponent)->setPlayerModel(replacementId,
    // model, sex, isSameJob); AWAIT(objects): m_TitleComponent->UpdateInfo();
    ChangeState(EntityStateName::IdleState);
}

HALCYON_DESCRIBE(CharacterEntity) {}

}  // namespace halcyon
