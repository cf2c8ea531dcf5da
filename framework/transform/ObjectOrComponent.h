/*
 * Lets one parameter accept a scene object or a component by reducing both to the object while the
 * argument is converted. C++ callers arrive through the constructors and scripts through Read;
 * components and script values alike go through Of, which does the casts.
 */
#pragma once

#include <concepts>

#include "engine/scene/Transform.h"
#include "engine/script/Convert.h"

namespace halcyon {

/// A parameter that takes a scene object, or a component in place of its object.
struct ObjectOrComponent : Ref<SceneObject> {
    ObjectOrComponent(std::nullptr_t = nullptr) {}
    ObjectOrComponent(Ref<SceneObject> object) : Ref<SceneObject>(object) {}
    template <std::derived_from<Component> C>
    ObjectOrComponent(const Ref<C>& component) : ObjectOrComponent(Of(component.Get())) {}

    /// Nothing for any other kind of object.
    static ObjectOrComponent Of(Object* object) {
        if (auto* component = dynamic_cast<Component*>(object)) return component->GetObject();
        return Ref<SceneObject>(dynamic_cast<SceneObject*>(object));
    }
    static ObjectOrComponent Of(const Value& value) { return Of(value.As<Object>()); }

    // Null when there is no object, so a caller can convert, fetch the transform and test just
    // once at the end.
    Ref<Transform> GetTransform() const { return *this ? (*this)->GetTransform() : nullptr; }
};

template <>
struct ScriptConvert<ObjectOrComponent> {
    static constexpr ParameterKinds kKinds{ParameterKinds::Set(ArgumentKind::Object),
                                           ParameterKinds::Set(ArgumentKind::Nothing), &TypeOf<Object>};
    static ObjectOrComponent Read(ScriptStack& stack, int index) {
        return ObjectOrComponent::Of(stack.ReadObject(index, TypeOf<Object>()));
    }
};

}  // namespace halcyon
