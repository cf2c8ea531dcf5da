#include "assets/load/SceneLoader.h"

#include "assets/load/BundleRequestMax.h"
#include "engine/scene/SceneLoading.h"

namespace halcyon {
namespace {

constexpr std::string_view kEmptyScene = "EmptyScene";  // built in

void LogFailure(const std::string& name) {
    XLogger::LogError("加载场景失败:" + name);
}

std::string PathOf(const std::string& name) {
    return "Scene/" + name + ".scene";
}

}  // namespace

void SceneLoader::LoadScene(const std::string& name) {
    if (Scene::GetActive()->GetName() == name) return;
    const bool hasBundle = name == kEmptyScene || m_Bundles.LoadBundleByAssetPath(PathOf(name));
    if (hasBundle && Scene::Load(name)) return;
    LogFailure(name);
    if (hasBundle) m_Bundles.DropDamagedBundles(PathOf(name));
}

void SceneLoader::LoadSceneAsync(const std::string& name, const WhenProgress& progress, const WhenDone& then,
                                 SceneMode mode) {
    const int number = ++m_LoadNumber;
    m_ProgressCallback = progress;
    m_CompleteCallback = then;
    m_Next = {};
    if (m_LoadRequest && !m_LoadRequest->IsDone()) m_Replaced = m_LoadRequest;
    m_LoadRequest = nullptr;
    m_SceneComplete = !m_Replaced && Scene::GetActive()->GetName() == name;
    if (m_SceneComplete) return progress(1);
    if (name == kEmptyScene) return Start(name, mode);

    m_Bundles.LoadBundleAsync(PathOf(name), [this, name, mode, number](const Ptr<Bundle>&) {
        if (number == m_LoadNumber)
            Start(name, mode);
        else if (mode == SceneMode::Additive)  // nobody waits, but it belongs to the world
            Scene::LoadAsync(name, mode);
    });
}

void SceneLoader::Start(const std::string& name, SceneMode mode) {
    if (m_Replaced) {
        m_Next = [this, name, mode] { Start(name, mode); };
        return;
    }
    m_LoadRequest = Scene::LoadAsync(name, mode);
    m_SceneComplete = !m_LoadRequest;
    if (m_SceneComplete) LogFailure(name);
}

void SceneLoader::LoadSceneAsyncMax(const std::string& name, const WhenProgress& progress,
                                    const WhenDone& then) {
    constexpr float kEmptyShare = 0.3f;
    const WhenProgress second = [progress](float fraction) {
        progress(kEmptyShare + (1 - kEmptyShare) * fraction);
    };
    LoadSceneAsync(
        std::string(kEmptyScene), [progress](float fraction) { progress(kEmptyShare * fraction); },
        [this, name, second, then] { LoadSceneAsync(name, second, then); });
}

void SceneLoader::UpdateLoader() {
    if (m_Replaced && m_Replaced->IsDone()) {
        m_Replaced = nullptr;
        std::exchange(m_Next, {})();
    }
    if (std::exchange(m_SceneComplete, false)) {
        m_LoadRequest = nullptr;
        m_ProgressCallback = {};
        const WhenDone then = std::exchange(m_CompleteCallback, {});  // it may load the next scene
        XLogger::Guard([&] { then(); });
    }
    if (!m_LoadRequest || m_SceneComplete) return;
    m_SceneComplete = m_LoadRequest->IsDone();
    if (m_LoadRequest->HasFailed()) m_Bundles.DropDamagedBundles(PathOf(m_LoadRequest->GetName()));
    XLogger::Guard([&] { m_ProgressCallback(m_LoadRequest->GetProgress()); });
}

}  // namespace halcyon
