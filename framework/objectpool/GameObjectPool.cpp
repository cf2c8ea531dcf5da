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

// ---- Counts -----------------------------------------------------------------------------------------------

int GameObjectPool::GetCountAll() const {
    return int(std::ranges::count_if(m_Objects, [](const auto& pooled) { return bool(pooled->marker); }));
}
int GameObjectPool::GetCountInactive() const {
    return int(std::ranges::count(m_Objects, PooledObject::Idle, &PooledObject::state));
}
int GameObjectPool::GetCountActive() const {
    return int(std::ranges::count_if(
        m_Objects, [](const auto& pooled) { return pooled->marker && pooled->state != PooledObject::Idle; }));
}

// ---- Taking and giving back -------------------------------------------------------------------------------

Ref<SceneObject> GameObjectPool::Take() {
    const auto last =
        std::ranges::find(m_Objects.rbegin(), m_Objects.rend(), PooledObject::Idle, &PooledObject::state);
    const Ptr<PooledObject> pooled = last == m_Objects.rend() ? Create() : *last;
    if (!pooled) return nullptr;
    if (!pooled->marker) {
        std::erase(m_Objects, pooled);
        XLogger::LogError("从对象池Cache中取出NULL对象:" + m_PrefabPath);
        return nullptr;
    }
    m_LifeLeft = PoolManager::POOL_LIFE_TOTAL_TIME;
    pooled->marker->Get();
    // It wakes as it leaves the pool. Its hooks may give it back, and others may take it.
    const Ref<SceneObject> object = pooled->marker->GetObject();
    const PoolLease lease(object);
    object->GetTransform()->SetParent(nullptr, false);
    if (!lease) return nullptr;
    if (Ref<Transform> transform = object->GetTransform(); transform->AsRect()) transform->SetPosition({});
    return object;
}

/// It sleeps below the pool until it is taken, so that it is known before any of its hooks runs.
Ptr<PooledObject> GameObjectPool::Create() {
    if (!m_Prototype) {
        XLogger::LogError("Can not CreateGameObject From Pool:" + m_PrefabPath);
        return nullptr;
    }
    const Ref<SceneObject> object = m_Prototype->Copy(GetTransform());
    const Ref<ReuseGameObject> marker = object->GetOrAddComponent<ReuseGameObject>();
    marker->Init(m_PrefabPath, this);
    return marker->GetPooled();
}

void GameObjectPool::Add(const Ptr<PooledObject>& pooled) {
    pooled->pool = this;
    m_Objects.push_back(pooled);
}

void GameObjectPool::ReleaseOne(const Ptr<PooledObject>& pooled) {
    const Ref<SceneObject> object = pooled->marker->GetObject();
    pooled->marker->Release();
    std::erase(m_Objects, pooled);
    if (!object) return;  // destroyed by one of its own hooks
    if (GetCountInactive() > PoolManager::POOL_MAX_COUNT) return object->Destroy();
    const Ref<Transform> transform = object->GetTransform();
    transform->SetParent(GetTransform(), false);
    transform->SetLocalPosition({});
    transform->SetLocalRotation({});
    pooled->state = PooledObject::Idle;
    pooled->idleSince = Clock::Time();
    m_Objects.push_back(pooled);
}

bool GameObjectPool::Age(float seconds) {
    if (m_LifeLeft <= 0) return false;
    const double oldest = Clock::Time() - PoolManager::GAMEOBJECT_LIFE_TOTAL_TIME;
    std::erase_if(m_Objects, [&](const Ptr<PooledObject>& pooled) {
        if (pooled->state != PooledObject::Idle) return !pooled->marker;
        if (pooled->idleSince >= oldest) return false;
        if (pooled->marker) pooled->marker->GetObject()->Destroy();
        return true;
    });
    if (GetCountAll() < 1) m_LifeLeft -= seconds;
    return true;
}

HALCYON_DESCRIBE(GameObjectPool) {
    type.Property("PrefabPath", &GameObjectPool::GetPrefabPath)
        .Property("countAll", &GameObjectPool::GetCountAll)
        .Property("countActive", &GameObjectPool::GetCountActive)
        .Property("countInactive", &GameObjectPool::GetCountInactive);
}

}  // namespace halcyon
