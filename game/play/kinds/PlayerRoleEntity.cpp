/*
 * Equips the own player's entity and passes skill aiming on to its indicator. Beyond what makes up
 * a fighter, it gets the parts for local control: own movement, automatic paths, following, target
 * lock and skill indicators. Setup has two steps, driven by EntityMaker::Assemble:
 * OnInitComponents adds the parts and ties the camera to them, and OnInitEntity sets the movement
 * mode once all of them have run Add. The aiming methods keep no state here; it all lives in
 * SkillIndicatorComponent.
 */
#include "game/play/kinds/PlayerRoleEntity.h"

#include "engine/object/ClassBuilder.h"
#include "framework/modules/ModuleManager.h"
#include "game/play/battle/ActorSkillComponent.h"
#include "game/play/battle/BattleModule.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/battle/LockTargetComponent.h"
#include "game/play/battle/indicators/SkillIndicatorComponent.h"
#include "game/play/entity/GameEntityType.h"
#include "game/play/fx/ActionAudioComponent.h"
#include "game/play/fx/AudioComponent.h"
#include "game/play/kinds/MakeEntity.h"
#include "game/play/parts/ActorInteractableComponent.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/AutoPathComponent.h"
#include "game/play/parts/FollowComponent.h"
#include "game/play/parts/MasterMoveComponent.h"
#include "game/play/parts/MountComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/parts/PlotStateComponent.h"
#include "game/play/parts/RideComponent.h"
#include "game/play/presentation/ActorDisplayComponent.h"
#include "game/play/presentation/headup/DialogBubbleComponent.h"
#include "game/play/presentation/headup/EmotionComponent.h"
#include "game/play/presentation/headup/FighterTitles.h"
#include "game/play/presentation/headup/HeadUIComponent.h"
#include "game/play/world/AOIComponent.h"

namespace halcyon {

const int PlayerRoleEntity::kEntityType = GameEntityType::PlayerRoleEntity;

// The list stands in full: the base class's OnInitComponents is not called, so a component added
// for other players has to be added here too if the own player needs it.
void PlayerRoleEntity::OnInitComponents() {
    Add<ActorDisplayComponent>();
    Add<AutoPathComponent>();
    Add<MasterMoveComponent>();
    Add<BuffComponent>();
    Add<ActorStateComponent>();
    Add<ActorSkillComponent>();
    Add<SkillIndicatorComponent>();
    Add<ActorTitleComponent>();
    Add<HeadUIComponent>();
    Add<ActorInteractableComponent>();
    Add<DialogBubbleComponent>();
    Add<RideComponent>();
    Add<FollowComponent>();
    Add<LockTargetComponent>();
    Add<EmotionComponent>();
    Add<PlotStateComponent>();
    Add<MountComponent>();
    Add<AudioComponent>();
    Add<PlayerActionAudioComponent>();

    Get<DisplayComponent>()->IsCameraFollow = true;
    // AOIComponent is not in the list above because Assemble adds it, with MoveComponent and
    // HPComponent, before this method runs.
    Get<AOIComponent>()->ScanWithCamera(true);
}

// Runs after each component's Add and before its Start, so the flag is in place when MoveComponent
// starts. It is true only if a BattleModule exists and is in auto fight at this moment; without
// the module it is false. This reads the mode once, so a later switch of auto fight has to reach
// MoveComponent by another way.
void PlayerRoleEntity::OnInitEntity() {
    const Ptr<BattleModule> battle = Module<BattleModule>();
    Get<MoveComponent>()->SetSyncServerMoveData(battle && battle->IsAutoFight());
}

void PlayerRoleEntity::ShowIndicator(int skillId) {
    Get<SkillIndicatorComponent>()->ShowIndicator(skillId);
}

// The component's third argument is fixed to false here; only code that holds the component itself
// can pass another value.
void PlayerRoleEntity::SetIndicatorDirectionOrAim(Vector2 direction, bool worldSpace) {
    Get<SkillIndicatorComponent>()->SetDirectionOrAim(direction, worldSpace, false);
}

// This changes only whether the indicator counts as effective. Showing and hiding it are separate
// calls.
void PlayerRoleEntity::IndicatorEnabled(bool isValid) {
    Get<SkillIndicatorComponent>()->SetEffective(isValid);
}

void PlayerRoleEntity::HideIndicator() {
    Get<SkillIndicatorComponent>()->HideIndicator();
}

HALCYON_DESCRIBE(PlayerRoleEntity) {
    type.Factory(&MakeEntity<PlayerRoleEntity>)
        .Method("ShowIndicator", &PlayerRoleEntity::ShowIndicator)
        .Method("SetIndicatorDirectionOrAim", &PlayerRoleEntity::SetIndicatorDirectionOrAim, false)
        .Method("IndicatorEnabled", &PlayerRoleEntity::IndicatorEnabled)
        .Method("HideIndicator", &PlayerRoleEntity::HideIndicator)
        .Property("skillIndicatorComponent", &PlayerRoleEntity::Get<SkillIndicatorComponent>)
        .Property("masterMoveComponent", &PlayerRoleEntity::Get<MasterMoveComponent>)
        .Property("lockTargetComponent", &PlayerRoleEntity::Get<LockTargetComponent>)
        .Property("followComponent", &PlayerRoleEntity::Get<FollowComponent>);
    type.Property("actorInteractableComponent", &PlayerRoleEntity::Get<ActorInteractableComponent>);
}

}  // namespace halcyon
