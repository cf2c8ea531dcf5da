/*
 * Builds, copies, moves, switches and destroys trees of objects. Construction and Move only link
 * things together; UpdateActivity then lets MarkActive set the flags of a subtree and collect the
 * components concerned, and Settle brings each of these to its new state. Destruction takes the
 * same path with the dying flag set, so the disabling hooks run while the tree is whole, and Bury
 * ends what is left. Because hooks can come back into these methods, flags are exchanged before a
 * hook is called and read again after it.
 */
#include "engine/scene/ObjectTree.h"

#include <algorithm>
#include <unordered_map>
#include <utility>

#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Snapshot.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

namespace halcyon {
namespace {

/// Sought from the back: the newest objects are the ones that move, and trees are destroyed last child first.
void Remove(std::vector<Transform*>& siblings, const Transform* transform) {
    // The base of a reverse iterator lies one past its element, hence the step. For B in A, B, C
    // the base of the found one is at C, and that of the next is at B. A transform that isn't
    // listed changes nothing, which Move needs for new objects.
    const auto found = std::find(siblings.rbegin(), siblings.rend(), transform);
    if (found != siblings.rend()) siblings.erase(std::next(found).base());
}

}  // namespace

// ---- Building ----

SceneObject* ObjectTree::Build(std::string name, const Type& transformType, Transform* parent) {
    auto* object = new SceneObject;
    object->m_Name = std::move(name);
    auto* transform = static_cast<Transform*>(transformType.Create());
    transform->m_Owner = object;
    object->m_Transform = transform;
    // The transform has to be the first component: Destroy takes the others from the back and
    // stops when one is left.
    object->m_Components.push_back(transform);
    if (parent) Move(*object, parent);
    return object;
}

Component* ObjectTree::AddComponent(SceneObject& object, const Type& type) {
    // An object has exactly the transform that Build gave it, so a second one is refused with
    // null, like a type that is no component or can't be created.
    if (!type.IsA(Component::StaticType()) || type.IsA(Transform::StaticType()) || !type.CanCreate())
        return nullptr;
    auto* component = static_cast<Component*>(type.Create());
    component->m_Owner = &object;
    object.m_Components.push_back(component);
    // On an active object this runs OnCreated and OnEnabled before the caller gets the component.
    // It is listed by then, so its hooks can find it.
    Settle(*component);
    return component;
}

void ObjectTree::Attach(SceneObject& object, Transform* parent) {
    Move(object, parent);
    object.m_Transform->OnSurroundingsChanged();
    UpdateActivity(object);
}

void ObjectTree::EnterScene(SceneObject& holder, Scene& scene) {
    // The children are taken from the holder first, or destroying it below would destroy them too.
    const Snapshot<Transform> roots(std::exchange(holder.m_Transform->m_Children, {}));
    Snapshot<Component> loaded;
    roots.ForEach([&](Transform& root) {
        root.m_Parent = nullptr;
        root.m_Owner->m_Scene = &scene;
        scene.m_Roots.push_back(&root);
        root.m_Owner->Walk([&](SceneObject& object) {
            loaded.Add(object.m_Components);
            return true;
        });
    });
    Destroy(holder);
    // Each loaded component hears that its fields are there before any of them is created, those
    // of inactive objects included.
    loaded.ForEach(
        [](Component& component) { ComponentHooks::Call(component, ComponentHooks::FieldsLoaded); });

    Snapshot<Component> changed;
    roots.ForEach([&](Transform& root) {
        // A hook may have put this root under a parent by now. That move has already brought its
        // activity in line.
        if (!root.m_Parent) MarkActive(*root.m_Owner, true, changed);
    });
    // The flags of the roots are set before the first OnCreated, so a hook in one tree already
    // sees the others as active.
    changed.ForEach(Settle);
}

void ObjectTree::MakePrototype(SceneObject& root) {
    // The assignment yields true, which also tells the walk to go on.
    root.Walk([](SceneObject& object) { return object.m_IsPrototype = true; });
}

// The tree is built completely before any field is copied, so a reference to an object that comes
// later in the tree finds its copy too.
Ref<SceneObject> ObjectTree::Copy(const SceneObject& source) {
    struct Copier final : FieldCopier {
        std::unordered_map<const Object*, Object*> copies;
        std::vector<std::pair<const Component*, Component*>> components;

        void Note(const Component* from, Component* to) {
            copies[from] = to;
            components.emplace_back(from, to);
        }

        SceneObject* BuildLike(const SceneObject& from, Transform* parent) {
            SceneObject* to = Build(from.m_Name, from.m_Transform->GetType(), parent);
            // The prototype mark is not taken over, so copies of a template are ordinary objects.
            to->m_Tag = from.m_Tag;
            to->m_Layer = from.m_Layer;
            to->m_ActiveSelf = from.m_ActiveSelf;
            copies[&from] = to;
            Note(from.m_Transform, to->m_Transform);
            for (Component* component : from.m_Components)
                if (component != from.m_Transform) Note(component, AddComponent(*to, component->GetType()));
            for (Transform* child : from.m_Transform->m_Children)
                BuildLike(*child->m_Owner, to->m_Transform);
            return to;
        }

        Object* Translate(Object* target) override {
            // A reference within the source leads to the matching copy; one to something outside,
            // or null, stays as it is. A button that points to its own label gets the new label,
            // but keeps the old target for a window elsewhere.
            auto copy = copies.find(target);
            return copy == copies.end() ? target : copy->second;
        }
    } copier;

    const Ref<SceneObject> copy = copier.BuildLike(source, nullptr);
    for (auto [from, to] : copier.components)
        CopyFields(from->GetType(), static_cast<Object*>(to), static_cast<const Object*>(from), copier);
    Arrange(*copy);
    for (auto [from, to] : copier.components)
        ComponentHooks::Call(*to, ComponentHooks::FieldsLoaded);
    return copy;
}

void ObjectTree::Arrange(SceneObject& object) {
    object.m_Transform->Walk([](Transform& transform) {
        transform.OnSurroundingsChanged();
        return true;
    });
}

// ---- Moving ----

std::vector<Transform*>& ObjectTree::RootsOf(const Transform& root) {
    // Detached objects are in no list. Move gets this one for them and finds nothing to remove.
    static std::vector<Transform*> detached;
    Scene* scene = root.m_Owner ? root.m_Owner->m_Scene : nullptr;
    return scene ? scene->m_Roots : detached;
}

void ObjectTree::Move(SceneObject& object, Transform* parent) {
    Transform* transform = object.m_Transform;
    // Called here for the place that it leaves and again below for the one that it enters.
    transform->OnOrderChanged();
    Remove(transform->m_Parent ? transform->m_Parent->m_Children : RootsOf(*transform), transform);
    transform->m_Parent = parent;
    // Only a root carries its scene; below it the field is null. Without a parent there must be an
    // active scene, whose list is used at once.
    object.m_Scene = parent ? nullptr : Scene::GetActive().Get();
    (parent ? parent->m_Children : object.m_Scene->m_Roots).push_back(transform);
    transform->MakeStale();
    transform->OnOrderChanged();
}

void ObjectTree::AfterMove(SceneObject& object) {
    object.m_Transform->OnSurroundingsChanged();
    UpdateActivity(object);
    ComponentHooks::NotifyBelow(&object, ComponentHooks::ParentChanged);
}

// ---- Activity ----

void ObjectTree::MarkActive(SceneObject& object, bool isAboveActive, Snapshot<Component>& changed) {
    const bool active = isAboveActive && object.m_ActiveSelf && !object.m_Dying;
    // What lies below depends on this flag and on flags of its own, so if this one stays the same,
    // the subtree is already in line.
    if (std::exchange(object.m_ActiveInHierarchy, active) == active) return;
    changed.Add(object.m_Components);
    for (Transform* child : object.m_Transform->m_Children)
        MarkActive(*child->m_Owner, active, changed);
}

void ObjectTree::UpdateActivity(SceneObject& object) {
    const SceneObject* parent = object.ParentObject();
    const bool wasActive = object.m_ActiveInHierarchy;
    Snapshot<Component> changed;
    // A root counts as active through its scene, so a detached tree stays inactive and runs no
    // OnCreated.
    MarkActive(object, parent ? parent->m_ActiveInHierarchy : object.m_Scene != nullptr, changed);
    if (object.m_ActiveInHierarchy != wasActive && object.m_Transform->AsRect())
        object.m_Transform->OnOrderChanged();
    changed.ForEach(Settle);
    // The flag is read again, because a hook may have switched the object back on.
    if (whenHidden && !object.m_ActiveInHierarchy) whenHidden();
}

void ObjectTree::Settle(Component& component) {
    const auto isActive = [&] { return !component.m_Dying && component.m_Owner->m_ActiveInHierarchy; };
    if (!isActive())
        component.StopRoutines();
    else if (!std::exchange(component.m_Created, true))
        ComponentHooks::Call(component, ComponentHooks::Created);

    // Asked anew after OnCreated. If that hook disables its own component, the result is false,
    // m_Running was false already, and OnEnabled doesn't run.
    const bool runs = isActive() && component.m_Enabled;
    if (std::exchange(component.m_Running, runs) == runs) return;
    runs ? World::StartSteps(component) : World::StopSteps(component);
    ComponentHooks::Call(component, runs ? ComponentHooks::Enabled : ComponentHooks::Disabled);
}

// ---- The end ----

void ObjectTree::Destroy(SceneObject& object) {
    if (object.IsGone()) return;
    Transform& transform = *object.m_Transform;
    // Its scene forgets it at once; its hooks can still ask which one that was.
    if (!std::exchange(object.m_Dying, true) && object.m_Scene) Remove(object.m_Scene->m_Roots, &transform);
    UpdateActivity(object);
    // Each child leaves this list as it goes, so the loop looks at the back anew and also takes
    // those that hooks have moved.
    while (!transform.m_Children.empty())
        Destroy(*transform.m_Children.back()->m_Owner);
    while (object.m_Components.size() > 1)
        Destroy(*object.m_Components.back());
    // A hook above may have destroyed this same object; the nested call has then done the rest.
    if (object.IsGone()) return;

    // The transform goes last: until now hooks could ask where they are.
    if (Transform* parent = std::exchange(transform.m_Parent, nullptr))
        Remove(parent->m_Children, &transform);
    transform.m_Owner = nullptr;
    transform.m_Dying = true;
    Bury(transform);
    object.m_Components.clear();
    object.m_Transform = nullptr;
    object.m_Scene = nullptr;
    object.BecomeGone();
    Graveyard::Bury(&object);
}

void ObjectTree::Destroy(Component& component) {
    SceneObject& object = *component.m_Owner;
    component.m_Dying = true;
    Settle(component);
    // Off the list before OnDestroyed runs, so a hook that destroys the object doesn't meet it
    // again.
    std::erase(object.m_Components, &component);
    if (std::exchange(component.m_Created, false)) ComponentHooks::Call(component, ComponentHooks::Destroyed);
    // If OnDisabled or OnDestroyed asked for the same end, the nested call has buried it already.
    if (!component.IsGone()) Bury(component);
}

void ObjectTree::Bury(Component& component) {
    // Gone comes first: what a cancelled call held may try to start new ones while it goes, and
    // CallLater and StartRoutine refuse a component that is gone.
    component.BecomeGone();
    component.CancelTimedCalls();
    component.StopRoutines();
    // Whoever rests until this one changes would otherwise wait forever.
    World::WakeResting(component);
    Graveyard::Bury(&component);
}

}  // namespace halcyon
