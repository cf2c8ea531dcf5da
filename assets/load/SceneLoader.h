#pragma once

#include <deque>
#include <memory>

#include "engine/object/Callback.h"
#include "engine/scene/Scene.h"

namespace halcyon {

class BundleLoader;

/// Loads scenes one after the other. One that takes the place of all others makes those before it pointless:
/// they do not come, and nobody hears of them any more. A scene that cannot be loaded is logged, and
/// completes all the same.
class SceneLoader {
public:
    using WhenProgress = Callback<void(float fraction)>;
    using WhenDone = Callback<void()>;

    explicit SceneLoader(BundleLoader& bundles) : m_Bundles(bundles) {}
    SceneLoader(const SceneLoader&) = delete;
    SceneLoader& operator=(const SceneLoader&) = delete;

    void LoadScene(const std::string& name);  ///< at once
    /// `then` runs in a later frame, also when the scene is the active one already.
    void LoadSceneAsync(const std::string& name, const WhenProgress& progress, const WhenDone& then,
                        SceneMode mode = SceneMode::Single);
    /// By way of the empty scene, so that the old scene and the new one are never in memory together.
    void LoadSceneAsyncMax(const std::string& name, const WhenProgress& progress, const WhenDone& then);
    void UpdateLoader();  ///< once a frame

private:
    struct Load {
        std::string name;
        SceneMode mode;
        WhenProgress progress;
        WhenDone then;
        bool hasBegun = false, isDone = false;
        Ptr<SceneLoading> loading;  // once the scene's bundle is there
    };

    void Add(Load load);
    void BeginFirst();
    void Enter(Load& load);

    BundleLoader& m_Bundles;
    std::deque<std::shared_ptr<Load>> m_Loads;  // the first one is under way
};

}  // namespace halcyon
