#pragma once

#include "game/stage/avatar/Actor.h"

namespace halcyon {

/// An actor until it goes back to its pool; from then on nothing, also when another entity has taken it.
using ActorLease = LeaseOf<Actor>;

}  // namespace halcyon
