#pragma once

#include "engine/object/Callback.h"
#include "engine/scene/Scene.h"

namespace halcyon {

class BundleLoader;

/// Loads scenes, one at a time: whoever asks while another one is on its way takes the place of those who
/// wait for it. A scene that cannot be loaded is logged, and completes all the same.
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
    void Start(const std::string& name, SceneMode mode);

    BundleLoader& m_Bundles;
    WhenProgress m_ProgressCallback;
    WhenDone m_CompleteCallback;
    Ptr<SceneLoading> m_LoadRequest;
    Ptr<SceneLoading> m_Replaced;  // nobody waits for it any more, but it cannot be stopped
    Callback<void()> m_Next;       // starts when that one is over
    int m_LoadNumber = 0;          // of the load that the callbacks belong to
    bool m_SceneComplete = false;  // it has ended, and completes in the next update
};

}  // namespace halcyon
