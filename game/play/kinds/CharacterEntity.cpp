#include "game/play/kinds/CharacterEntity.h"

#include "engine/object/ClassBuilder.h"
#include "game/play/battle/ActorSkillComponent.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/entity/ActorInteractableComponent.h"
#include "game/play/entity/ActorStateComponent.h"
#include "game/play/entity/MountComponent.h"
#include "game/play/entity/RideComponent.h"
#include "game/play/fx/AudioComponent.h"
#include "game/play/presentation/ActorDisplayComponent.h"
#include "game/play/presentation/headup/DialogBubbleComponent.h"
#include "game/play/presentation/headup/EmotionComponent.h"
#include "game/play/presentation/headup/FighterTitles.h"
#include "game/play/presentation/headup/HeadUIComponent.h"

namespace halcyon {

void CharacterEntity::OnInitComponents() {
    m_DisplayComponent = Add<ActorDisplayComponent>(ComponentDefine::DisplayComponent);
    m_TitleComponent = Add<ActorTitleComponent>(ComponentDefine::TitleComponent);
    m_StateComponent = Add<ActorStateComponent>(ComponentDefine::ActorStateComponent);
    m_SkillComponent = Add<ActorSkillComponent>(ComponentDefine::ActorSkillComponent);
    m_BuffComponent = Add<BuffComponent>(ComponentDefine::BuffComponent);
    m_HeadUIComponent = Add<HeadUIComponent>(ComponentDefine::HeadUIComponent);
    Add<ActorInteractableComponent>(ComponentDefine::ActorInteractableComponent);
    Add<DialogBubbleComponent>(ComponentDefine::DialogBubbleComponent);
    Add<RideComponent>(ComponentDefine::RideComponent);
    Add<MountComponent>(ComponentDefine::MountComponent);
    m_AudioComponent = Add<AudioComponent>(ComponentDefine::AudioComponent);
    m_EmotionComponent = Add<EmotionComponent>(ComponentDefine::EmotionComponent);
}

void CharacterEntity::Appear(int replacementId, const api::data::PlayerModel& model, int sex,
                             bool isSameJob) {
    static_cast<ActorDisplayComponent*>(m_DisplayComponent)
        ->setPlayerModel(replacementId, model, sex, isSameJob);
    m_TitleComponent->UpdateInfo();
    ChangeState(EntityStateName::IdleState);
}

HALCYON_DESCRIBE(CharacterEntity) {}

}  // namespace halcyon
