#pragma once

#include "game/play/entity/GameEntity.h"

namespace halcyon {

class EntityMaker {
    template <class Kind>
    friend Ptr<Kind> MakeEntity(EntityId id);
    static EntitySeed Seed(EntityId id) { return EntitySeed(id); }
    static void Assemble(GameEntity& entity, int entityType);
};

/// The one way to make an entity: its components are added, join the hubs, run OnAdd, then OnStart. After an
/// exception nothing of it is left. Whoever does not register it (EntityModule::AddEntity) releases it.
template <class Kind>
Ptr<Kind> MakeEntity(EntityId id) {
    Ptr<Kind> entity = Make<Kind>(EntityMaker::Seed(id));
    EntityMaker::Assemble(*entity, Kind::kEntityType);
    return entity;
}

}  // namespace halcyon
