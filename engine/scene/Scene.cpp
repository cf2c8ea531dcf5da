/*
 * Keeps the list of live scenes and the active one, and unloads them. The survivors' scene is made
 * on first use and stays last, so the front of the list is the oldest ordinary scene. An active
 * scene that is gone is replaced when GetActive is next called.
 */
#include "engine/scene/Scene.h"

#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"

namespace halcyon {
namespace {

struct Scenes {
    std::vector<Scene*> all;  // the survivors' own scene last
    Ref<Scene> active;
};
Scenes& AllScenes() {
    static Scenes& scenes = *new Scenes;
    return scenes;
}

}  // namespace

Scene& Scene::Survivors() {
    static Scene& survivors = *[] {
        auto* scene = new Scene;
        AllScenes().all.push_back(scene);
        return scene;
    }();
    return survivors;
}

const std::vector<Scene*>& Scene::All() {
    Survivors();
    return AllScenes().all;
}

Ref<Scene> Scene::Add(std::string name) {
    Survivors();
    auto* scene = new Scene;
    scene->m_Name = std::move(name);
    auto& all = AllScenes().all;
    // Goes in before the last: [A, survivors] becomes [A, B, survivors].
    all.insert(all.end() - 1, scene);
    return scene;
}

Ref<Scene> Scene::GetActive() {
    // The survivors' scene counts too, so a size of 1 means that no ordinary scene is left.
    if (!AllScenes().active) AllScenes().active = All().size() > 1 ? All().front() : Add("EmptyScene");
    return AllScenes().active;
}
void Scene::SetActive(Ref<Scene> scene) {
    if (scene) AllScenes().active = scene;
}

void Scene::ReplaceAllWith(const Ref<Scene>& scene) {
    SetActive(scene);
    // Copied because Unload takes scenes out of the list; what hooks load meanwhile is not in the
    // copy and stays.
    const std::vector<Scene*> all = All();  // their memory stays until the end of the frame
    for (Scene* other : all)
        if (other != scene.Get() && other != &Survivors()) other->Unload();
}

std::vector<Ref<SceneObject>> Scene::GetRoots() const {
    std::vector<Ref<SceneObject>> roots;
    for (Transform* root : m_Roots)
        roots.push_back(root->Owner());
    return roots;
}

void Scene::Unload() {
    if (IsGone()) return;
    // It goes first, so that what the hooks of its objects make or load lands elsewhere.
    std::erase(AllScenes().all, this);
    BecomeGone();
    Graveyard::Bury(this);
    while (!m_Roots.empty())
        m_Roots.back()->Owner()->DestroyNow();
}

HALCYON_DESCRIBE(Scene) {
    type.Property("name", &Scene::GetName)
        .Method("GetActive", &Scene::GetActive)
        .Method("Load", &Scene::Load);
}

}  // namespace halcyon
