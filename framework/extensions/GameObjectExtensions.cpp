/*
 * Gives scripts a set of helpers on scene objects: layers, parents, visibility, components and a
 * distance on the ground. The functions stand on their own and keep no state between calls; the
 * description at the end binds them to script names. Where a call changes the hierarchy or the
 * list of components, the code first collects what it will touch and changes it in a second loop.
 * FindOrCreate is the one function here that other C++ code can call.
 */
#include "engine/object/ClassBuilder.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "framework/extensions/CopyComponent.h"
#include "framework/extensions/FindOrCreate.h"
#include "framework/transform/ObjectOrComponent.h"
#include "framework/transform/XTransformUtil.h"

namespace halcyon {

// Has no data of its own: it is the type under which the functions below are described to scripts.
struct GameObjectExtensions {
    HALCYON_PLAIN(GameObjectExtensions)
};

// A second call with the same name returns the first object while that is active. An inactive one
// is not found, so a new object of the same name is made.
Ref<SceneObject> FindOrCreate(const std::string& name) {
    if (Ref<SceneObject> found = SceneObject::Find(name)) return found;
    Ref<SceneObject> object = SceneObject::New(name);
    object->SurviveSceneLoads();
    return object;
}

namespace {

// The callback returns true for each object, so none of them ends the walk early.
void SetLayerRecursively(Ref<SceneObject> object, Layer layer) {
    object->Walk([&](SceneObject& part) {
        part.SetLayer(layer);
        return true;
    });
}

/// Every active object below, itself included, loses its parent and stays where it is.
std::vector<Ref<SceneObject>> UnparentChildren(Ref<SceneObject> object, bool onlyMeshes) {
    std::vector<Ref<SceneObject>> taken;
    // Collected before a parent is changed, because unparenting alters the hierarchy being
    // searched. With A above B above C, all three end up without a parent; with onlyMeshes, an
    // object without a mesh renderer keeps its parent and moves along with it.
    for (Ref<Transform> transform : object->GetComponentsInChildren<Transform>())
        if (!onlyMeshes || transform->GetComponent<MeshRenderer>()) taken.push_back(transform->GetObject());
    for (Ref<SceneObject> part : taken)
        part->GetTransform()->SetParent(nullptr);
    return taken;
}

/// Switches all renderers below on or off.
void SetVisible(Ref<SceneObject> object, bool visible) {
    for (Ref<Renderer> renderer : object->GetComponentsInChildren<Renderer>(true))
        renderer->SetEnabled(visible);
}

/// All of the class, at once, the last one first; false when there is none.
bool TryRemoveComponent(Ref<SceneObject> object, const Type* type) {
    // Destroying a component changes the object's list, so the matches are gathered first. IsA
    // also accepts derived classes, and a null type matches nothing, which gives false.
    std::vector<Ref<Component>> found;
    for (Component* part : object->Components())
        if (type && part->GetType().IsA(*type)) found.push_back(part);
    for (std::size_t i = found.size(); i-- > 0;)
        found[i]->DestroyNow();
    return !found.empty();
}

/// How far it is to the first box in that direction on the ground, up to the distance.
float RaycastDistance(Ref<SceneObject> object, Vector3 direction, float distance, int layerMask, float) {
    // Height is dropped: x and z of the position and direction form the 2D ray. Without a hit the
    // result is the distance itself, so 10 for a ray of 10 means that nothing is nearer than that.
    const Vector3 from = object->GetTransform()->GetPosition();
    return Physics::RaycastGround({from.x, from.z}, {direction.x, direction.z}, distance, layerMask)
        .value_or(distance);
}

void SetParentTransform(Ref<SceneObject> object, Ref<Transform> parent, bool keepsWorldPlacement) {
    object->GetTransform()->SetParent(parent, keepsWorldPlacement);
}
void SetParent(Ref<SceneObject> object, Ref<SceneObject> parent, bool keepsWorldPlacement) {
    SetParentTransform(object, ObjectOrComponent(parent).GetTransform(), keepsWorldPlacement);
}

}  // namespace

// Values behind a function are the defaults of its last parameters: scripts that leave them out
// keep the world placement in SetParent, while the ResetToParent pair always passes false.
HALCYON_DESCRIBE(GameObjectExtensions) {
    type.Method("FindOrCreate", &FindOrCreate)
        .Extension("SetLayerRecursively", &SetLayerRecursively)
        .Extension("UnparentChildren", &UnparentChildren, false)
        .Extension("EnableParticleScaleInChildren", &ParticleSystem::ScaleAllWithHierarchy)
        .Extension("SetVisible", &SetVisible)
        .Extension("GetChild",
                   [](Ref<SceneObject> object, const std::string& path) -> Ref<SceneObject> {
                       return ObjectOrComponent(object->GetTransform()->Find(path));
                   })
        .Extension("SetParent", &SetParent, true)
        .Extension("ResetToParent",
                   [](Ref<SceneObject> object, Ref<SceneObject> parent) { SetParent(object, parent, false); })
        .Extension("SetParentTransform", &SetParentTransform, true)
        .Extension(
            "ResetToParentTransform",
            [](Ref<SceneObject> object, Ref<Transform> parent) { SetParentTransform(object, parent, false); })
        .Extension("GetOrAddComponent", &XTransformUtil::GetOrAddComponent)
        .Extension("TryRemoveComponent", &TryRemoveComponent)
        .Extension("CopyComponent",
                   [](Ref<SceneObject> object, Component& source, ScriptStack& stack) {
                       // A component of the source's own class is reused if the object has one, so
                       // copying twice does not add a second.
                       PushCopyOf(stack, XTransformUtil::GetOrAddComponent(object, &source.GetType()),
                                  &source);
                   })
        .Extension("RaycastDistance", &RaycastDistance, 0);
}

}  // namespace halcyon
