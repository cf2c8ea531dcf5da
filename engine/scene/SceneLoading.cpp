/*
 * Turns a scene file into a live scene, at once or when a background load is done. Both ways end
 * in Enter, which reads the objects, adds a scene for them, settles which scenes stay and only
 * then lets the objects in.
 */
#include "engine/scene/SceneLoading.h"

#include "engine/asset/Assets.h"
#include "engine/core/Log.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/ObjectTree.h"

namespace halcyon {
namespace {

std::string PathOf(std::string_view name) {
    return "Scene/" + std::string(name) + ".scene";
}

Ref<Scene> Enter(const std::string& name, SceneMode mode) {
    const auto objects = Assets::Load<SceneTemplate>(PathOf(name));
    // Leaves before any scene is touched, so a failed load keeps the old ones.
    if (!objects) return nullptr;
    SceneObject& holder = *objects->TakeObjects();
    const Ref<Scene> scene = Scene::Add(name);
    // The new scene is active before its objects enter, so what their hooks create belongs to it.
    if (mode == SceneMode::Single) Scene::ReplaceAllWith(scene);
    if (mode == SceneMode::AdditiveActive) Scene::SetActive(scene);
    if (scene)
        ObjectTree::EnterScene(holder, *scene);
    else
        holder.DestroyNow();  // a hook of the old scenes has loaded another one in its place
    return scene;
}

}  // namespace

Ref<Scene> Scene::Load(const std::string& name) {
    return Enter(name, SceneMode::Single);
}

Ptr<SceneLoading> Scene::LoadAsync(const std::string& name, SceneMode mode) {
    Ptr<AssetLoading> objects = Assets::LoadAsync(PathOf(name), SceneTemplate::StaticType());
    return objects ? Make<SceneLoading>(name, mode, std::move(objects)) : nullptr;
}

SceneLoading::SceneLoading(std::string name, SceneMode mode, Ptr<AssetLoading> objects)
    : m_Name(std::move(name)), m_Mode(mode), m_Objects(std::move(objects)) {
    Begin();
}

bool SceneLoading::Step(bool) {
    if (!m_Objects->IsDone() || !m_IsActivationAllowed) return false;
    m_Scene = Enter(m_Name, m_Mode);
    if (!m_Scene) Log::Error("The scene " + m_Name + " cannot be loaded");
    return true;
}

float SceneLoading::GetProgress() const {
    // Half of the objects read gives 0.45; the last tenth is left for entering the world.
    return IsDone() ? 1 : 0.9f * m_Objects->GetProgress();
}

HALCYON_DESCRIBE(SceneLoading) {}

}  // namespace halcyon
