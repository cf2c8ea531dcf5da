/*
 * Starts and stops an actor's work at a target by switching the state of its entity. Starting
 * looks up where the target is, turns the actor towards it and hands the interaction data to
 * InteractState; stopping goes back to idle if an acting state is current. One flag tells an end
 * through StopInteract from any other.
 */
#include "game/play/parts/ActorInteractableComponent.h"

#include "engine/object/ClassBuilder.h"
#include "framework/events/GlobalEventListener.h"
#include "game/play/battle/ActorSkillComponent.h"
#include "game/play/battle/FightUtil.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/InteractiveData.h"
#include "game/play/parts/states/InteractStates.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/presentation/headup/HeadUIComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/IHome.h"
#include "game/play/world/WorldManager.h"

namespace halcyon {

/// Of the thing to work at. In the home that is a building.
static std::optional<Vector3> FindPlace(EntityId id) {
    // In the home the entity module is not asked at all, and without an IHome there is no place.
    if (WorldManager::GetInstance()->IsInTypeScene(WorldSceneType::Home))
        return IHome::Get() ? IHome::Get()->FindBuildingCenter(id) : std::nullopt;
    const GameEntity* target = Entities().GetEntity(id);
    return target ? std::optional(target->GetDisplayPosition()) : std::nullopt;
}

void ActorInteractableComponent::StartInteract(InteractiveData& data) {
    // Cleared ahead of the checks, so a call that is then refused resets it too.
    m_IsStopByServer = false;
    if (FindState<ActingState>(GetEntity()) || IsDead(GetEntity())) return;
    const auto place = FindPlace(data.targetId);
    // Without a display or a place the actor does not turn, but the interaction begins all the
    // same.
    if (auto* display = GetEntity().Get<DisplayComponent>(); display && place)
        display->ChangeFaceTo(*place - GetEntity().GetDisplayPosition());
    GetEntity().ChangeState(EntityStateName::InteractState, &data);
}

void ActorInteractableComponent::StopInteract() {
    // Set before the switch, so that code which runs on leaving the state already finds it true.
    m_IsStopByServer = true;
    Leave<ActingState>(GetEntity());
}

void ActorInteractableComponent::HandleUIAction(int type) {
    if (type == int(HeadTopIconType::Death))
        GlobalEventListener::DispatchEvent(GlobalEventDefine::On_Revive_Interaction, &GetEntity());
}

// True for an entity without skills. StartInteract does not ask this itself, so callers who want
// the rule kept must ask first.
bool ActorInteractableComponent::CanInteract() const {
    const ActorSkillComponent* skills = GetEntity().Get<ActorSkillComponent>();
    return !skills || !(skills->IsPosTransfering() || skills->IsPreCastSkill() || skills->IsCastingSkill());
}

HALCYON_DESCRIBE(ActorInteractableComponent) {
    using Self = ActorInteractableComponent;
    type.Constructor<GameEntity&>()
        .Property("IsStopByServer", &Self::IsStopByServer)
        .Method("StartInteract", &Self::StartInteract)
        .Method("StopInteract", &Self::StopInteract)
        .Method("CanInteract", &Self::CanInteract)
        .Method("HandleUIAction", &Self::HandleUIAction);
}

}  // namespace halcyon
