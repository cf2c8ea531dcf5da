/*
 * Assembles a new entity in a fixed order: all components exist and have joined the hubs before
 * the first Add runs, and all Adds are done before the first Start.
 */
#include "game/play/kinds/MakeEntity.h"

#include "game/play/parts/HPComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/world/AOIComponent.h"

namespace halcyon {

void EntityMaker::Assemble(GameEntity& entity, int entityType) {
    try {
        entity.Add<MoveComponent>();
        entity.Add<HPComponent>();
        entity.Add<AOIComponent>();
        // The common parts come first, so a kind can already fetch them here, as PlayerRoleEntity
        // does with AOIComponent.
        entity.OnInitComponents();
        entity.ForEachComponent([&](AbstractEntityComponent& component) { entity.JoinHubs(component); });
        entity.ForEachComponent([](AbstractEntityComponent& component) { component.Add(); });
        entity.OnInitEntity();
        entity.ForEachComponent([](AbstractEntityComponent& component) { component.Start(); });
    } catch (...) {
        entity.Release();
        throw;
    }
    entity.m_EntityType = entityType;
}

}  // namespace halcyon
