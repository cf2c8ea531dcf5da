#pragma once

#include <string>

#include "game/play/fx/XEffect.h"

namespace halcyon {

// The templates that the cells of the skill tables name.
inline std::string SkillEffectPath(const std::string& name) {
    return "Effect/SkillEffect/" + name + ".prefab";
}
inline std::string ElementEffectPath(const std::string& name) {
    return "Effect/ElementEffect/" + name + ".prefab";
}

/// Players may switch off the effects of other players. An unknown owner counts as one.
bool ShowsEffectsOf(GameEntity* owner);

/// What the own player causes shows in this very frame; that of the others may take its time to load.
Ptr<XEffect> CreateEffectOf(GameEntity* cause, const std::string& path, bool autoDestroy);

}  // namespace halcyon
