/*
 * Gives people-like entities their components and does the last step of filling them. A subclass
 * that overrides OnInitComponents without calling this one goes without these components, and
 * Appear uses the display and the title without a check, so both must have been added before it
 * runs.
 */
#include "game/play/kinds/CharacterEntity.h"

#include "engine/object/ClassBuilder.h"
#include "game/play/battle/ActorSkillComponent.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/fx/AudioComponent.h"
#include "game/play/parts/ActorInteractableComponent.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/MountComponent.h"
#include "game/play/parts/RideComponent.h"
#include "game/play/presentation/ActorDisplayComponent.h"
#include "game/play/presentation/headup/DialogBubbleComponent.h"
#include "game/play/presentation/headup/EmotionComponent.h"
#include "game/play/presentation/headup/FighterTitles.h"
#include "game/play/presentation/headup/HeadUIComponent.h"

namespace halcyon {

void CharacterEntity::OnInitComponents() {
    Add<ActorDisplayComponent>();
    Add<ActorTitleComponent>();
    Add<ActorStateComponent>();
    Add<ActorSkillComponent>();
    Add<BuffComponent>();
    Add<HeadUIComponent>();
    Add<ActorInteractableComponent>();
    Add<DialogBubbleComponent>();
    Add<RideComponent>();
    Add<MountComponent>();
    Add<AudioComponent>();
    Add<EmotionComponent>();
}

void CharacterEntity::Appear(int replacementId, const api::data::PlayerModel& model, int sex,
                             bool isSameJob) {
    Get<ActorDisplayComponent>()->setPlayerModel(replacementId, model, sex, isSameJob);
    // The title was added as ActorTitleComponent and is asked for by its base type here.
    Get<TitleComponent>()->UpdateInfo();
    ChangeState(EntityStateName::IdleState);
}

// It describes nothing of its own, and names no factory for this class.
HALCYON_DESCRIBE(CharacterEntity) {}

}  // namespace halcyon
