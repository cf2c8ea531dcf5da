/*
 * Guards the hooks of a component: the public calls check the state and then run the virtual ones.
 * `m_IsRelease` is set once and shuts the others off. Resting and waking are passed on to the
 * entity, which keeps the bits.
 */
#include "game/play/entity/AbstractEntityComponent.h"

#include <utility>

#include "engine/object/ClassBuilder.h"

namespace halcyon {

void AbstractEntityComponent::SetEnabled(bool enabled) {
    // The flag is stored in any case, but a hook runs only on a real change and before the
    // release.
    if (std::exchange(m_Enabled, enabled) == enabled || m_IsRelease) return;
    enabled ? OnEnable() : OnDisable();
}

void AbstractEntityComponent::SetTicking(bool ticks) {
    if (GameEntity* entity = FindEntity()) entity->SetTicking(*this, ticks);
}

void AbstractEntityComponent::Add() {
    if (!m_IsRelease) OnAdd();
}
void AbstractEntityComponent::Start() {
    if (!m_IsRelease) OnStart();
}
void AbstractEntityComponent::Release() {
    if (std::exchange(m_IsRelease, true)) return;
    // A lingering component keeps its timed calls and listeners here, and has to end them itself.
    if (!IsLingering()) EndCalls();
    OnRelease();
}

HALCYON_DESCRIBE(AbstractEntityComponent) {
    using Self = AbstractEntityComponent;
    type.Constructor<GameEntity&>()
        .Property("name", &Self::GetName)
        .Property("gameEntity", &Self::FindEntity)
        .Property("Enabled", &Self::IsEnabled, &Self::SetEnabled)
        .Method("Add", &Self::Add)
        .Method("Start", &Self::Start)
        .Method("Tick", &Self::Tick)
        .Method("Release", &Self::Release);
}

HALCYON_DESCRIBE(ActorLuaComponent) {
    type.Constructor<GameEntity&>();
}

}  // namespace halcyon
