#pragma once

#include "engine/core/Log.h"
#include "engine/events/PointerEvent.h"

namespace halcyon {

/// Calls `step` with each enabled component of the object that offers the interface. What one of them throws
/// is logged. Answers whether there was one.
template <class I, class Step>
bool ForEachHandler(const Ref<SceneObject>& object, const Step& step) {
    if (!object || !object->IsActiveInHierarchy()) return false;
    // Handlers may add, remove and switch off others. Memory stays until the end of the frame.
    std::vector<Component*> components(object->Components().begin(), object->Components().end());
    bool found = false;
    for (Component* component : components) {
        I* handler =
            !component->IsGone() && component->IsActiveAndEnabled() ? ComponentAs<I>(component) : nullptr;
        if (!handler) continue;
        found = true;
        try {
            step(*handler);
        } catch (...) {
            Log::CurrentException(component->ToString());
        }
    }
    return found;
}

/// SendEvent(object, &IPointerClickHandler::OnPointerClick, event)
template <class I>
bool SendEvent(const Ref<SceneObject>& object, void (I::*method)(PointerEvent&), PointerEvent& event) {
    return ForEachHandler<I>(object, [&](I& handler) { (handler.*method)(event); });
}

/// The nearest object from `from` upward that has an enabled component with one of the interfaces.
template <class... I>
Ref<SceneObject> FindHandler(const Ref<SceneObject>& from) {
    for (SceneObject* object = from.Get(); object; object = object->ParentObject())
        for (Component* component : object->Components())
            if (component->IsActiveAndEnabled() && (... || component->GetType().Implements(typeid(I))))
                return object;
    return nullptr;
}

}  // namespace halcyon
