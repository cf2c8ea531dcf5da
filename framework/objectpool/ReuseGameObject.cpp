/*
 * Records how an object looks when its pool makes it, and restores that between users. Init runs
 * once and shares a PooledObject with the pool; after that Get and Release alternate, switching
 * the object on and off and flipping isTaken. A call out of turn changes nothing.
 */
#include "framework/objectpool/ReuseGameObject.h"

#include "engine/animation/Animator.h"
#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Transform.h"
#include "framework/log/XLogger.h"
#include "framework/objectpool/GameObjectPool.h"
#include "framework/objectpool/PoolManager.h"

namespace halcyon {

void ReuseGameObject::Init(std::string path, Ref<GameObjectPool> pool) {
    if (m_Pooled) return XLogger::LogError("ReuseGameObject Can Not Be Init More Than Once!");
    m_PrefabPath = std::move(path);
    // The state to return to is read here, before the first take. Renderers and animators added
    // later are not restored.
    m_DefaultScale = GetTransform()->GetLocalScale();
    m_Animators = GetObject()->GetComponentsInChildren<Animator>(true);
    for (const Ref<Renderer>& renderer : GetObject()->GetComponentsInChildren<Renderer>(true))
        m_SortingOrders.emplace_back(renderer, renderer->GetSortingOrder());
    m_Pooled = Make<PooledObject>();
    m_Pooled->marker = this;
    if (pool) pool->Add(m_Pooled);
}

void ReuseGameObject::OnDestroyed() {
    // Without a record or a living pool there is nobody to tell.
    if (IsCreateByPool()) m_Pooled->pool->Forget(m_Pooled);
}

void ReuseGameObject::Get() {
    if (!m_Pooled)
        return XLogger::LogError(
            Format("ReuseGameObject Is Not Inited.{0} {1}", m_PrefabPath, GetObject()->GetInstanceId()));
    if (!IsReleased()) {
        if (PoolManager::DEBUG) XLogger::LogError("ReuseGameObject May Get More Than Once");
        return;
    }
    // Marked as taken before it is switched on, so code that runs as it wakes can already lease it
    // or give it back. The first take has number 1 and the second 2, so a lease from the first no
    // longer matches.
    m_Pooled->isTaken = true;
    ++m_Pooled->takes;
    GetTransform()->SetLocalScale(m_DefaultScale);
    GetObject()->SetActive(true);
}

void ReuseGameObject::Release() {
    if (!IsTaken()) {
        if (PoolManager::DEBUG) XLogger::LogError("ReuseGameObject May Release More Than Once");
        return;
    }
    // Cleared first, so a release from within the steps below is turned away as a repeat.
    m_Pooled->isTaken = false;
    GetTransform()->SetLocalScale(m_DefaultScale);
    // The user may have destroyed some parts, so each reference is checked.
    for (const Ref<Animator>& animator : m_Animators)
        if (animator) animator->Reset();
    for (const auto& [renderer, order] : m_SortingOrders)
        if (renderer) renderer->SetSortingOrder(order);
    GetObject()->SetActive(false);
}

HALCYON_DESCRIBE(ReuseGameObject) {
    // The record is not among the stored fields.
    type.Stored("m_PrefabPath", &ReuseGameObject::m_PrefabPath)
        .Stored("m_DefaultScale", &ReuseGameObject::m_DefaultScale)
        .Property("PrefabPath", &ReuseGameObject::GetPrefabPath)
        .Property("DefaultScale", &ReuseGameObject::GetDefaultScale)
        .Property("IsReleased", &ReuseGameObject::IsReleased)
        .Method("IsCreateByPool", &ReuseGameObject::IsCreateByPool)
        .Method("Init", &ReuseGameObject::Init)
        .Method("Get", &ReuseGameObject::Get)
        .Method("Release", &ReuseGameObject::Release);
}

}  // namespace halcyon
