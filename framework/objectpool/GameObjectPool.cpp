#include "framework/objectpool/GameObjectPool.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "framework/log/XLogger.h"
#include "framework/objectpool/PoolManager.h"
#include "framework/objectpool/TemplateSource.h"

namespace halcyon {

void GameObjectPool::Init(const std::string& path, Original prototype) {
    m_PrefabPath = path;
    m_LifeLeft = PoolManager::POOL_LIFE_TOTAL_TIME;
    m_Prototype = prototype ? prototype : TemplateSource::Get().Load(path);
}

Ref<SceneObject> GameObjectPool::Take() {
    Ref<ReuseGameObject> marker = m_Idle.empty() ? Create() : TakeIdle();
    if (!marker) return nullptr;
    Ref<SceneObject> object = marker->GetObject();
    marker->Get();
    Ref<Transform> transform = object->GetTransform();
    transform->SetParent(nullptr, false);
    if (transform->AsRect()) transform->SetPosition({});
    m_LifeLeft = PoolManager::POOL_LIFE_TOTAL_TIME;
    // A hook that ran as it woke may have given it back already.
    return marker->IsReleased() ? nullptr : object;
}

Ref<ReuseGameObject> GameObjectPool::Create() {
    if (!m_Prototype) {
        XLogger::LogError("Can not CreateGameObject From Pool:" + m_PrefabPath);
        return nullptr;
    }
    Ref<SceneObject> object = m_Prototype->Copy();
    object->SetActive(true);
    Ref<ReuseGameObject> marker = object->AddComponent<ReuseGameObject>();
    marker->Init(m_PrefabPath, this);
    return marker;
}

Ref<ReuseGameObject> GameObjectPool::TakeIdle() {
    Ref<ReuseGameObject> marker = m_Idle.back().marker;
    m_Idle.pop_back();
    if (!marker) XLogger::LogError("从对象池Cache中取出NULL对象:" + m_PrefabPath);
    return marker;
}

void GameObjectPool::ReleaseOne(Ref<ReuseGameObject> marker) {
    Ref<SceneObject> object = marker->GetObject();
    marker->Release();
    if (!marker) return;  // destroyed by one of its own hooks
    if (GetCountInactive() > PoolManager::POOL_MAX_COUNT) return object->Destroy();
    m_Idle.push_back({marker, Clock::Time()});
    Ref<Transform> transform = object->GetTransform();
    transform->SetParent(GetTransform(), false);
    transform->SetLocalPosition({});
    transform->SetLocalRotation({});
}

bool GameObjectPool::Age(float seconds) {
    if (m_LifeLeft <= 0) return false;
    if (m_CountAll < 1) m_LifeLeft -= seconds;
    const double oldest = Clock::Time() - PoolManager::GAMEOBJECT_LIFE_TOTAL_TIME;
    while (!m_Idle.empty() && m_Idle.front().since < oldest) {
        Ref<ReuseGameObject> marker = m_Idle.front().marker;
        m_Idle.erase(m_Idle.begin());
        if (!marker) continue;
        marker->MoveTo(nullptr);
        marker->GetObject()->Destroy();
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
