#pragma once

#include "engine/scene/SceneObject.h"

namespace halcyon {

/// The active object of that name, else a new one that survives scene loads.
Ref<SceneObject> FindOrCreate(const std::string& name);

}  // namespace halcyon
