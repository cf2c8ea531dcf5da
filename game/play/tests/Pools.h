#pragma once

#include <string>

#include "engine/scene/Transform.h"
#include "framework/objectpool/GameObjectPool.h"

namespace halcyon::test {

/// The pools that miss objects, each with how many: "Effect/A.prefab 2\n".
inline std::string TakenFromPools() {
    std::string taken;
    for (const Ref<GameObjectPool>& pool :
         SceneObject::Find("ObjectPool")->GetComponentsInChildren<GameObjectPool>(true))
        if (pool->GetCountActive())
            taken += pool->GetPrefabPath() + " " + std::to_string(pool->GetCountActive()) + "\n";
    return taken;
}

}  // namespace halcyon::test
