/*
 * Starts a split level in two stages: first the shell scene, then the parts around the camera.
 * LoadSplitScene keeps the callbacks and resets the state, OnShellComplete opens the way, and
 * UpdateLoader looks for the controller and gives it a prefab loader and the final callback. The
 * controller also needs its SetStart, which is not called here.
 */
#include "assets/split/SceneSplitLoader.h"

#include <utility>

#include "assets/facade/EngineResource.h"
#include "assets/facade/ResFacade.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/ObjectTemplate.h"

namespace halcyon {

// A finished shell reports 0.95 and a half loaded one 0.475, so the bar is not full while parts
// are still to come.
constexpr float kShareOfShell = 0.95f;

void SceneSplitLoader::LoadSplitScene(const std::string& shell, SceneLoader::WhenProgress progress,
                                      SceneLoader::WhenDone shellComplete, SceneLoader::WhenDone complete) {
    m_Progress = std::move(progress);
    m_ShellComplete = std::move(shellComplete);
    m_Complete = std::move(complete);
    m_IsShellLoaded = false;
    // The shell may be the active scene already, and then stays. It must wait for the new start all the same.
    m_Controller = nullptr;
    if (const auto standing = TrellisHLODController::GetInstance()) standing->Stop();
    ResFacade::LoadSceneAsync(shell, {this, &SceneSplitLoader::OnProgress},
                              {this, &SceneSplitLoader::OnShellComplete});
}

void SceneSplitLoader::OnProgress(float fraction) {
    m_Progress(fraction * kShareOfShell);
}
void SceneSplitLoader::OnShellComplete() {
    m_IsShellLoaded = true;
    m_ShellComplete();
}

void SceneSplitLoader::UpdateLoader() {
    // Once a controller is found it is not set up again; until then each update looks for one.
    if (!m_IsShellLoaded || m_Controller) return;
    m_Controller = TrellisHLODController::GetInstance();
    // The exchange empties m_Complete, so the final callback is handed over once per start.
    if (m_Controller) m_Controller->SetCallBack(&LoadPrefabCall, std::exchange(m_Complete, {}));
}

void SceneSplitLoader::LoadPrefabCall(const std::string& path, TrellisHLODController::WhenLoaded then) {
    EngineResource::GetInstance()->LoadSceneObjectAsync(
        path, [then](const Ptr<Asset>& asset) { then(asset.As<ObjectTemplate>()); },
        &TypeOf<ObjectTemplate>());
}

HALCYON_DESCRIBE(SceneSplitLoader) {
    type.Constructor<>()
        .Method("LoadSplitScene", &SceneSplitLoader::LoadSplitScene)
        .Method("UpdateLoader", &SceneSplitLoader::UpdateLoader)
        .Method("LoadPrefabCall", &SceneSplitLoader::LoadPrefabCall);
}

}  // namespace halcyon
