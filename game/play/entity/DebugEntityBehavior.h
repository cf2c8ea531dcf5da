#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"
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

}  // namespace halcyon
