/*
 * Gives scripts helpers on transforms: finding or making children, showing a number of them,
 * copying or resetting placement, and rotating about one axis. The child functions build on one
 * another: showing a child first makes sure that it exists, by copying a template as often as
 * needed, and then activates it. Nothing is stored between calls, but a count passed in by the
 * caller is updated for the next call.
 */
#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"
#include "framework/extensions/FindOrCreate.h"
#include "framework/transform/CheckCopies.h"
#include "framework/transform/ObjectOrComponent.h"
#include "framework/transform/Original.h"
#include "framework/transform/XTransformUtil.h"

namespace halcyon {

struct TransformExtensions {
    HALCYON_PLAIN(TransformExtensions)
};

HALCYON_ENUM_AS(ExtAxis, "TransformExtensions.ExtAxis", x, y, z)
namespace {

// A child that exists is returned as it is; only a new one is given the parent.
Ref<Transform> GetOrAddChild(Ref<Transform> parent, const std::string& path) {
    Ref<Transform> child = parent->Find(path);
    if (child) return child;
    child = SceneObject::New(path)->GetTransform();
    child->SetParent(parent);
    return child;
}

/// Copies the template, or the first child, until there are more children than the index. The caller may
/// count other ones than the parent has.
template <bool IsPlacedAtIndex>
Ref<Transform> GetOrAddChildAt(Ref<Transform> parent, int index, std::optional<int>& count, Original source) {
    // Filled in even when nothing has to be copied, so the caller gets a count back in any case.
    if (!count) count = parent->GetChildCount();
    // Without a template, the first child serves as one, so the parent must have a child by then.
    if (!source && *count <= index) source = parent->GetChild(0);
    // The number of copies is checked before the first is made. Index 4 with a count of 2 asks for
    // 3; zero or less means that there are enough. The 64-bit sum keeps the largest index from
    // overflowing.
    CheckCopies(source, parent, std::int64_t(index) + 1 - *count);
    for (; *count <= index; ++*count) {
        const Ref<Transform> copy = source->Copy()->GetTransform();
        copy->SetParent(parent);
        // Set after the parent, since taking a parent that is scaled may change the local scale.
        copy->SetLocalScale(source->GetTransform()->GetLocalScale());
        if (IsPlacedAtIndex) copy->SetSiblingIndex(index);
    }
    return parent->GetChild(index);
}
Ref<Transform> GetOrShowChild(Ref<Transform> parent, int index, std::optional<int>& count, Original source) {
    const Ref<Transform> child = GetOrAddChildAt<true>(parent, index, count, source);
    child->GetObject()->SetActive(true);
    return child;
}

/// The first ones are active, the others not.
void ShowChild(Ref<Transform> parent, int count) {
    // A count of zero or less hides all children, and one beyond their number shows all.
    for (int i = 0; i < parent->GetChildCount(); ++i)
        parent->GetChild(i)->GetObject()->SetActive(i < count);
}
// Counts the children's own switches, so they count even while the parent itself is inactive.
int ActiveChildCount(Ref<Transform> parent) {
    int count = 0;
    for (const Transform* child : parent->Children())
        count += child->Owner()->IsActiveSelf();
    return count;
}

// Position and rotation are those in the world. The source's world scale becomes the local scale
// here, so the sizes agree as long as no parent above the target scales it.
void CopyTRS(Ref<Transform> transform, Ref<Transform> source) {
    transform->SetPosition(source->GetPosition());
    transform->SetRotation(source->GetRotation());
    transform->SetLocalScale(source->GetWorldScale());
}
void Reset(Ref<Transform> transform) {
    transform->SetLocalPosition({});
    transform->SetLocalRotation({});
    transform->SetLocalScale({1, 1, 1});
}
void ResetExcludeScale(Ref<Transform> transform) {
    transform->SetPosition({});
    transform->SetLocalRotation({});
}

// Replaces one angle and writes back all three: (10, 20, 30) with y and 90 becomes (10, 90, 30).
void RotateTo(Ref<Transform> transform, ExtAxis axis, float degrees) {
    Vector3 angles = transform->GetEulerAngles();
    switch (axis) {
        case ExtAxis::x:
            angles.x = degrees;
            break;
        case ExtAxis::y:
            angles.y = degrees;
            break;
        case ExtAxis::z:
            angles.z = degrees;
            break;
        // A number from a script may lie outside the enum. The error comes before the angles are
        // written, so the transform is unchanged.
        default:
            throw Error("There is no axis " + std::to_string(int(axis)));
    }
    transform->SetEulerAngles(angles);
}

}  // namespace

HALCYON_DESCRIBE(TransformExtensions) {
    type.Method("FindOrCreate", [](const std::string& name) { return FindOrCreate(name)->GetTransform(); })
        .Extension("GetOrAddChild", &GetOrAddChild)
        .Extension("GetOrAddChild", &GetOrAddChildAt<false>, nullptr, nullptr)
        .Extension("GetOrShowChild", &GetOrShowChild, nullptr, nullptr)
        .Extension("ShowChild", &ShowChild)
        .Method("HasActiveChild", [](Ref<Transform> parent) { return ActiveChildCount(parent) > 0; })
        .Extension("ActiveChildCount", &ActiveChildCount)
        .Extension("CopyTRS", &CopyTRS)
        .Extension("Reset", &Reset)
        .Extension("ResetExcludeScale", &ResetExcludeScale)
        .Extension("ResetToParent", [](Ref<Transform> transform,
                                       Ref<Transform> parent) { transform->SetParent(parent, false); })
        .Extension("RotateTo", &RotateTo)
        .Extension("DestroyAllChildren",
                   [](Ref<Transform> transform) {
                       for (Transform* child : transform->Children())
                           child->GetObject()->Destroy();
                   })
        .Extension("DestroyImmediateAllChildren", &XTransformUtil::RemoveAllChildren);
}
// The same test as the method above, but readable as a property of the transform itself.
HALCYON_EXTEND(Transform) {
    type.Property("HasActiveChild", [](Transform& parent) { return ActiveChildCount(&parent) > 0; });
}

}  // namespace halcyon
