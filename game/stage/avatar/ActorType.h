#pragma once

#include "engine/object/Type.h"

namespace halcyon {

/// Which table names an actor's model.
HALCYON_ENUM(ActorType, Player = 1, Monster, Npc, Building, Pet, Other = 9)

}  // namespace halcyon
