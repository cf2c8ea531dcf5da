#pragma once

#include "assets/load/SceneLoader.h"
#include "assets/split/TrellisHLODController.h"

namespace halcyon {

/// Loads the shell of a split level, and then the parts that its controller asks for.
class SceneSplitLoader final : public Counted {
    HALCYON_CLASS(SceneSplitLoader, Counted)
public:
    /// `complete` runs when the controller has been started and the parts around the camera stand; for a
    /// shell without a controller, never.
    void LoadSplitScene(const std::string& shell, SceneLoader::WhenProgress progress,
                        SceneLoader::WhenDone shellComplete, SceneLoader::WhenDone complete);
    void UpdateLoader();  ///< once a frame

    static void LoadPrefabCall(const std::string& path, TrellisHLODController::WhenLoaded then);

private:
    void OnProgress(float fraction);
    void OnShellComplete();

    SceneLoader::WhenProgress m_Progress;
    SceneLoader::WhenDone m_ShellComplete, m_Complete;
    Ref<TrellisHLODController> m_Controller;
    bool m_IsShellLoaded = false;
};

}  // namespace halcyon
