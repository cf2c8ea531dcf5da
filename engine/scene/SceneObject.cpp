/*
 * Creates, finds, copies and destroys scene objects, leaving the changes to the hierarchy to
 * ObjectTree. Building or copying comes first and attaching second, so an object joins its parent
 * or the roots as a finished tree. Only root objects know their scene; the others find it by
 * climbing. Most operations check for a transform first and do nothing without one, while changes
 * to a template's objects are refused with an Error.
 */
#include "engine/scene/SceneObject.h"

#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/ObjectTree.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

namespace halcyon {

Ref<SceneObject> SceneObject::New(std::string name) {
    return New(std::move(name), Transform::StaticType());
}
Ref<SceneObject> SceneObject::New(std::string name, const Type& transformType) {
    SceneObject* object = ObjectTree::Build(std::move(name), transformType);
    // No parent makes it a root object.
    ObjectTree::Attach(*object, nullptr);
    return object;
}

Ref<SceneObject> SceneObject::Find(std::string_view path) {
    SceneObject* found = nullptr;
    // "Menu/Ok" splits into the name "Menu" and the rest "Ok"; "Menu" alone leaves the rest empty.
    // The first name may match at any depth, the rest is looked up below that match.
    std::string_view name = path.substr(0, path.find('/'));
    std::string_view rest = name.size() < path.size() ? path.substr(name.size() + 1) : std::string_view();
    if (name.empty() && !rest.empty()) return Find(rest);  // "/Root/Child" starts at the roots as well
    for (SceneObject* root : World::GetRoots())
        root->Walk([&](SceneObject& object) {
            // False only skips what is below, so the walk still reaches siblings after a match;
            // the check on found keeps the first one. Nothing below an inactive object is active,
            // so that branch is left out.
            if (found || !object.m_ActiveInHierarchy) return false;
            if (object.m_Name == name) {
                SceneObject* target = &object;
                if (!rest.empty()) {
                    Ref<Transform> below = object.m_Transform->Find(rest);
                    // A match without the rest below it does not end the search: another object of
                    // the same name may have it.
                    target = below ? below->Owner() : nullptr;
                }
                if (target && target->m_ActiveInHierarchy) found = target;
            }
            return !found;
        });
    return found;
}

Ref<SceneObject> SceneObject::FindWithTag(std::string_view tag) {
    SceneObject* found = nullptr;
    for (SceneObject* root : World::GetRoots())
        root->Walk([&](SceneObject& object) {
            if (found || !object.m_ActiveInHierarchy) return false;
            if (object.m_Tag == tag) found = &object;
            return !found;
        });
    return found;
}

void SceneObject::Walk(const std::function<bool(SceneObject&)>& visit) {
    if (!visit(*this) || !m_Transform) return;
    const auto& children = m_Transform->Children();
    for (std::size_t i = 0; i < children.size(); ++i)
        children[i]->Owner()->Walk(visit);
}

SceneObject* SceneObject::ParentObject() const {
    return m_Transform && m_Transform->Parent() ? m_Transform->Parent()->Owner() : nullptr;
}
Ref<Transform> SceneObject::GetTransform() const {
    return m_Transform;
}

// The scene is read from the root alone, so moving a root to another scene moves its whole tree.
// The answer is null while the tree is still being built.
Ref<Scene> SceneObject::GetScene() const {
    const SceneObject* root = this;
    while (const SceneObject* parent = root->ParentObject())
        root = parent;
    return root->m_Scene;
}

void SceneObject::SurviveSceneLoads() {
    if (!m_Transform) return;
    SceneObject* root = m_Transform->GetRoot()->Owner();
    // A root without a scene is still being built or gone, and one among the survivors has nothing
    // to change.
    if (root->m_Dying || !root->m_Scene || root->m_Scene == &Scene::Survivors()) return;
    // Must come before m_Scene changes, as that tells which list holds the root. ReplaceAllWith
    // passes over the survivors' scene, which is what keeps the tree alive.
    std::erase(root->m_Scene->m_Roots, root->m_Transform);
    root->m_Scene = &Scene::Survivors();
    root->m_Scene->m_Roots.push_back(root->m_Transform);
}

void SceneObject::SetActive(bool active) {
    if (active == m_ActiveSelf || !m_Transform) return;
    // Set before the update, which works out the activity in the hierarchy from it.
    m_ActiveSelf = active;
    ObjectTree::UpdateActivity(*this);
}

Component* SceneObject::Add(const Type& type) {
    return m_Transform && !m_Dying ? ObjectTree::AddComponent(*this, type) : nullptr;
}

void SceneObject::RefuseIfPrototype() const {
    if (m_IsPrototype) throw Error(m_Name + " belongs to a template; take a copy of it");
}

// No parent is fine and means a root object. The copying methods call this before they copy, so
// that an Error leaves no half-placed copy behind.
void SceneObject::CheckParent(const Ref<Transform>& parent) {
    if (!parent) return;
    const SceneObject& object = *parent->Owner();
    object.RefuseIfPrototype();
    if (object.m_Dying) throw Error(object.m_Name + " is being destroyed and takes no children");
}

Ref<Component> SceneObject::GetComponent(ClassOrNothing type) const {
    // The first match wins, and the transform stands first in the list.
    if (type)
        for (Component* component : m_Components)
            if (component->GetType().IsA(*type.type)) return component;
    return nullptr;
}

Ref<SceneObject> SceneObject::Copy() const {
    if (!m_Transform) return nullptr;
    const Transform& source = *m_Transform;  // hooks of the copy may destroy this object
    const Ref<SceneObject> copy = ObjectTree::Copy(*this);
    if (!copy) return nullptr;
    // Placed before it is attached, so that it enters the scene with its final placement. The copy
    // has no parent yet, and takes the source's world values rather than its local ones.
    copy->m_Transform->PlaceInWorld(source.GetPosition(), source.GetRotation(), source.GetWorldScale());
    ObjectTree::Attach(*copy, nullptr);
    return copy;
}
Ref<SceneObject> SceneObject::Copy(Ref<Transform> parent) const {
    if (!m_Transform) return nullptr;
    CheckParent(parent);
    const Ref<SceneObject> copy = ObjectTree::Copy(*this);
    if (copy) ObjectTree::Attach(*copy, parent.Get());
    return copy;
}
Ref<SceneObject> SceneObject::Copy(Ref<Transform> parent, Vector3 worldPosition) const {
    if (!m_Transform) return nullptr;
    CheckParent(parent);
    const Ref<SceneObject> copy = ObjectTree::Copy(*this);
    if (!copy) return nullptr;
    // The parent comes first because the world position is turned into a local one below it: under
    // an unrotated, unscaled parent at x = 10, a world x of 12 becomes a local 2. AfterMove comes
    // last, when the placement is final.
    ObjectTree::Move(*copy, parent.Get());
    copy->m_Transform->SetPosition(worldPosition);
    copy->m_Transform->SetRotation({});
    ObjectTree::AfterMove(*copy);
    return copy;
}

void SceneObject::Destroy() {
    RefuseIfPrototype();
    // Only marks it; the object can still be used and moved until the frame ends.
    World::Doom(this);
}
void SceneObject::DestroyNow() {
    RefuseIfPrototype();
    // Without a transform there is nothing left to take down, so a second call does nothing.
    if (m_Transform) ObjectTree::Destroy(*this);
}

std::string SceneObject::ToString() const {
    return m_Name + " (SceneObject)";
}

HALCYON_DESCRIBE(SceneObject) {
    // Properties given without a setter can only be read; activity changes through SetActive. The
    // casts and Overload pick one of several functions with the same name.
    type.Property("name", &SceneObject::GetName, &SceneObject::SetName)
        .Property("tag", &SceneObject::GetTag, &SceneObject::SetTag)
        .Property("layer", &SceneObject::GetLayer, &SceneObject::SetLayer)
        .Property("activeSelf", &SceneObject::IsActiveSelf)
        .Property("activeInHierarchy", &SceneObject::IsActiveInHierarchy)
        .Property("transform", &SceneObject::GetTransform)
        .Method("SetActive", &SceneObject::SetActive)
        .Method("Find", &SceneObject::Find)
        .Method("FindWithTag", &SceneObject::FindWithTag)
        .Method("New", Overload<std::string>(&SceneObject::New))
        .Method("AddComponent",
                static_cast<Ref<Component> (SceneObject::*)(ClassOrNothing)>(&SceneObject::AddComponent))
        .Method("GetComponent", static_cast<Ref<Component> (SceneObject::*)(ClassOrNothing) const>(
                                    &SceneObject::GetComponent))
        .Method("Destroy", &SceneObject::Destroy)
        .Method("DestroyNow", &SceneObject::DestroyNow);
}

HALCYON_EXTEND(Layer) {
    // The named layers end at 18, but unnamed numbers up to 31 are valid too.
    type.Range(0, 31);
}

}  // namespace halcyon
