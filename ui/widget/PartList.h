#pragma once

#include <string>
#include <vector>

#include "engine/core/Error.h"
#include "ui/widget/XBaseComponent.h"

/// The parts that a template gives a window or widget, in its order. Places may be empty.
namespace halcyon::PartList {

/// An Error outside the list.
template <class T>
Ref<T> At(const std::vector<Ref<T>>& parts, int index) {
    if (index >= 0 && index < int(parts.size())) return parts[index];
    throw Error("There is no part " + std::to_string(index) + " of " + std::to_string(parts.size()));
}

/// The first one whose object has that name, or nothing.
template <class T>
Ref<T> Find(const std::vector<Ref<T>>& parts, const std::string& name) {
    for (const Ref<T>& part : parts)
        if (part && part->GetObject()->GetName() == name) return part;
    return nullptr;
}

/// The place of the first one of which it holds, or -1.
template <class T, class Test>
int IndexOf(const std::vector<Ref<T>>& parts, const Test& holds) {
    for (std::size_t i = 0; i < parts.size(); ++i)
        if (parts[i] && holds(*parts[i])) return int(i);
    return -1;
}

/// Takes a copy of the list: the widgets' scripts may change it.
template <class T>
void DestroyWidgets(std::vector<Ref<T>> parts) {
    for (const Ref<T>& part : parts)
        if (const Ref<XBaseComponent> widget = part.template As<XBaseComponent>()) widget->DestroyComponent();
}

/// For parts that a template may leave out.
inline void Show(const Ref<SceneObject>& part, bool shown) {
    if (part) part->SetActive(shown);
}

}  // namespace halcyon::PartList
