#include "game/play/entity/AbstractEntity.h"

#include <utility>

#include "engine/core/Error.h"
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
    if (component.m_IsAttached) throw Error("The component was added already as " + component.m_Name);
    component.m_Name = key;
    if (GetComponent(key)) throw Error("The entity has a component already: " + component.m_Name);
    component.m_IsAttached = true;
    m_Components.push_back({&component, &component});
    m_IsResting = false;
    // A script may put any class under any key; Get finds only what belongs there.
    if (const ComponentKey own = component.GetKey(); own == key) m_ByKey[own.place] = &component;
    return &component;
}

AbstractEntityComponent* AbstractEntity::GetComponent(std::string_view key) const {
    if (m_IsEmpty) return nullptr;
    for (const Slot& slot : m_Components)
        if (slot.component->m_Name == key) return slot.component;
    return nullptr;
}

AbstractEntityComponent* AbstractEntity::OnlyOf(AbstractEntityComponent* component, const Type& type) {
    return component && component->GetType().IsA(type) ? component : nullptr;
}

std::vector<AbstractEntityComponent*> AbstractEntity::GetComponents() const {
    std::vector<AbstractEntityComponent*> components;
    if (!m_IsEmpty)
        for (const Slot& slot : m_Components)
            components.push_back(slot.component);
    return components;
}

void AbstractEntity::Tick(float deltaTime) {
    if (std::exchange(m_IsResting, true)) return;
    const std::size_t count = m_Components.size();
    for (std::size_t i = 0; i < count && !m_IsRelease; ++i) {
        if (!m_Components[i].ticks) continue;
        m_IsResting = false;
        AbstractEntityComponent& component = *m_Components[i].component;
        if (component.IsEnabled()) component.Tick(deltaTime);
    }
}

void AbstractEntity::SetTicking(const AbstractEntityComponent& component, bool ticks) {
    if (ticks) m_IsResting = false;
    for (Slot& slot : m_Components)
        if (slot.component == &component) slot.ticks = ticks;
}

void AbstractEntity::Release() {
    if (std::exchange(m_IsRelease, true)) return;
    EndCalls();
    Graveyard::Bury(new Wake(*this));
    ForEachComponent(
        [](AbstractEntityComponent& component) { XLogger::Guard([&] { component.Release(); }); });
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
