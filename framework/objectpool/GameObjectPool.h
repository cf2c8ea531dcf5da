#pragma once

#include <unordered_set>

#include "framework/objectpool/ReuseGameObject.h"
#include "framework/transform/Original.h"

namespace halcyon {

/// The objects made from one template. Those that nobody uses wait below the pool's own object; the one given
/// back last is taken first.
///
/// Parking and taking restore activity, parent, position, rotation and scale. Users reset all other changes.
class GameObjectPool final : public Component {
    HALCYON_CLASS(GameObjectPool, Component)
public:
    /// Without a prototype the template is loaded now.
    void Init(const std::string& path, Original prototype);

    const std::string& GetPrefabPath() const { return m_PrefabPath; }
    int GetCountAll() const;  ///< living objects, taken or idle
    int GetCountInactive() const { return int(m_Idle.size()); }
    int GetCountActive() const { return int(m_Taken.size()); }

    /// Nothing without a template, when the idle object on top was destroyed by other hands, or when the
    /// object gave itself back as it woke.
    Ref<SceneObject> Take();
    void ReleaseOne(const Ptr<PooledObject>& pooled);
    void Add(const Ptr<PooledObject>& pooled);  ///< an idle one
    void Forget(const Ptr<PooledObject>& pooled) { m_Taken.erase(pooled); }

    /// Destroys objects that were idle for too long. False when the pool has had no living object for long
    /// enough to go.
    bool Age(float seconds);

private:
    bool Create();

    std::string m_PrefabPath;
    Original m_Prototype;
    std::vector<Ptr<PooledObject>> m_Idle;  // those that wait longest come first
    std::unordered_set<Ptr<PooledObject>> m_Taken;
    float m_LifeLeft = 0;
};

}  // namespace halcyon
