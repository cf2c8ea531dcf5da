#pragma once

#include "engine/scene/ObjectTemplate.h"
#include "framework/transform/ObjectOrComponent.h"

namespace halcyon {

/// A parameter for what copies are made of: a scene object, a component in place of its object, or a template
/// in place of its prototype. Whoever keeps it keeps the template too.
class Original : public ObjectOrComponent {
public:
    using ObjectOrComponent::ObjectOrComponent;
    Original(Ptr<ObjectTemplate> source)
        : ObjectOrComponent(source ? source->GetPrototype() : nullptr), m_Template(std::move(source)) {}

    /// Nothing for any other kind of object.
    static Original Of(Object* object) {
        if (auto* source = dynamic_cast<ObjectTemplate*>(object)) return Ptr<ObjectTemplate>(source);
        return Ref<SceneObject>(ObjectOrComponent::Of(object));
    }

private:
    Ptr<ObjectTemplate> m_Template;
};

template <>
struct ScriptConvert<Original> : ScriptConvert<ObjectOrComponent> {
    static Original Read(ScriptStack& stack, int index) {
        Object* object = stack.ReadObject(index, TypeOf<Object>());
        const Original original = Original::Of(object);
        if (object && !original) ThrowBadArgument(stack, index, "a template or a scene object");
        return original;
    }
};

}  // namespace halcyon
