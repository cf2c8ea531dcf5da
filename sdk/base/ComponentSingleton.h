#pragma once

#include "engine/core/Log.h"
#include "engine/scene/World.h"

namespace halcyon::pelican {

/// A component of which there is one: it is found in the scenes, or made when first asked for.
template <class T>
class ComponentSingleton : public Component {
public:
    /// Nothing once an instance that outlasts the scenes has ended: the application is quitting then.
    static Ref<T> Instance() {
        const std::string& name = TypeOf<T>().GetName();
        if (s_IsQuitting) {
            Log::Warning("[Singleton] Instance '" + name +
                         "' already destroyed on application quit. Won't create again - returning null.");
            return nullptr;
        }
        if (s_Instance) return s_Instance;
        const std::vector<Ref<T>> found = World::FindAll<T>();
        if (found.size() > 1)
            Log::Error(
                "[Singleton] Something went really wrong  - there should never be more than 1 singleton! "
                "Reopening the scene might fix it.");
        return s_Instance = found.empty() ? SceneObject::New("[" + name + "]")->template AddComponent<T>()
                                          : found.front();
    }

    static bool IsDontDestroyOnLoad() {
        // The last scene is that of the survivors.
        return s_Instance && s_Instance->GetObject()->GetScene().Get() == Scene::All().back();
    }

protected:
    friend struct halcyon::ComponentHooks;
    void OnDestroyed() override { s_IsQuitting |= IsDontDestroyOnLoad(); }

private:
    static inline Ref<T> s_Instance;
    static inline bool s_IsQuitting = false;
};

}  // namespace halcyon::pelican
