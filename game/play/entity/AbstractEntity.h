#pragma once

#include <algorithm>
#include <bitset>
#include <string_view>
#include <vector>

#include "engine/object/Type.h"
#include "framework/events/CallOwner.h"
#include "game/play/Forward.h"
#include "game/play/entity/EntityDefine.h"

namespace halcyon {

class ScriptStack;

/// An id, and components under keys, in the order in which they were added.
///
/// A released entity is an empty shell that stays safe to ask. **Its memory, and that of its components,
/// lasts to the end of the frame**, so a plain pointer or reference to either outlives any hook, listener or
/// script that is called meanwhile. From frame to frame hold another entity by id or `Ref`; by `Ptr` only
/// where work goes on after its release. One that nobody holds any more is released when the frame ends.
class AbstractEntity : public Counted, protected CallOwner {
    HALCYON_CLASS(AbstractEntity, Counted)
public:
    using ReleasedByOwner = void;
    EntityId GetId() const { return m_Id; }
    bool IsRelease() const { return m_IsRelease; }

    /// A key that is taken is an Error.
    AbstractEntityComponent* AddComponent(std::string_view key, AbstractEntityComponent& component);
    /// Nothing when no component has the key, and after the release.
    AbstractEntityComponent* GetComponent(std::string_view key) const;
    /// The component of that class, which knows its key (HALCYON_PART). Nothing when the kind has none, or
    /// one of another class. It goes on answering after the release.
    template <class T>
    T* Get() const {
        AbstractEntityComponent* component = m_ByKey[T::kKey.place];
        if constexpr (!std::is_same_v<T, typename T::KeyClass>) component = OnlyOf(component, TypeOf<T>());
        return static_cast<T*>(component);
    }
    std::vector<AbstractEntityComponent*> GetComponents() const;

    /// The enabled components; one that is added meanwhile waits for the next tick.
    void Tick(float deltaTime);
    /// Once; later calls do nothing. An exception of a hook is logged, and the release goes on.
    void Release();

protected:
    explicit AbstractEntity(EntityId id);

    virtual void OnRelease() {}  ///< after the components have gone

    /// Also those that are added meanwhile.
    template <class Visit>
    void ForEachComponent(const Visit& visit) {
        for (std::size_t i = 0; i < m_Components.size(); ++i)
            visit(*m_Components[i]);
    }

    int m_EntityType = 0;  // see GameEntity. It lies beside what each tick asks, for walks over a crowd

private:
    friend class AbstractEntityComponent;
    static constexpr std::size_t kSharedBit = 63;  ///< of all from there on: they never rest
    static std::size_t BitOf(std::size_t place) { return std::min(place, kSharedBit); }

    virtual void OnComponentsReleased() {}
    void OnUnheld() override;
    void SetTicking(const AbstractEntityComponent& component, bool ticks);
    static AbstractEntityComponent* OnlyOf(AbstractEntityComponent* component, const Type& type);
    void PushComponentMap(ScriptStack& stack) const;

    bool m_IsRelease = false;
    bool m_IsEmpty = false;               // the release is through with the components
    std::bitset<kSharedBit + 1> m_Awake;  // by their places: a tick does not even touch those that rest
    std::vector<Ptr<AbstractEntityComponent>> m_Components;  // they stay after the release
    const EntityId m_Id;
    AbstractEntityComponent* m_ByKey[ComponentPlace::Count] = {};
};

}  // namespace halcyon
