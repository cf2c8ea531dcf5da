#pragma once

#include "framework/state/BaseState.h"
#include "game/play/entity/GameEntity.h"

namespace halcyon {

/// A state of an entity. Those that every host knows have a line in ActorStateComponent.cpp. What a state
/// cannot do without, it fetches in OnPrepare; what it starts, it ends in OnStateExit and in OnRelease, but
/// for its calls and listeners.
class EntityState : public BaseState {
    HALCYON_CLASS(EntityState, BaseState)
public:
    explicit EntityState(GameEntity& owner) : m_Owner(&owner) {}
    /// An Error when only the state is left.
    GameEntity& GetOwner() const { return Need(m_Owner.Get(), "the owner of a state"); }
    /// What its body does over and over in place of idling; an empty cell for nothing.
    virtual std::string GetLoopName() const { return {}; }

private:
    const Ref<GameEntity> m_Owner;
};

}  // namespace halcyon
