/*
 * Keeps the numbered state of an entity and shows it through a looped animation and a child of the
 * model. A change first tries a one-time transition, whose end leads to ShowState; without one
 * ShowState runs at once. Drops that arrive during a transition are held and come out when it
 * ends, is replaced or is cut short.
 */
#include "game/play/parts/NpcStateComponent.h"

#include "api/client/scene_aoi.pb.h"
#include "engine/object/ClassBuilder.h"
#include "framework/modules/ModuleManager.h"
#include "framework/text/StrExt.h"
#include "game/play/presentation/ObjectDisplayComponent.h"
#include "game/play/world/SceneDropModule.h"
#include "scripted/messages/ConvertMessage.h"

namespace halcyon {

std::string NpcStateComponent::GetLoopName() const {
    return m_State < 0 ? std::string() : StrExt::Format("Anim_state{0}", m_State);
}

void NpcStateComponent::SetState(int state) {
    // Stored before anything plays, so that the loop name handed to the display is already that of
    // the new state.
    const int old = std::exchange(m_State, state);
    if (auto* display = GetEntity().Get<ObjectDisplayComponent>()) display->SetRest(GetLoopName());
    // No transition for the first state, a repeated one or a released entity: -1 to 2 and 2 to 2
    // both go straight to ShowState.
    if (old < 0 || old == state || IsRelease()) return ShowState();

    CreateHeldDrops();  // of a transition that this one replaces
    HideChild();
    const std::string name = StrExt::Format("Anim_state{0}_{1}", old, state);
    // Starting a transition cancels the one before, so its callback cannot show a state in the
    // middle of this one.
    m_Transition.TryPlay(GetEntity(), name, {this, &NpcStateComponent::ShowState}) ? ShowChild(name)
                                                                                   : ShowState();
}

void NpcStateComponent::ShowState() {
    // Does nothing when the transition itself has called this, as it has let go of its entity by
    // then.
    m_Transition.Cancel();
    CreateHeldDrops();
    HideChild();
    if (IsRelease()) return;
    if (DisplayComponent* display = GetEntity().Get<DisplayComponent>()) display->PlayLoop();
    ShowChild(GetLoopName());
}

void NpcStateComponent::ShowChild(const std::string& name) {
    if (DisplayComponent* display = GetEntity().Get<DisplayComponent>())
        m_EffectTf = display->FindChild(name);
    if (m_EffectTf) m_EffectTf->GetObject()->SetActive(true);
}

void NpcStateComponent::HideChild() {
    if (const Ref<Transform> child = std::exchange(m_EffectTf, nullptr)) child->GetObject()->SetActive(false);
}

void NpcStateComponent::AddDropAction(Drops drops) {
    m_DropNotify = std::move(drops);
    if (!IsChangeSatete()) CreateHeldDrops();
}

void NpcStateComponent::CreateHeldDrops() {
    // Taken out of the field first, so that one notice creates its drops only once.
    const Drops drops = std::exchange(m_DropNotify, nullptr);
    if (!drops) return;
    if (const auto module = Module<SceneDropModule>()) module->CreateDropItemByNotify(*drops);
}

void NpcStateComponent::OnActorLoadComplete() {
    // A state may be set before the model is there; its loop and child are shown again now.
    if (m_State >= 0) ShowState();
}

void NpcStateComponent::OnRelease() {
    HideChild();
    const DisplayComponent* display = GetEntity().Get<DisplayComponent>();
    // Without an actor no animation is left to end the transition. Finishing it leads to
    // ShowState, which still creates held drops and then stops at the release check.
    if (!display || !display->GetActor()) m_Transition.Finish();
}

HALCYON_DESCRIBE(NpcStateComponent) {
    type.Constructor<GameEntity&>()
        .Property("IsChangeSatete", &NpcStateComponent::IsChangeSatete)
        .Method("SetState", &NpcStateComponent::SetState)
        .Method("GetState", &NpcStateComponent::GetState)
        .Method("AddDropAction", &NpcStateComponent::AddDropAction);
}

}  // namespace halcyon
