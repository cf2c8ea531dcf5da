/*
 * Keeps an entity module registered while the object lives; its destructor empties entities and
 * graveyard before the module goes.
 */
#pragma once

#include "framework/modules/ModuleManager.h"
#include "game/play/world/EntityModule.h"

namespace halcyon {

/// The registry for one benchmark.
struct Registry {
    Registry() { ModuleManager::OfGame().Add<EntityModule>(); }
    ~Registry() {
        Entities().RemoveAllActor();
        Graveyard::Empty();
        ModuleManager::OfGame().Remove<EntityModule>();
    }
};

}  // namespace halcyon
