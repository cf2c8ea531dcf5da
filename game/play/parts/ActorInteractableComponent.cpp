#include "game/play/parts/ActorInteractableComponent.h"

#include "engine/object/ClassBuilder.h"
#include "framework/events/GlobalEventListener.h"
#include "game/play/battle/ActorSkillComponent.h"
#include "game/play/battle/FightUtil.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/EntityAPI.h"
#include "game/play/parts/InteractiveData.h"
#include "game/play/parts/states/InteractStates.h"
#include "game/play/presentation/headup/HeadUIComponent.h"
#include "game/play/world/WorldManager.h"

namespace halcyon {

void ActorInteractableComponent::StartInteract(InteractiveData& data) {
    m_IsStopByServer = false;
    if (FindState<ActingState>(GetEntity()) || IsDead(GetEntity())) return;
    if (WorldManager::GetInstance()->IsInTypeScene(WorldSceneType::Home))
        EntityAPI::ChangeFaceToBuilding(&GetEntity(), data.targetId);
    else
        EntityAPI::ChangeFaceToEntity(&GetEntity(), data.targetId);
    GetEntity().ChangeState(EntityStateName::InteractState, &data);
}

void ActorInteractableComponent::StopInteract() {
    m_IsStopByServer = true;
    Leave<ActingState>(GetEntity());
}

void ActorInteractableComponent::HandleUIAction(int type) {
    if (type == int(HeadTopIconType::Death))
        GlobalEventListener::DispatchEvent(GlobalEventDefine::On_Revive_Interaction, &GetEntity());
}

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
