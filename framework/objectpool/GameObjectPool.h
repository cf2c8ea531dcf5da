#pragma once

#include "framework/objectpool/ReuseGameObject.h"
#include "framework/transform/Original.h"

namespace halcyon {

/// The objects made from one template. Those that nobody uses wait below the pool's own object; the one given
/// back last is taken first.
///
/// Parking and taking restore activity, parent, position, rotation and scale. Users reset all else they
/// change.
class GameObjectPool final : public Component {
    HALCYON_CLASS(GameObjectPool, Component)
public:
    /// Without a prototype the template is loaded now.
    void Init(const std::string& path, Original prototype);

    const std::string& GetPrefabPath() const { return m_PrefabPath; }
    int GetCountAll() const { return m_CountAll; }  ///< living objects, taken or idle
    int GetCountInactive() const { return int(m_Idle.size()); }
    int GetCountActive() const { return m_CountAll - GetCountInactive(); }

    /// Nothing without a template, or when the idle object on top was destroyed by other hands.
    Ref<SceneObject> Take();
    void ReleaseOne(Ref<ReuseGameObject> marker);

    /// Destroys objects that were idle for too long. False when the pool has had no living object for long
    /// enough to go.
    bool Age(float seconds);

    void CountObject(int change) { m_CountAll += change; }

private:
    struct Idle {
        Ref<ReuseGameObject> marker;
        double since;
    };
    Ref<ReuseGameObject> Create();
    Ref<ReuseGameObject> TakeIdle();

    std::string m_PrefabPath;
    Original m_Prototype;
    std::vector<Idle> m_Idle;  // those that wait longest come first
    int m_CountAll = 0;
    float m_LifeLeft = 0;
};

}  // namespace halcyon
