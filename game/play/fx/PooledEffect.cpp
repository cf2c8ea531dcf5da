/*
 * Carries an effect from its request to the pool until its instance is given back. Load leads to
 * Receive, at once or later; Age counts the time of effects that end by themselves; Release ends
 * it for good, after which Load does nothing.
 */
#include "game/play/fx/PooledEffect.h"

#include <utility>

#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"

namespace halcyon {

void PooledEffect::Load(bool async) {
    if (m_Instance) return XLogger::LogError("Effect Have Been Downloaded");
    if (m_IsReleased) return;
    // A second Load before the first has arrived replaces it.
    StopLoading();
    if (async)
        m_Request = PoolManager::LoadGameObjectAsync(m_EffectPath, {this, &PooledEffect::Receive});
    else
        Receive(PoolManager::LoadGameObject(m_EffectPath));
}

void PooledEffect::Receive(Ref<SceneObject> instance) {
    m_Request = nullptr;
    m_Instance = PoolLease(instance);
    if (m_IsReleased) return m_Instance.GiveBack();  // by a hook of the instance, as it woke
    if (instance) OnArrived(*instance);
    // Runs for a null instance too. It is taken out first, so it runs at most once.
    std::exchange(m_OnLoaded, nullptr)();
}

void PooledEffect::StopLoading() {
    if (const Ptr<GameObjectRequest> request = std::exchange(m_Request, nullptr)) request->StopRequest();
}

bool PooledEffect::Age() {
    // The answer says whether time was counted, not whether it is up.
    if (!m_AutoDestroy || m_IsReleased) return false;
    m_Age += float(Clock::Step());
    return true;
}

void PooledEffect::Release() {
    // Marked first, so a hook that releases again returns here.
    if (std::exchange(m_IsReleased, true)) return;
    const Ptr<PooledEffect> self = this;  // its callbacks may be its last holders
    StopLoading();
    m_OnLoaded = nullptr;
    // Before the instance goes back, so the hook can still use it.
    OnRelease();
    m_Instance.GiveBack();
}

HALCYON_DESCRIBE(PooledEffect) {
    type.Property("getEffectPath", &PooledEffect::getEffectPath)
        .Method("Load", &PooledEffect::Load)
        .Method("Tick", &PooledEffect::Tick)
        .Method("Release", &PooledEffect::Release);
}

}  // namespace halcyon
