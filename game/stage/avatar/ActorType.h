#pragma once

#include "engine/object/Type.h"

namespace halcyon {

/// Which table names an actor's model.
enum class ActorType { Player = 1, Monster, Npc, Building, Pet, Other = 9 };
HALCYON_DESCRIBED(ActorType)

}  // namespace halcyon
