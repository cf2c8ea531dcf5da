#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace halcyon {

class Animator;
class GameObjectPool;
class Renderer;
class ReuseGameObject;

/// All that is known of one object of a pool, from before it wakes; shared by the pool and its marker.
struct PooledObject final : Counted {
    Ref<ReuseGameObject> marker;
    Ref<GameObjectPool> pool;
    bool isTaken = false;
    unsigned takes = 0;
    double idleSince = 0;

    /// From 1; 0 while nobody has it. See PoolLease.
    unsigned GetTakeNumber() const { return isTaken ? takes : 0; }
};

/// Marks an object as made by a pool. Its next user finds its scale, its animators and the drawing order of
/// all its parts as new. A copy of such an object is an object like any other, and belongs to no pool.
class ReuseGameObject final : public Component {
    HALCYON_CLASS(ReuseGameObject, Component)
public:
    const std::string& GetPrefabPath() const { return m_PrefabPath; }
    Vector3 GetDefaultScale() const { return m_DefaultScale; }
    bool IsTaken() const { return m_Pooled && m_Pooled->isTaken; }
    bool IsReleased() const { return m_Pooled && !m_Pooled->isTaken; }
    bool IsCreateByPool() const { return m_Pooled && m_Pooled->pool; }

    // Steps of the pool.
    void Init(std::string path, Ref<GameObjectPool> pool);
    void Get();
    void Release();
    const Ptr<PooledObject>& GetPooled() const { return m_Pooled; }  ///< nothing for a copy

protected:
    void OnDestroyed() override;

private:
    std::string m_PrefabPath;
    Vector3 m_DefaultScale;
    std::vector<Ref<Animator>> m_Animators;
    std::vector<std::pair<Ref<Renderer>, int>> m_SortingOrders;
    Ptr<PooledObject> m_Pooled;
};

}  // namespace halcyon
