/*
 * Copies the type names of an entity and its components to a scene object, as a snapshot taken by
 * init.
 */
#include "game/play/entity/DebugEntityBehavior.h"

#include "engine/object/ClassBuilder.h"
#include "game/play/entity/AbstractEntityComponent.h"

namespace halcyon {

void DebugEntityBehavior::init(GameEntity& entity) {
    m_GameEntity = &entity;
    entityType = entity.GetType().GetName();
    // Lets init be called again without doubled names. Components added later show up after
    // another call.
    m_ComList.clear();
    for (const AbstractEntityComponent* component : entity.GetComponents())
        m_ComList.push_back(component->GetType().GetName());
}

HALCYON_DESCRIBE(DebugEntityBehavior) {
    type.Method("init", &DebugEntityBehavior::init)
        .ReadOnly("m_GameEntity", &DebugEntityBehavior::m_GameEntity)
        .ReadOnly("entityType", &DebugEntityBehavior::entityType)
        .ReadOnly("m_ComList", &DebugEntityBehavior::m_ComList);
}

}  // namespace halcyon
