#include <string>
#include <vector>

#include "engine/object/ClassBuilder.h"
#include "engine/scene/Component.h"
#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/GameEntity.h"

namespace halcyon {

/// Notes on a scene object which entity it shows, and what that consists of: for those who inspect a scene.
class DebugEntityBehavior final : public Component {
    HALCYON_CLASS(DebugEntityBehavior, Component)
public:
    void init(GameEntity& entity);

private:
    Ref<GameEntity> m_GameEntity;
    std::string entityType;
    std::vector<std::string> m_ComList;
};

void DebugEntityBehavior::init(GameEntity& entity) {
    m_GameEntity = &entity;
    entityType = entity.GetType().GetName();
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
