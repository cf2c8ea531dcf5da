/*
 * Keeps an entity's components in a list and brings the entity to its end in steps. Ticks go
 * through the list by place and skip those whose bit in `m_Awake` is clear. An end comes either
 * from Release or from the loss of the last holder; both ways lead through a Wake in the
 * graveyard, which holds the entity until the frame ends. The list itself outlasts the release,
 * and `m_IsEmpty` makes it look empty from outside.
 */
#include "game/play/entity/AbstractEntity.h"

#include <algorithm>
#include <utility>

#include "engine/core/Error.h"
#include "engine/core/Intern.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "game/play/entity/AbstractEntityComponent.h"

namespace halcyon {

namespace {

constexpr std::size_t kUsualComponentCount = 16;

/// Holds an entity until the frame ends.
class Wake final : public Object {
public:
    explicit Wake(AbstractEntity& entity) : m_Entity(&entity) {}
    ~Wake() override {
        // A count of 1 means that only this Wake still holds the entity. If it was never released,
        // the release happens now and buries a second Wake, so the memory lasts until that one
        // goes too. If it was, the call does nothing, and dropping `m_Entity` leads to OnUnheld,
        // which deletes.
        if (m_Entity->GetHolderCount() == 1) m_Entity->Release();
    }

private:
    const Ptr<AbstractEntity> m_Entity;
};

}  // namespace

AbstractEntity::AbstractEntity(EntityId id) : m_Id(id) {
    m_Components.reserve(kUsualComponentCount);
}

AbstractEntityComponent* AbstractEntity::AddComponent(std::string_view key,
                                                      AbstractEntityComponent& component) {
    if (m_IsRelease) throw Error("A released entity takes no component: " + std::string(key));
    if (&component.GetEntity() != this) throw Error("The component of another entity: " + std::string(key));
    if (component.m_IsAttached) throw Error("The component was added already as " + component.GetName());
    if (GetComponent(key)) throw Error("The entity has a component already: " + std::string(key));
    component.m_Name = &Intern({key});
    component.m_IsAttached = true;
    // A new component starts awake; one that keeps the default OnTick goes to rest at its first
    // tick.
    m_Awake.set(BitOf(m_Components.size()));
    m_Components.push_back(&component);
    // A script may put any class under any key; Get finds only what belongs there.
    if (const ComponentKey own = component.GetKey(); own == key) m_ByKey[own.place] = &component;
    return &component;
}

AbstractEntityComponent* AbstractEntity::GetComponent(std::string_view key) const {
    if (m_IsEmpty) return nullptr;
    for (const Ptr<AbstractEntityComponent>& component : m_Components)
        if (component->GetName() == key) return component.Get();
    return nullptr;
}

AbstractEntityComponent* AbstractEntity::OnlyOf(AbstractEntityComponent* component, const Type& type) {
    // Checked before Get casts statically: a class that shares the key may sit there instead of
    // the one asked for.
    return component && component->GetType().IsA(type) ? component : nullptr;
}

std::vector<AbstractEntityComponent*> AbstractEntity::GetComponents() const {
    std::vector<AbstractEntityComponent*> components;
    if (!m_IsEmpty)
        for (const Ptr<AbstractEntityComponent>& component : m_Components)
            components.push_back(component.Get());
    return components;
}

void AbstractEntity::Tick(float deltaTime) {
    if (m_Awake.none()) return;
    // The count is taken beforehand and the places are walked by index, because a tick may add a
    // component and so move the list's storage. A tick may also release the entity, which ends the
    // loop.
    const std::size_t count = m_Components.size();
    for (std::size_t i = 0; i < count && !m_IsRelease; ++i)
        if (m_Awake[BitOf(i)] && m_Components[i]->IsEnabled()) m_Components[i]->Tick(deltaTime);
}

void AbstractEntity::SetTicking(const AbstractEntityComponent& component, bool ticks) {
    const auto place = std::ranges::find(m_Components, &component, &Ptr<AbstractEntityComponent>::Get);
    if (place == m_Components.end()) return;
    const std::size_t bit = BitOf(std::size_t(place - m_Components.begin()));
    // Places from 63 on share one bit, so it stays set: if the component at 70 could clear it, the
    // one at 64 would miss its ticks as well.
    m_Awake.set(bit, ticks || bit == kSharedBit);
}

void AbstractEntity::Release() {
    // The flag is set before any hook runs, so a hook that calls Release again returns here.
    if (std::exchange(m_IsRelease, true)) return;
    EndCalls();
    // Buried before the hooks, so that the entity outlives them even if one drops the last other
    // holder.
    Graveyard::Bury(new Wake(*this));
    ForEachComponent(
        [](AbstractEntityComponent& component) { XLogger::Guard([&] { component.Release(); }); });
    // Set only now, so that components can still find each other by key while they are being
    // released.
    m_IsEmpty = true;
    OnComponentsReleased();
    XLogger::Guard([&] { OnRelease(); });
}

// The last holder may be a script's handle, which goes at any moment: no time to run hooks.
void AbstractEntity::OnUnheld() {
    if (m_IsRelease)
        delete this;
    else
        Graveyard::Bury(new Wake(*this));
}

// After the release the table is empty, as GetComponents then returns nothing.
void AbstractEntity::PushComponentMap(ScriptStack& stack) const {
    stack.PushNewTable(0, int(m_Components.size()));
    for (AbstractEntityComponent* component : GetComponents()) {
        stack.PushObject(component);
        stack.SetField(component->GetName());
    }
}

HALCYON_DESCRIBE(AbstractEntity) {
    type.Property("id", &AbstractEntity::GetId)
        .Property("IsRelease", &AbstractEntity::IsRelease)
        .Method("AddComponent", &AbstractEntity::AddComponent)
        .Method("GetComponent", &AbstractEntity::GetComponent)
        .Method("getComMap", &AbstractEntity::PushComponentMap)
        .Method("Tick", &AbstractEntity::Tick)
        .Method("Release", &AbstractEntity::Release);
}

}  // namespace halcyon
