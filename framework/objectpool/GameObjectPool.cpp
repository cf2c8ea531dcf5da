/*
 * Lends out copies of one template and parks them when they come back. An object's record moves
 * between m_Idle and m_Taken: Take pops the newest idle one or creates one, ReleaseOne parks it
 * again or destroys it, and Age removes what has waited too long. Waking and parking run hooks
 * that can destroy or return the object, so the records are updated before those calls and the
 * object is checked after them.
 */
#include "framework/objectpool/GameObjectPool.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "framework/log/XLogger.h"
#include "framework/objectpool/PoolLease.h"
#include "framework/objectpool/TemplateSource.h"

namespace halcyon {

void GameObjectPool::Init(const std::string& path, Original prototype) {
    m_PrefabPath = path;
    m_LifeLeft = PoolManager::POOL_LIFE_TOTAL_TIME;
    m_Prototype = prototype ? prototype : TemplateSource::Get().Load(path);
}

int GameObjectPool::GetCountAll() const {
    // Idle records whose object was destroyed elsewhere are left out here, though GetCountInactive
    // still includes them.
    return GetCountActive() +
           int(std::ranges::count_if(m_Idle, [](const auto& pooled) { return bool(pooled->marker); }));
}

Ref<SceneObject> GameObjectPool::Take() {
    // Create must leave a record in m_Idle, since back() on an empty list is undefined; the
    // marker's Init is what leads to Add.
    if (m_Idle.empty() && !Create()) return nullptr;
    const Ptr<PooledObject> pooled = m_Idle.back();
    m_Idle.pop_back();
    // The dead record has already been popped, so the next Take moves on to another one.
    if (!pooled->marker) {
        XLogger::LogError("从对象池Cache中取出NULL对象:" + m_PrefabPath);
        return nullptr;
    }
    m_LifeLeft = PoolManager::POOL_LIFE_TOTAL_TIME;
    // Must come before the marker wakes: if a hook gives the object back, ReleaseOne has to find
    // the record here to remove it.
    m_Taken.insert(pooled);
    pooled->marker->Get();
    // It wakes as it leaves the pool. Its hooks may destroy it or give it back, and others may take it.
    const Ref<SceneObject> object = pooled->marker->GetObject();
    const PoolLease lease(object);
    object->GetTransform()->SetParent(nullptr, false);
    if (!object) Forget(pooled);  // perhaps before its marker woke
    // The object may still exist but belong to the pool or to another user by now, so it must not
    // be handed out.
    if (!lease) return nullptr;
    if (Ref<Transform> transform = object->GetTransform(); transform->AsRect()) transform->SetPosition({});
    return object;
}

/// The new object sleeps below the pool until it is taken: so it is known before any of its hooks runs.
bool GameObjectPool::Create() {
    if (!m_Prototype) {
        XLogger::LogError("Can not CreateGameObject From Pool:" + m_PrefabPath);
        return false;
    }
    m_Prototype->Copy(GetTransform())->GetOrAddComponent<ReuseGameObject>()->Init(m_PrefabPath, this);
    return true;
}

void GameObjectPool::Add(const Ptr<PooledObject>& pooled) {
    pooled->pool = this;
    pooled->idleSince = Clock::Time();
    // Appending keeps m_Idle sorted by idleSince. Take relies on the newest being last, Age on the
    // oldest being first.
    m_Idle.push_back(pooled);
}

void GameObjectPool::ReleaseOne(const Ptr<PooledObject>& pooled) {
    // Fetched before Release, whose hooks may destroy the marker through which the object is
    // reached.
    const Ref<SceneObject> object = pooled->marker->GetObject();
    Forget(pooled);
    pooled->marker->Release();
    if (!object) return;  // destroyed by one of its own hooks
    // This object is not in the count yet, so it is destroyed only when more than POOL_MAX_COUNT
    // others are idle.
    if (GetCountInactive() > PoolManager::POOL_MAX_COUNT) return object->Destroy();
    const Ref<Transform> transform = object->GetTransform();
    transform->SetParent(GetTransform(), false);
    transform->SetLocalPosition({});
    transform->SetLocalRotation({});
    Add(pooled);
}

bool GameObjectPool::Age(float seconds) {
    if (m_LifeLeft <= 0) return false;
    // Life drains only while no object is living, and Take refills it. With 10 left and steps of 4
    // it falls to 6, 2 and -2, and the fourth call returns false.
    if (GetCountAll() < 1) m_LifeLeft -= seconds;
    const double oldest = Clock::Time() - PoolManager::GAMEOBJECT_LIFE_TOTAL_TIME;
    // The oldest is in front, so the first one young enough ends the search.
    while (!m_Idle.empty() && m_Idle.front()->idleSince < oldest) {
        const Ref<ReuseGameObject> marker = m_Idle.front()->marker;
        // Removed before Destroy, so a hook that reaches this pool cannot take the dying object.
        m_Idle.erase(m_Idle.begin());
        if (marker) marker->GetObject()->Destroy();
    }
    return true;
}

HALCYON_DESCRIBE(GameObjectPool) {
    type.Property("PrefabPath", &GameObjectPool::GetPrefabPath)
        .Property("countAll", &GameObjectPool::GetCountAll)
        .Property("countActive", &GameObjectPool::GetCountActive)
        .Property("countInactive", &GameObjectPool::GetCountInactive);
}

}  // namespace halcyon
