#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace halcyon {

class Animator;
class GameObjectPool;

/// Marks an object as made by a pool. A copy of a marked object belongs to the same pool from the moment it
/// wakes, as one that is in use. Its next user finds its scale and its animators as new.
class ReuseGameObject final : public Component {
    HALCYON_CLASS(ReuseGameObject, Component)
public:
    const std::string& GetPrefabPath() const { return m_PrefabPath; }
    Vector3 GetDefaultScale() const { return m_DefaultScale; }
    bool IsReleased() const { return m_IsReleased; }  ///< it waits in its pool
    bool IsCreateByPool() const { return bool(m_Pool); }
    bool IsInited() const { return m_Inited; }

    /// Counts the takes of this object, from 1; 0 while it is in its pool. See PoolLease.
    unsigned GetTakeNumber() const { return m_IsReleased ? 0 : m_TakeNumber; }

    // Steps of the pool.
    void Init(std::string path, Ref<GameObjectPool> pool);
    void Get();
    void Release();
    Ref<GameObjectPool> GetPool() const { return m_Pool; }
    void MoveTo(Ref<GameObjectPool> pool);  ///< its own pool has gone, and another one holds its path now

protected:
    void OnCreated() override;
    void OnDestroyed() override { MoveTo(nullptr); }

private:
    std::string m_PrefabPath;
    Vector3 m_DefaultScale;
    Ref<GameObjectPool> m_Pool;
    std::vector<Ref<Animator>> m_Animators;
    unsigned m_TakeNumber = 0;
    bool m_IsReleased = true;
    bool m_Inited = false;
};

}  // namespace halcyon
