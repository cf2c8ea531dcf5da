#pragma once

#include "engine/scene/Transform.h"

namespace halcyon {

enum class SceneRoot { Role, Effect, Building, Npc, Monster };

/// The top-level object below which things of that sort stand. It goes with the level, and is made again when
/// it is next asked for.
Ref<Transform> GetSceneRoot(SceneRoot root);

}  // namespace halcyon
