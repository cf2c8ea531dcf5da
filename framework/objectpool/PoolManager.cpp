/*
 * Gives the program a static front to one set of pools and two request queues. Direct takes and
 * give-backs go straight to g_Pools, while asynchronous ones wait in a queue until Tick. Init has
 * to run before anything else here, since g_Pools is used without a check.
 */
#include "framework/objectpool/PoolManager.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {
namespace {

Ref<GameObjectPools> g_Pools;
// Each queue has its own limit of 10 loads, so up to 20 can run at once.
AsyncQueue g_Normal, g_High;

// The request is returned so that the caller can stop it; it is queued even when the pool exists
// already.
Ptr<GameObjectRequest> Request(AsyncQueue& queue, const std::string& path,
                               GameObjectRequest::Completion onComplete) {
    auto request = Make<GameObjectRequest>(path, std::move(onComplete));
    queue.Add(request);
    return request;
}

}  // namespace

void PoolManager::Init() {
    Ref<SceneObject> root = SceneObject::New("ObjectPool");
    root->SurviveSceneLoads();
    // The pools hang below the root, which is the object told to survive scene loads.
    g_Pools = GameObjectPools::Create("GameObjectPools", root);
    // Requests left from before an earlier Init are dropped, and their completions don't run.
    g_Normal = g_High = {};
}

void PoolManager::Tick() {
    // Pools age before the queues run, so one that a completion adds in this Tick is not aged
    // until the next.
    g_Pools->Tick();
    g_Normal.Update();
    g_High.Update();
}

Ref<SceneObject> PoolManager::LoadGameObject(const std::string& path) {
    return g_Pools->Take(path);
}
Ptr<GameObjectRequest> PoolManager::LoadGameObjectAsync(const std::string& path,
                                                        GameObjectRequest::Completion onComplete) {
    return Request(g_Normal, path, std::move(onComplete));
}
Ptr<GameObjectRequest> PoolManager::LoadGameObjectAsyncHigh(const std::string& path,
                                                            GameObjectRequest::Completion onComplete) {
    return Request(g_High, path, std::move(onComplete));
}
void PoolManager::DestroyObject(Ref<SceneObject> object) {
    g_Pools->DestroyObject(object);
}

// Throws when the path has a live pool. A pool added ahead of time also makes requests for its
// path complete without a load.
void PoolManager::AddGameObjectPool(const std::string& path, Original prototype) {
    g_Pools->AddGameObjectPool(path, prototype);
}
bool PoolManager::HasGameObjectPool(const std::string& path) {
    return g_Pools->HasGameObjectPool(path);
}

HALCYON_DESCRIBE(PoolManager) {
    type.Property("POOL_LIFE_TOTAL_TIME", &PoolManager::POOL_LIFE_TOTAL_TIME)
        .Property("GAMEOBJECT_LIFE_TOTAL_TIME", &PoolManager::GAMEOBJECT_LIFE_TOTAL_TIME)
        .Property("POOL_MAX_COUNT", &PoolManager::POOL_MAX_COUNT)
        .Property("DEBUG", &PoolManager::DEBUG)
        .Method("Init", &PoolManager::Init)
        .Method("Tick", &PoolManager::Tick)
        .Method("LoadGameObject", &PoolManager::LoadGameObject)
        .Method("LoadGameObjectAsync", &PoolManager::LoadGameObjectAsync)
        .Method("LoadGameObjectAsyncHigh", &PoolManager::LoadGameObjectAsyncHigh)
        .Method("DestroyObject", &PoolManager::DestroyObject)
        .Method("AddGameObjectPool", &PoolManager::AddGameObjectPool, nullptr)
        .Method("HasGameObjectPool", &PoolManager::HasGameObjectPool);
}

}  // namespace halcyon
