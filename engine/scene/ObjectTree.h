#pragma once

#include "engine/scene/SceneObject.h"

namespace halcyon {

template <class T>
class Snapshot;

/// How objects come to life, move and go. Building happens in two steps: first all objects and components
/// with their fields, outside every scene; then `Attach`, which runs *created* and *enabled*, parents first.
///
/// Any hook may change the tree, so three rules hold. Flags change first, for a whole subtree; hooks run
/// afterwards, over a snapshot. `Settle` looks at the flags as they are when its turn comes, never at what
/// the walk set out to do. A dying object is inactive, in no scene, stays where it is and takes nothing new.
class ObjectTree {
public:
    /// Detached, with its transform (a Transform or a class below it) and no other component.
    static SceneObject* Build(std::string name, const Type& transformType, Transform* parent = nullptr);
    /// Adds a component and runs none of its hooks unless the object is active.
    static Component* AddComponent(SceneObject& object, const Type& type);
    /// The copy is detached; its transform has the source's local values.
    static Ref<SceneObject> Copy(const SceneObject& source);
    static void MakePrototype(SceneObject& root);
    /// UI rectangles of a tree that is still being built take the size that their fields give them.
    static void Arrange(SceneObject& object);
    /// Under `parent`, or as a root of the active scene.
    static void Attach(SceneObject& object, Transform* parent);
    /// All that lies below `holder` at once, as roots of the scene; the holder goes.
    static void EnterScene(SceneObject& holder, Scene& scene);

    /// Into the children of `parent`, or out of them. `AfterMove` then brings activity and notices in line.
    static void Move(SceneObject& object, Transform* parent);
    static void AfterMove(SceneObject& object);
    static std::vector<Transform*>& RootsOf(const Transform& root);

    /// Brings the subtree in line with the active flags above it.
    static void UpdateActivity(SceneObject& object);
    /// Brings a component to the state that its flag and its object have now, with the hooks on the way.
    static void Settle(Component& component);
    /// Called after objects have been switched off or are about to go; they are still whole. Whoever holds
    /// one from outside can let go of it.
    static inline void (*whenHidden)() = nullptr;

    /// Hooks may ask for it again while it is under way; whoever comes last finds nothing left to do.
    static void Destroy(SceneObject& object);
    static void Destroy(Component& component);

private:
    static void MarkActive(SceneObject& object, bool isAboveActive, Snapshot<Component>& changed);
    static void Bury(Component& component);
};

}  // namespace halcyon
