#pragma once

#include <string>
#include <vector>

#include "engine/core/Error.h"
#include "engine/scene/SceneObject.h"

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

}  // namespace halcyon::PartList
