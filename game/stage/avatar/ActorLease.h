#pragma once

#include "game/stage/avatar/Actor.h"

namespace halcyon {

/// An actor until it goes back to its pool; from then on nothing, also when another entity has taken it.
class ActorLease {
public:
    ActorLease() = default;
    explicit ActorLease(Ref<Actor> actor) : m_Actor(actor), m_Take(actor ? actor->GetObject() : nullptr) {}

    explicit operator bool() const { return m_Take && m_Actor; }
    Ref<Actor> Get() const { return m_Take ? m_Actor : nullptr; }
    Ref<Actor> operator->() const { return Get(); }

private:
    Ref<Actor> m_Actor;
    PoolLease m_Take;
};

}  // namespace halcyon
