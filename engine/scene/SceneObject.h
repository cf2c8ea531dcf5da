#pragma once

#include <functional>
#include <span>
#include <vector>

#include "engine/scene/Component.h"

namespace halcyon {

class Scene;

/// One number for drawing and picking.
HALCYON_ENUM(Layer, Default = 0, Water = 4, UI = 5, Ground = 6, Object = 7, EffectFx = 8, LightUp = 9,
             Shadow = 10, TransparentCtrl = 11, Grab = 12, Inner = 15, NPC = 16, Player = 17, WorldUI = 18)

/// A thing in a scene: a name, a place (its Transform) and the components that give it looks and behaviour.
class SceneObject final : public Object {
    HALCYON_CLASS(SceneObject, Object)
public:
    /// Empty, active, at the origin of the active scene. `transformType` may ask for a RectTransform.
    static Ref<SceneObject> New(std::string name);
    static Ref<SceneObject> New(std::string name, const Type& transformType);
    SceneObject() = default;

    // Active objects of all scenes, by name or by a path with "/".
    static Ref<SceneObject> Find(std::string_view path);
    static Ref<SceneObject> FindWithTag(std::string_view tag);

    const std::string& GetName() const { return m_Name; }
    void SetName(std::string name) { m_Name = std::move(name); }
    const std::string& GetTag() const { return m_Tag; }
    void SetTag(std::string tag) { m_Tag = std::move(tag); }
    Layer GetLayer() const { return m_Layer; }
    void SetLayer(Layer layer) { m_Layer = layer; }

    bool IsActiveSelf() const { return m_ActiveSelf && !IsGone(); }
    bool IsActiveInHierarchy() const { return m_ActiveInHierarchy; }
    void SetActive(bool active);

    Ref<Transform> GetTransform() const;
    Ref<Scene> GetScene() const;  ///< of its root object
    void SurviveSceneLoads();     ///< marks its root object

    // Components. A class stands for those derived from it, an interface for those that implement it.
    template <class T>
    Ref<T> AddComponent() {
        return static_cast<T*>(Add(TypeOf<T>()));
    }
    Ref<Component> AddComponent(ClassOrNothing type) { return type ? Add(*type.type) : nullptr; }
    template <class T>
    Ref<T> GetComponent() const {
        return FindComponent<T>();
    }
    Ref<Component> GetComponent(ClassOrNothing type) const;
    template <class T>
    Ref<T> GetOrAddComponent() {
        T* found = FindComponent<T>();
        return found ? found : AddComponent<T>();
    }
    template <class T>
    std::vector<Ref<T>> GetComponents() const;
    template <class T>
    Ref<T> GetComponentInParent() const;  ///< nearest on itself and its ancestors, inactive ones included
    template <class T>
    Ref<T> GetComponentInChildren(bool inactiveToo = false) const;  ///< itself first, in hierarchy order
    template <class T>
    std::vector<Ref<T>> GetComponentsInChildren(bool inactiveToo = false) const;

    /// The whole subtree, with its components and own active flags. References inside it point into the copy.
    /// It has no parent and the source's placement; or it lies under the parent with its local values, or at
    /// a world position without rotation.
    Ref<SceneObject> Copy() const;
    Ref<SceneObject> Copy(Ref<Transform> parent) const;
    Ref<SceneObject> Copy(Ref<Transform> parent, Vector3 worldPosition) const;

    /// At the end of the frame. Until then it exists in every respect, and what is moved out of it survives.
    void Destroy();
    void DestroyNow();  ///< gone when the call returns, last child first

    std::string ToString() const override;

    // For walks inside the engine, without handles.
    std::span<Component* const> Components() const { return m_Components; }
    SceneObject* ParentObject() const;
    /// Depth first, parents before children; `visit` answers false to leave out what is below. It must not
    /// run hooks: see Snapshot.h.
    void Walk(const std::function<bool(SceneObject&)>& visit);

private:
    friend class Component;
    friend class ObjectTree;
    friend class Transform;
    friend class World;

    Component* Add(const Type& type);
    void RefuseIfPrototype() const;
    static void CheckParent(const Ref<Transform>& parent);  ///< an Error for one that takes no children
    template <class T>
    T* FindComponent() const;

    Transform* m_Transform = nullptr;
    Layer m_Layer = Layer::Default;
    bool m_ActiveSelf = true;
    bool m_ActiveInHierarchy = false;
    bool m_Dying = false;
    bool m_IsPrototype = false;  // part of a template: read and copied, but neither moved nor destroyed
    std::vector<Component*> m_Components;  // the transform first
    Scene* m_Scene = nullptr;  // of root objects; null while they are built, and once they are gone
    std::string m_Name, m_Tag;
};

}  // namespace halcyon

namespace halcyon {

inline Ref<SceneObject> Component::GetObject() const {
    return m_Owner;
}
inline Transform& Component::OwnTransform() const {
    return *m_Owner->m_Transform;
}

// ---- Finding components ----

/// A component as a T, or null. Classes are told by their description, interfaces by the component itself.
template <class T>
T* ComponentAs(Component* component) {
    if constexpr (std::is_base_of_v<Component, T>)
        return component->GetType().IsA(TypeOf<T>()) ? static_cast<T*>(component) : nullptr;
    else
        return component->GetType().Implements(typeid(T)) ? dynamic_cast<T*>(component) : nullptr;
}

template <class T>
T* SceneObject::FindComponent() const {
    for (Component* component : m_Components)
        if (T* found = ComponentAs<T>(component)) return found;
    return nullptr;
}

template <class T>
std::vector<Ref<T>> SceneObject::GetComponents() const {
    std::vector<Ref<T>> all;
    for (Component* component : m_Components)
        if (T* found = ComponentAs<T>(component)) all.push_back(found);
    return all;
}

template <class T>
Ref<T> SceneObject::GetComponentInParent() const {
    for (const SceneObject* object = this; object; object = object->ParentObject())
        if (T* found = object->FindComponent<T>()) return found;
    return nullptr;
}

template <class T>
Ref<T> SceneObject::GetComponentInChildren(bool inactiveToo) const {
    T* found = nullptr;
    const_cast<SceneObject*>(this)->Walk([&](SceneObject& object) {
        if (!found && (inactiveToo || object.IsActiveInHierarchy())) found = object.FindComponent<T>();
        return !found;
    });
    return found;
}

template <class T>
std::vector<Ref<T>> SceneObject::GetComponentsInChildren(bool inactiveToo) const {
    std::vector<Ref<T>> all;
    const_cast<SceneObject*>(this)->Walk([&](SceneObject& object) {
        if (inactiveToo || object.IsActiveInHierarchy())
            for (Component* component : object.m_Components)
                if (T* found = ComponentAs<T>(component)) all.push_back(found);
        return true;
    });
    return all;
}

template <class T>
Ref<T> Component::GetComponent() const {
    return GetObject()->GetComponent<T>();
}
template <class T>
Ref<T> Component::GetOrAddComponent() {
    return GetObject()->GetOrAddComponent<T>();
}
template <class T>
Ref<T> Component::GetComponentInParent() const {
    return GetObject()->GetComponentInParent<T>();
}
template <class T>
Ref<T> Component::GetComponentInChildren(bool inactiveToo) const {
    return GetObject()->GetComponentInChildren<T>(inactiveToo);
}

}  // namespace halcyon
