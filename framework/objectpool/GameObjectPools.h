#pragma once

#include "engine/core/OrderedMap.h"
#include "framework/objectpool/GameObjectDelayRelease.h"
#include "framework/objectpool/GameObjectPool.h"

namespace halcyon {

/// The pools by the path of their templates, on an inactive object: whatever lies below it is out of sight.
class GameObjectPools final : public Component {
    HALCYON_CLASS(GameObjectPools, Component)
public:
    static Ref<GameObjectPools> Create(const std::string& name, Ref<SceneObject> parent);

    /// Delayed give-backs, then the ends of what was idle for too long.
    void Tick();

    Ref<SceneObject> Take(const std::string& path);

    /// Gives a pooled object back, and destroys any other. Pooled ones below it go back to their own pools.
    void DestroyObject(Ref<SceneObject> object);
    void DestroyObject(Ref<SceneObject> object, float delay) { m_DelayRelease->DelayRelease(object, delay); }
    bool IsReuseObject(Ref<SceneObject> object) const {
        return bool(object->GetComponent<ReuseGameObject>());
    }

    Ref<GameObjectPool> GetGameObjectPool(std::string_view path) const;
    Ref<GameObjectPool> GetOrAddGameObjectPool(const std::string& path);
    /// `prototype`: what to copy; nothing: the template of that path.
    Ref<GameObjectPool> AddGameObjectPool(const std::string& path, Original prototype = nullptr);
    bool HasGameObjectPool(std::string_view path) const { return bool(GetGameObjectPool(path)); }

private:
    void Release(const Ptr<PooledObject>& pooled);
    void ReleaseBelow(Ref<SceneObject> object);
    void DestroyUnpooled(Ref<SceneObject> object);

    OrderedMap<std::string, Ref<GameObjectPool>> m_Pools;
    Ref<GameObjectDelayRelease> m_DelayRelease;
};

}  // namespace halcyon
