#pragma once

#include "framework/modules/ModuleManager.h"
#include "game/play/entity/EntityModule.h"

namespace halcyon {

/// The registry for one benchmark.
struct Registry {
    Registry() { ModuleManager::OfGame().AddModule("ActorModule", Make<EntityModule>()); }
    ~Registry() {
        Entities().RemoveAllActor();
        Graveyard::Empty();
        ModuleManager::OfGame().RemoveModule("ActorModule");
    }
};

}  // namespace halcyon
