#pragma once

#include <string>

#include "framework/objectpool/PoolLease.h"

namespace halcyon {

/// What all effects share: one instance of a template from the pool, and a lifetime.
///
/// **An effect owns its instance or nothing.** The instance may come late or never, and the pool may take it
/// back with whatever it hangs on; then every call only stores. Release is final and may come at any time.
class PooledEffect : public Counted {
    HALCYON_CLASS(PooledEffect, Counted)
public:
    const std::string& getEffectPath() const { return m_EffectPath; }
    bool IsReleased() const { return m_IsReleased; }
    Ref<SceneObject> GetInstance() const { return m_Instance.Get(); }

    void Load(bool async);
    virtual void Tick() = 0;
    void Release();

protected:
    static constexpr float kUsualLifeTime = 10;

    explicit PooledEffect(std::string effectPath, Callback<void()> onLoaded = {})
        : m_OnLoaded(std::move(onLoaded)), m_EffectPath(std::move(effectPath)) {}

    virtual void OnArrived(SceneObject& instance) = 0;
    virtual void OnRelease() = 0;  ///< before the instance goes back

    bool Age();  ///< by this frame; false for one that does not end by itself, or has ended
    bool IsOver() const { return m_LifeTime < m_Age; }

    float m_LifeTime = kUsualLifeTime, m_Age = 0;  // seconds
    bool m_AutoDestroy = false;
    Callback<void()> m_OnLoaded;  // runs once, also when there is no instance to be had

private:
    void Receive(Ref<SceneObject> instance);
    void StopLoading();

    bool m_IsReleased = false;
    PoolLease m_Instance;
    Ptr<GameObjectRequest> m_Request;
    const std::string m_EffectPath;
};

}  // namespace halcyon
