/*
 * Loads scenes one at a time from the queue m_Loads. Add begins a load at once if the queue was
 * empty, BeginFirst fetches its bundle, Enter starts the scene, and UpdateLoader polls it. A
 * finished load stays in front until the next update, which removes it, calls `then` and begins
 * the following one. Clearing the queue cancels what is in it.
 */
#include "assets/load/SceneLoader.h"

#include "assets/load/BundleRequestMax.h"
#include "engine/scene/SceneLoading.h"

namespace halcyon {
namespace {

const std::string kEmptyScene = "EmptyScene";  // built in

void LogFailure(const std::string& name) {
    XLogger::LogError("加载场景失败:" + name);
}

std::string PathOf(const std::string& name) {
    return "Scene/" + name + ".scene";
}

}  // namespace

void SceneLoader::LoadScene(const std::string& name) {
    // Cleared before the name is compared, so queued loads are dropped even if that scene is
    // already active.
    m_Loads.clear();
    if (Scene::GetActive()->GetName() == name) return;
    const bool hasBundle = name == kEmptyScene || m_Bundles.LoadBundleByAssetPath(PathOf(name));
    if (!hasBundle || !Scene::Load(name)) LogFailure(name);
}

void SceneLoader::LoadSceneAsync(const std::string& name, const WhenProgress& progress, const WhenDone& then,
                                 SceneMode mode) {
    if (mode == SceneMode::Single) m_Loads.clear();
    Add({name, mode, progress, then});
}

void SceneLoader::LoadSceneAsyncMax(const std::string& name, const WhenProgress& progress,
                                    const WhenDone& then) {
    // The empty scene gets the first 0.3 of the progress: halfway through it reports 0.15, and
    // halfway through the real scene 0.3 + 0.7 * 0.5 = 0.65.
    constexpr float kEmptyShare = 0.3f;
    LoadSceneAsync(kEmptyScene, [progress](float fraction) { progress(kEmptyShare * fraction); }, {});
    // Added directly, because LoadSceneAsync in Single mode would clear the empty scene that was
    // just queued.
    Add({name, SceneMode::Single,
         [progress](float fraction) { progress(kEmptyShare + (1 - kEmptyShare) * fraction); }, then});
}

void SceneLoader::Add(Load load) {
    m_Loads.push_back(std::make_shared<Load>(std::move(load)));
    if (m_Loads.size() == 1) BeginFirst();
}

void SceneLoader::BeginFirst() {
    const std::shared_ptr<Load> load = m_Loads.front();
    load->hasBegun = true;
    load->isDone = Scene::GetActive()->GetName() == load->name;
    if (load->isDone) return XLogger::Guard([&] { load->progress(1); });
    if (load->name == kEmptyScene) return Enter(*load);
    m_Bundles.LoadBundleAsync(PathOf(load->name), [this, load](const Ptr<Bundle>&) {
        // The bundle may arrive after the queue was cleared; a load that is no longer in front is
        // then ignored.
        if (!m_Loads.empty() && m_Loads.front() == load) Enter(*load);
    });
}

void SceneLoader::Enter(Load& load) {
    load.loading = Scene::LoadAsync(load.name, load.mode);
    load.isDone = !load.loading;
    if (load.isDone) LogFailure(load.name);
}

void SceneLoader::UpdateLoader() {
    if (!m_Loads.empty() && m_Loads.front()->isDone) {
        const std::shared_ptr<Load> done = m_Loads.front();
        // Removed before `then` runs, so that a scene requested there finds the queue without this
        // load.
        m_Loads.pop_front();
        XLogger::Guard([&] { done->then(); });  // it may load the next scene
    }
    if (m_Loads.empty()) return;
    // This copy keeps the load alive if its progress callback clears the queue.
    const std::shared_ptr<Load> load = m_Loads.front();
    if (!load->hasBegun) return BeginFirst();
    if (!load->loading) return;
    load->isDone = load->loading->IsDone();
    XLogger::Guard([&] { load->progress(load->loading->GetProgress()); });
}

}  // namespace halcyon
