/*
 * Keeps one pool per template path, makes it on the first take and routes each give-back to the
 * pool the object came from. A take goes from the path through m_Pools to the pool. A give-back
 * starts at the object, finds its ReuseGameObject marker and from there the PooledObject record
 * that names the pool; an object without such a record is destroyed. Pools have to be built by
 * Create, because it also adds the delayed-release component that Tick and the give-backs use
 * without a check.
 */
#include "framework/objectpool/GameObjectPools.h"

#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "framework/log/XLogger.h"

namespace halcyon {

Ref<GameObjectPools> GameObjectPools::Create(const std::string& name, Ref<SceneObject> parent) {
    Ref<SceneObject> object = SceneObject::New(name);
    object->SetActive(false);
    if (parent) object->GetTransform()->SetParent(parent->GetTransform());
    Ref<GameObjectPools> pools = object->AddComponent<GameObjectPools>();
    pools->m_DelayRelease = object->AddComponent<GameObjectDelayRelease>();
    return pools;
}

// Delayed give-backs run first, so an object whose delay ends now is dealt with before the pools
// age in the same call.
void GameObjectPools::Tick() {
    m_DelayRelease->UpdateDelayRelease();
    for (const auto& [path, pool] : m_Pools) {
        // Age answers whether the pool stays. An entry whose pool was destroyed elsewhere reads as
        // null and is erased without a Destroy.
        if (pool && pool->Age(float(Clock::Step()))) continue;
        if (pool) pool->GetObject()->Destroy();
        m_Pools.Erase(path);
    }
}

// ---- Taking and giving back -------------------------------------------------------------------------------

Ref<SceneObject> GameObjectPools::Take(const std::string& path) {
    return GetOrAddGameObjectPool(path)->Take();
}

// For an object that is not pooled the order matters: what is taken below it has to leave before
// Destroy, or it would be lost with its parent. A copy of a pooled object has a marker but no
// record, so it counts as not pooled and is destroyed.
void GameObjectPools::DestroyObject(Ref<SceneObject> object) {
    if (!object) return XLogger::LogError("PoolObject DestroyObject NULL GameObject:");
    Ref<ReuseGameObject> marker = object->GetComponent<ReuseGameObject>();
    const Ptr<PooledObject> pooled = marker ? marker->GetPooled() : nullptr;
    if (pooled) Release(pooled);
    if (object) ReleaseBelow(object);  // its hooks may have destroyed it
    if (!pooled) DestroyUnpooled(object);
}

void GameObjectPools::Release(const Ptr<PooledObject>& pooled) {
    // A second give-back ends here silently, before the pool or a pending delay is touched.
    if (!pooled->isTaken) return;
    const std::string& path = pooled->marker->GetPrefabPath();
    const Ref<SceneObject> object = pooled->marker->GetObject();
    // The record reads no pool once that pool is destroyed. One added since for the same path
    // takes the object over; without one the object is destroyed.
    if (!pooled->pool) pooled->pool = GetGameObjectPool(path);  // its successor
    if (!pooled->pool) {
        XLogger::LogError("找不到改对象的对象池，直接销毁:" + path);
        return DestroyUnpooled(object);
    }
    // A delay that was set during this take must not end the next one.
    m_DelayRelease->StopDelayRelease(object);
    pooled->pool->ReleaseOne(pooled);
}

void GameObjectPools::ReleaseBelow(Ref<SceneObject> object) {
    // Collected first and released after the walk, because a release deactivates objects and may
    // change the tree that is being walked.
    std::vector<Ptr<PooledObject>> taken;
    object->Walk([&](SceneObject& below) {
        Ref<ReuseGameObject> marker = below.GetComponent<ReuseGameObject>();
        if (marker && marker->IsTaken() && &below != object.Get()) taken.push_back(marker->GetPooled());
        return true;
    });
    // Releasing one object may destroy another that is still in the list, so each marker is
    // checked just before its turn.
    for (const Ptr<PooledObject>& pooled : taken)
        if (pooled->marker) Release(pooled);
}

void GameObjectPools::DestroyUnpooled(Ref<SceneObject> object) {
    m_DelayRelease->StopDelayRelease(object);
    object->Destroy();
}

// ---- Pools ------------------------------------------------------------------------------------------------

Ref<GameObjectPool> GameObjectPools::GetGameObjectPool(std::string_view path) const {
    const Ref<GameObjectPool>* pool = m_Pools.Find(path);
    return pool ? *pool : nullptr;
}

Ref<GameObjectPool> GameObjectPools::GetOrAddGameObjectPool(const std::string& path) {
    Ref<GameObjectPool> pool = GetGameObjectPool(path);
    return pool ? pool : AddGameObjectPool(path);
}

Ref<GameObjectPool> GameObjectPools::AddGameObjectPool(const std::string& path, Original prototype) {
    // Only a live pool is a duplicate. An entry whose pool was destroyed reads as none and is
    // overwritten below.
    if (HasGameObjectPool(path)) throw Error("There is a pool for " + path + " already");
    Ref<SceneObject> object = SceneObject::New(path);
    object->GetTransform()->SetParent(GetTransform());
    Ref<GameObjectPool> pool = object->AddComponent<GameObjectPool>();
    pool->Init(path, prototype);
    m_Pools[path] = pool;
    return pool;
}

// ---- For scripts ------------------------------------------------------------------------------------------

static void DestroyObjectOf(GameObjectPools& pools, Ref<Component> component) {
    if (!component) return XLogger::LogError("GameObjectPools Destroy Null Component");
    pools.DestroyObject(component->GetObject());
}
static void DestroyObjectOfLater(GameObjectPools& pools, Ref<Component> component, float delay) {
    if (!component) return XLogger::LogError("PoolObject DestroyObject 异常");
    pools.DestroyObject(component->GetObject(), delay);
}

// Scripts know Take as GetObject. The extensions let them pass a component to DestroyObject, which
// then stands for its whole object.
HALCYON_DESCRIBE(GameObjectPools) {
    using Object = Ref<SceneObject>;
    type.Method("Create", &GameObjectPools::Create, nullptr)
        .Method("Tick", &GameObjectPools::Tick)
        .Method("GetObject", &GameObjectPools::Take)
        .Method("GetOrAddGameObjectPool", &GameObjectPools::GetOrAddGameObjectPool)
        .Method("GetGameObjectPool", &GameObjectPools::GetGameObjectPool)
        .Method("AddGameObjectPool", &GameObjectPools::AddGameObjectPool, nullptr)
        .Method("HasGameObjectPool", &GameObjectPools::HasGameObjectPool)
        .Method("IsReuseObject", &GameObjectPools::IsReuseObject)
        .Method("DestroyObject", Overload<Object>(&GameObjectPools::DestroyObject))
        .Method("DestroyObject", Overload<Object, float>(&GameObjectPools::DestroyObject))
        .Extension("DestroyObject", &DestroyObjectOf)
        .Extension("DestroyObject", &DestroyObjectOfLater);
}

}  // namespace halcyon
