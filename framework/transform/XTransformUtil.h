#pragma once

#include "engine/scene/Transform.h"

namespace halcyon {

/// What scripts do with scene objects, their places and their parts. Members that the engine has itself are
/// offered here once more, with the object as first argument.
class XTransformUtil {
    HALCYON_PLAIN(XTransformUtil)

    /// Keeps the local values, or sets them back: no offset, no rotation, a scale of 1.
    static void SetParent(Ref<Transform> transform, Ref<Transform> parent, bool keepsLocalValues);
    static void RemoveAllChildren(Ref<Transform> transform) { RemoveChildrenFrom(transform, 0); }
    /// That one and all behind it, at once, the last one first.
    static void RemoveChildrenFrom(Ref<Transform> transform, int first);
    static Ref<Component> GetOrAddComponent(Ref<SceneObject> object, ClassOrNothing type);

    /// The names from the window down: "/UI_Bag/Panel/Item". Layers and what lies above them are left out.
    static std::string FindPath(Ref<Transform> transform);
};

}  // namespace halcyon
