#pragma once

#include <string>
#include <vector>

#include "engine/object/Ptr.h"
#include "engine/object/Type.h"

namespace halcyon {

class SceneLoading;
class SceneObject;
class Transform;

enum class SceneMode {
    Single,          ///< in place of all others
    Additive,        ///< beside them
    AdditiveActive,  ///< beside them, and the active one before its first hook runs
};

/// A set of root objects that come and go together.
class Scene final : public Object {
    HALCYON_CLASS(Scene, Object)
public:
    /// New objects belong to the active scene. There always is one.
    static Ref<Scene> GetActive();
    static void SetActive(Ref<Scene> scene);
    static Ref<Scene> Add(std::string name);  ///< empty, beside the others
    static const std::vector<Scene*>& All();

    // From "Scene/<name>.scene", built in or in an open bundle; nothing when it is in neither.
    static Ref<Scene> Load(const std::string& name);  ///< at once, in place of all others
    static Ptr<SceneLoading> LoadAsync(const std::string& name, SceneMode mode = SceneMode::Single);
    /// Makes it the active one and unloads all others. What survives scene loads stays.
    static void ReplaceAllWith(const Ref<Scene>& scene);

    const std::string& GetName() const { return m_Name; }
    std::vector<Ref<SceneObject>> GetRoots() const;
    std::string ToString() const override { return m_Name; }

    /// Destroys its objects at once. If it was the active one, the oldest of the others takes over.
    void Unload();

private:
    friend class ObjectTree;
    friend class SceneObject;
    friend class World;

    /// The one whose objects survive scene loads.
    static Scene& Survivors();

    std::string m_Name;
    std::vector<Transform*> m_Roots;
};

}  // namespace halcyon
