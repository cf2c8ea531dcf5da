#pragma once

#include "game/play/entity/GameEntity.h"
#include "game/play/kinds/MakeEntity.h"

namespace halcyon {

/// MakeEntity, and what the entity needs before anybody owns it. If that fails too, nothing of it is left.
template <class Kind, class Prepare>
Ptr<Kind> MakePrepared(EntityId id, const Prepare& prepare) {
    const Ptr<Kind> entity = MakeEntity<Kind>(id);
    try {
        prepare(*entity);
    } catch (...) {
        entity->Release();
        throw;
    }
    return entity;
}

}  // namespace halcyon
