/*
 * Carries asynchronous takes from the call that asks for an object to the completion that receives
 * it. AsyncQueue::Update starts pending requests while there is room, then completes those that
 * are done by taking the object from PoolManager. Stopping a request only marks it, and the queue
 * drops it when it comes across it.
 */
#include "framework/objectpool/GameObjectRequest.h"

#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "framework/objectpool/PoolManager.h"

namespace halcyon {

constexpr std::size_t kMostLoads = 10;

GameObjectRequest::GameObjectRequest(std::string path, Completion onComplete)
    : m_Path(std::move(path)), m_OnComplete(std::move(onComplete)) {}

bool GameObjectRequest::IsDone() const {
    if (m_IsStoped || PoolManager::HasGameObjectPool(m_Path)) return true;
    // Before the start an empty m_Loading means not yet asked; after it, nothing to wait for.
    // Hence the flag.
    return m_IsStarted && (!m_Loading || m_Loading->IsDone());
}

void GameObjectRequest::StopRequest() {
    m_IsStoped = true;
    m_OnComplete = nullptr;
    if (m_Loading) std::exchange(m_Loading, nullptr)->Stop();
}

void GameObjectRequest::StartLoad() {
    m_IsStarted = true;
    // With a pool in place m_Loading stays empty, and the request completes in the same Update.
    if (!PoolManager::HasGameObjectPool(m_Path)) m_Loading = TemplateSource::Get().LoadAsync(m_Path);
}

void GameObjectRequest::CallComplete() {
    Ptr<TemplateSource::Loading> loading = std::move(m_Loading);  // holds the template until the pool does
    // Emptied before the call, so the completion runs at most once. A stopped request has none and
    // takes no object.
    const Completion onComplete = std::exchange(m_OnComplete, {});
    if (!onComplete) return;
    XLogger::Guard(
        [&] {
            Ref<SceneObject> object = PoolManager::LoadGameObject(m_Path);
            // Whoever waited may have gone as the object woke.
            if (object && !onComplete) return PoolManager::DestroyObject(object);
            onComplete(object);
        },
        "GameObject LoadComplete Callback Error:\n");
}

void AsyncQueue::Update() {
    // With 12 pending and none loading, 10 start now and 2 wait for a later Update. Stopped ones
    // are dropped without using a place.
    while (!m_Pending.empty() && m_Processing.size() < kMostLoads) {
        Ptr<GameObjectRequest> request = m_Pending.front();
        m_Pending.pop_front();
        if (request->IsStoped()) continue;
        m_Processing.push_back(request);
        request->StartLoad();
    }
    // The completions may stop requests, or add some.
    for (std::size_t i = 0; i < m_Processing.size();) {
        Ptr<GameObjectRequest> request = m_Processing[i];
        if (!request->IsDone()) {
            ++i;
            continue;
        }
        // Removed before its completion runs; the next request moves to index i, which therefore
        // stays.
        m_Processing.erase(m_Processing.begin() + i);
        request->CallComplete();
    }
}

HALCYON_DESCRIBE(GameObjectRequest) {
    type.Property("IsDone", &GameObjectRequest::IsDone)
        .Property("IsStoped", &GameObjectRequest::IsStoped)
        .Method("StopRequest", &GameObjectRequest::StopRequest);
}

}  // namespace halcyon
