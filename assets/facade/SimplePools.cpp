#include "assets/facade/SimplePools.h"

#include <algorithm>

#include "assets/facade/ResFacade.h"

namespace halcyon {
namespace {

constexpr std::size_t kMostIdle = 10'000;
constexpr Vector3 kFarAway(-3000, -3000, 0);

}  // namespace

Ref<SceneObject> SimplePool::GetGameObject() {
    Ref<SceneObject> object;
    while (!object && !m_Idle.empty()) {  // some may have gone with their parent
        object = m_Idle.back();
        m_Idle.pop_back();
    }
    if (!object) {
        if (!m_Template) m_Template = ResFacade::LoadPrefabByPath(m_PrefabPath);
        if (!m_Template) return nullptr;
        object = m_Parent ? m_Template->Instantiate(m_Parent) : m_Template->Instantiate();
    }
    object->GetTransform()->SetLocalScale({1, 1, 1});
    return object;
}

void SimplePool::Release(Ref<SceneObject> object) {
    if (!object || std::ranges::count(m_Idle, object) > 0) return;
    if (m_Idle.size() >= kMostIdle) return object->Destroy();
    const Ref<Transform> place = object->GetTransform();
    place->SetParent(m_Parent, false);
    place->SetLocalScale({});
    place->SetLocalPosition(kFarAway);
    m_Idle.push_back(object);
}

void SimplePool::Clear() {
    for (const Ref<SceneObject>& object : std::exchange(m_Idle, {}))
        if (object) object->Destroy();
}

void SimplePooledObject::Set(Ptr<SimplePool> pool, Ref<SceneObject> object) {
    m_Pool = std::move(pool);
    m_GameObject = object;
}
void SimplePooledObject::Release() {
    if (const Ptr<SimplePool> pool = std::exchange(m_Pool, nullptr))
        pool->Release(std::exchange(m_GameObject, nullptr));
}

Ptr<SimplePooledObject> SimplePools::GetPooledObject(const std::string& prefabPath) {
    Ptr<SimplePool>& pool = m_Pools[prefabPath];
    if (!pool) pool = Make<SimplePool>(prefabPath, m_Parent);
    const Ref<SceneObject> object = pool->GetGameObject();
    if (!object) return nullptr;
    if (m_Handles.empty()) m_Handles.push_back(Make<SimplePooledObject>());
    const Ptr<SimplePooledObject> handle = std::move(m_Handles.back());
    m_Handles.pop_back();
    handle->Set(pool, object);
    return handle;
}

void SimplePools::ReleasePooledObject(const Ptr<SimplePooledObject>& object) {
    if (!object || !object->GetGameObject()) return;  // it is back already
    object->Release();
    m_Handles.push_back(object);
}

void SimplePools::Clear() {
    for (const auto& [path, pool] : std::exchange(m_Pools, {}))
        pool->Clear();
}

HALCYON_DESCRIBE(SimplePool) {
    type.Constructor<const std::string&, Ref<Transform>>(nullptr)
        .Method("GetGameObject", &SimplePool::GetGameObject)
        .Method("Release", &SimplePool::Release)
        .Method("Clear", &SimplePool::Clear);
}
HALCYON_DESCRIBE(SimplePooledObject) {
    type.Property("gameObject", &SimplePooledObject::GetGameObject)
        .Method("Set", &SimplePooledObject::Set)
        .Method("Release", &SimplePooledObject::Release);
}
HALCYON_DESCRIBE(SimplePools) {
    type.Constructor<Ref<Transform>>(nullptr)
        .Method("GetPooledObject", &SimplePools::GetPooledObject)
        .Method("ReleasePooledObject", &SimplePools::ReleasePooledObject)
        .Method("Clear", &SimplePools::Clear);
}

}  // namespace halcyon
