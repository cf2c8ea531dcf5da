#pragma once

#include "framework/objectpool/GameObjectPools.h"
#include "framework/objectpool/GameObjectRequest.h"

namespace halcyon {

/// Scene objects made from templates, by the template's path. Take them here and give them back, in place of
/// making and destroying them. Whoever may outlive a take holds it by a PoolLease.
class PoolManager {
    HALCYON_PLAIN(PoolManager)

    // Settings
    static inline float POOL_LIFE_TOTAL_TIME = 120;        ///< seconds a pool outlives its last object
    static inline float GAMEOBJECT_LIFE_TOTAL_TIME = 120;  ///< seconds an object may be idle
    static inline int POOL_MAX_COUNT = 100;  ///< with more idle ones, an object that comes back is destroyed
    static inline bool DEBUG = true;         ///< reports objects that are taken or given back twice

    static void Init();  ///< once, at the start
    static void Tick();  ///< once a frame

    /// Nothing when there is no such template.
    static Ref<SceneObject> LoadGameObject(const std::string& path);
    /// Answers in a later Tick. The two queues don't wait for each other.
    static Ptr<GameObjectRequest> LoadGameObjectAsync(const std::string& path,
                                                      GameObjectRequest::Completion onComplete);
    static Ptr<GameObjectRequest> LoadGameObjectAsyncHigh(const std::string& path,
                                                          GameObjectRequest::Completion onComplete);

    /// Gives a pooled object back, and destroys any other.
    static void DestroyObject(Ref<SceneObject> object);

    static void AddGameObjectPool(const std::string& path, Original prototype = nullptr);
    static bool HasGameObjectPool(const std::string& path);
};

}  // namespace halcyon
