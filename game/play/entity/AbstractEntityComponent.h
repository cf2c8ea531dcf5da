#pragma once

#include <string>

#include "game/play/entity/GameEntity.h"

/// HALCYON_CLASS for a component with a key of its own name in ComponentDefine. Those below it share the key.
#define HALCYON_PART(Class, Base)                                                      \
public:                                                                                \
    using KeyClass = Class;                                                            \
    static constexpr ::halcyon::ComponentKey kKey = ::halcyon::ComponentDefine::Class; \
    ::halcyon::ComponentKey GetKey() const override {                                  \
        return kKey;                                                                   \
    }                                                                                  \
    HALCYON_CLASS(Class, Base)

namespace halcyon {

/// One part of an entity's behaviour. It hears of others as the observers that it implements: Observers.h.
///
///     class RideComponent final : public AbstractEntityComponent {
///         HALCYON_PART(RideComponent, AbstractEntityComponent)
///     public:
///         using Super::Super;                  // described with type.Constructor<GameEntity&>()
///
/// Its timed calls and listeners (see CallOwner) end with it, and no callback that is bound to it keeps it.
/// One from a script holds all that its function names: `OnRelease` empties those.
class AbstractEntityComponent : public Counted, protected CallOwner {
    HALCYON_CLASS(AbstractEntityComponent, Counted)
public:
    using ReleasedByOwner = void;
    explicit AbstractEntityComponent(GameEntity& entity) : m_Entity(&entity) {}

    /// An Error when only the component is left.
    GameEntity& GetEntity() const { return Need(FindEntity(), "the entity of a component"); }
    GameEntity* FindEntity() const { return m_Entity.Get(); }
    const std::string& GetName() const { return *m_Name; }  ///< the key under which it was added
    virtual ComponentKey GetKey() const { return {}; }      ///< that of its class, if that has one
    bool IsRelease() const { return m_IsRelease; }
    bool IsEnabled() const { return m_Enabled; }
    void SetEnabled(bool enabled);

    // The entity calls these, or a script for a component it has added. After the release all do nothing.
    void Add();
    void Start();
    void Tick(float deltaTime) {
        if (!m_IsRelease) OnTick(deltaTime);
    }
    void Release();

protected:
    virtual void OnAdd() {}    ///< all components exist and have joined the hubs
    virtual void OnStart() {}  ///< all have run OnAdd
    virtual void OnRelease() {}
    /// One that goes on after its entity ends its calls itself.
    virtual bool IsLingering() const { return false; }
    virtual void OnEnable() {}
    virtual void OnDisable() {}

    /// One that has nothing to do rests: its entity spares it the ticks until it wakes.
    void Rest() { SetTicking(false); }
    void Wake() { SetTicking(true); }

private:
    friend class AbstractEntity;
    virtual void OnTick(float deltaTime) { Rest(); }
    void SetTicking(bool ticks);

    bool m_Enabled = true;
    bool m_IsRelease = false;
    bool m_IsAttached = false;
    const Ref<GameEntity> m_Entity;
    const std::string* m_Name = &kNoName;  // they share their few names

    static inline const std::string kNoName;
};

/// A component without behaviour, for scripts to attach.
class ActorLuaComponent final : public AbstractEntityComponent {
    HALCYON_CLASS(ActorLuaComponent, AbstractEntityComponent)
public:
    using Super::Super;
};

}  // namespace halcyon
