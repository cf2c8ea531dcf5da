#include "engine/scene/ObjectTree.h"

#include <algorithm>
#include <unordered_map>
#include <utility>

#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

namespace halcyon {

// ---- Building ----

SceneObject* ObjectTree::Build(std::string name, const Type& transformType, Transform* parent) {
    auto* object = new SceneObject;
    object->m_Name = std::move(name);
    auto* transform = static_cast<Transform*>(transformType.Create());
    transform->m_Object = object;
    transform->m_Owner = object;
    object->m_Transform = transform;
    object->m_Components.push_back(transform);
    if (parent) Move(*object, parent);
    return object;
}

Component* ObjectTree::AddComponent(SceneObject& object, const Type& type) {
    if (!type.IsA(Component::StaticType()) || type.IsA(Transform::StaticType()) || !type.CanCreate())
        return nullptr;
    auto* component = static_cast<Component*>(type.Create());
    component->m_Object = &object;
    object.m_Components.push_back(component);
    if (object.m_ActiveInHierarchy) Activate(*component);
    return component;
}

void ObjectTree::Attach(SceneObject& object, Transform* parent) {
    Move(object, parent);
    object.m_Transform->OnSurroundingsChanged();
    UpdateActivity(object);
}

void ObjectTree::EnterScene(SceneObject& holder, Scene& scene) {
    std::vector<Ref<SceneObject>> roots;
    for (Transform* root : std::exchange(holder.m_Transform->m_Children, {})) {
        root->m_Parent = nullptr;
        root->m_Owner->m_Scene = &scene;
        scene.m_Roots.push_back(root);
        roots.push_back(root->m_Owner);
    }
    Destroy(holder);
    for (const Ref<SceneObject>& root : roots)
        root->Walk([](SceneObject& object) {
            for (Component* component : object.m_Components)
                ComponentHooks::Call(*component, ComponentHooks::FieldsLoaded);
            return true;
        });
    std::vector<Component*> changed;
    for (const Ref<SceneObject>& root : roots)
        if (root && root->m_ActiveSelf) MarkActive(*root, true, changed);
    for (Component* component : changed)
        Activate(*component);
}

SceneObject* ObjectTree::Copy(const SceneObject& source) {
    struct Copier final : FieldCopier {
        std::unordered_map<const Object*, Object*> copies;
        std::vector<std::pair<const Component*, Component*>> components;

        void Note(const Component* from, Component* to) {
            copies[from] = to;
            components.emplace_back(from, to);
        }

        SceneObject* BuildLike(const SceneObject& from, Transform* parent) {
            SceneObject* to = Build(from.m_Name, from.m_Transform->GetType(), parent);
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
            auto copy = copies.find(target);
            return copy == copies.end() ? target : copy->second;
        }
    } copier;

    SceneObject* copy = copier.BuildLike(source, nullptr);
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
    static std::vector<Transform*> detached;
    Scene* scene = root.m_Owner ? root.m_Owner->m_Scene : nullptr;
    return scene ? scene->m_Roots : detached;
}

void ObjectTree::Move(SceneObject& object, Transform* parent) {
    Transform* transform = object.m_Transform;
    transform->OnOrderChanged();
    std::erase(transform->m_Parent ? transform->m_Parent->m_Children : RootsOf(*transform), transform);
    transform->m_Parent = parent;
    object.m_Scene = parent ? nullptr : Scene::GetActive().Get();
    (parent ? parent->m_Children : object.m_Scene->m_Roots).push_back(transform);
    transform->OnOrderChanged();
}

void ObjectTree::AfterMove(SceneObject& object) {
    object.m_Transform->OnSurroundingsChanged();
    UpdateActivity(object);
    object.Walk([](SceneObject& below) {
        if (below.m_ActiveInHierarchy)
            for (std::size_t i = 0; i < below.m_Components.size(); ++i)
                ComponentHooks::Call(*below.m_Components[i], ComponentHooks::ParentChanged);
        return true;
    });
}

// ---- Activity ----

void ObjectTree::MarkActive(SceneObject& object, bool active, std::vector<Component*>& changed) {
    if (object.m_ActiveInHierarchy == active) return;
    object.m_ActiveInHierarchy = active;
    changed.insert(changed.end(), object.m_Components.begin(), object.m_Components.end());
    for (Transform* child : object.m_Transform->m_Children)
        if (child->m_Owner->m_ActiveSelf) MarkActive(*child->m_Owner, active, changed);
}

void ObjectTree::UpdateActivity(SceneObject& object) {
    Transform* parent = object.m_Transform->m_Parent;
    bool isAboveActive = parent ? parent->m_Owner->m_ActiveInHierarchy : object.m_Scene != nullptr;
    bool active = object.m_ActiveSelf && isAboveActive;

    // The memory of whatever a hook destroys stays until the end of the frame, so the list can be walked as
    // it is. Its own memory serves the next change; a hook that changes something meanwhile gets another
    // list.
    static auto& spare = *new std::vector<Component*>;
    std::vector<Component*> changed = std::exchange(spare, {});
    MarkActive(object, active, changed);
    for (Component* component : changed) {
        if (active) {
            Activate(*component);
        } else {
            Deactivate(*component);
            component->StopRoutines();
        }
    }
    changed.clear();
    spare = std::move(changed);
}

void ObjectTree::Activate(Component& component) {
    auto isActive = [&] { return !component.IsGone() && component.m_Object->IsActiveInHierarchy(); };
    if (!isActive()) return;
    if (!component.m_Created) {
        component.m_Created = true;
        ComponentHooks::Call(component, ComponentHooks::Created);
    }
    if (!isActive() || !component.m_Enabled || component.m_Running) return;
    component.m_Running = true;
    World::StartSteps(component);
    ComponentHooks::Call(component, ComponentHooks::Enabled);
}

void ObjectTree::Deactivate(Component& component) {
    if (!component.m_Running || component.IsGone()) return;
    component.m_Running = false;
    World::StopSteps(component);
    ComponentHooks::Call(component, ComponentHooks::Disabled);
}

// ---- The end ----

void ObjectTree::Destroy(SceneObject& object) {
    if (object.IsGone() || object.m_Dying) return;
    object.m_Dying = true;
    if (object.m_ActiveInHierarchy) {
        std::vector<Component*> changed;
        MarkActive(object, false, changed);
        for (Component* component : changed)
            Deactivate(*component);
    }
    // A hook below may ask for this very object again; whoever comes last finds nothing left to do.
    while (object.m_Transform && !object.m_Transform->m_Children.empty()) {
        SceneObject& last = *object.m_Transform->m_Children.back()->m_Owner;
        last.m_Dying = false;
        Destroy(last);
    }
    // The transform goes last: hooks may still ask where they are.
    while (!object.m_Components.empty())
        Destroy(*object.m_Components.back());
    if (object.IsGone()) return;
    object.BecomeGone();
    Graveyard::Bury(&object);
}

void ObjectTree::Destroy(Component& component) {
    if (component.IsGone()) return;
    SceneObject* object = component.m_Object.Get();
    Deactivate(component);
    if (component.IsGone()) return;  // by its own hook
    std::erase(object->m_Components, &component);
    if (std::exchange(component.m_Created, false)) ComponentHooks::Call(component, ComponentHooks::Destroyed);
    if (component.IsGone()) return;
    component.CancelTimedCalls();
    component.StopRoutines();
    if (&component == object->m_Transform) {
        Transform* transform = object->m_Transform;
        std::erase(transform->m_Parent ? transform->m_Parent->m_Children : RootsOf(*transform), transform);
        object->m_Transform = nullptr;
        transform->m_Parent = nullptr;
        transform->m_Owner = nullptr;
    }
    component.BecomeGone();
    Graveyard::Bury(&component);
}

}  // namespace halcyon
