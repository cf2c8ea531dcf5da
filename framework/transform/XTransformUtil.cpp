/*
 * Carries out scene operations for scripts: finding, copying, parenting, placing and fading
 * objects. Arguments that may be of several kinds come in as plain values and are turned into an
 * object by ObjectFor or ObjectOrComponent::Of before use. Functions that other C++ code may call
 * are members of the class, the rest are local to the unnamed namespace, and the block at the end
 * gives scripts their names. Plain engine members are registered there directly through kStatic.
 */
#include "framework/transform/XTransformUtil.h"

#include "engine/animation/ClipAnimation.h"
#include "engine/object/ClassBuilder.h"
#include "engine/physics/BoxCollider.h"
#include "engine/render/Camera.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "framework/log/XLogger.h"
#include "framework/modules/Forwarding.h"
#include "framework/text/StringBuilder.h"
#include "framework/transform/GameView.h"
#include "framework/transform/Original.h"
#include "framework/transform/UiPlacement.h"

namespace halcyon {

void XTransformUtil::SetParent(Ref<Transform> transform, Ref<Transform> parent, bool keepsLocalValues) {
    // The engine call takes the opposite flag. The resets below have to follow it, because
    // reparenting may itself change the local values.
    transform->SetParent(parent, !keepsLocalValues);
    if (keepsLocalValues) return;
    transform->SetLocalRotation({});
    transform->SetLocalScale({1, 1, 1});
    // A rectangle goes back to its anchors, any other transform to the origin of its parent.
    if (RectTransform* rect = transform->AsRect())
        rect->SetAnchoredPosition3D({});
    else
        transform->SetLocalPosition({});
}

// With `first` = 2 and five children, those at 4, 3 and 2 go and 0 and 1 stay. `first` must not be
// negative: at -1 the loop would go on with no child left and ask for child -1. The loop ends
// because DestroyNow lowers the count at once; a deferred destruction would leave it turning.
void XTransformUtil::RemoveChildrenFrom(Ref<Transform> transform, int first) {
    // Asked anew each time: a child's hooks may add, move and destroy others.
    for (int count; (count = transform->GetChildCount()) > first;)
        transform->GetChild(count - 1)->GetObject()->DestroyNow();
}

// A component that is already there is returned, so a second call with the same type adds nothing.
Ref<Component> XTransformUtil::GetOrAddComponent(Ref<SceneObject> object, ClassOrNothing type) {
    const Ref<Component> found = object->GetComponent(type);
    return found ? found : object->AddComponent(type);
}

// Walks upward and puts each name in front, until the parent is a layer. For
// Root/Layer_Top/UI_Bag/Item it adds "/Item", then "/UI_Bag", and stops there. Without a layer
// above, the path reaches up to the topmost object; a null transform gives an empty text.
std::string XTransformUtil::FindPath(Ref<Transform> transform) {
    std::string path;
    const auto isLayer = [](const Transform& transform) {
        // "Layer_" may stand anywhere in the name, so the parent called "Root" is what tells a
        // real layer from an object inside a window with a similar name.
        return transform.Owner()->GetName().find("Layer_") != std::string::npos && transform.Parent() &&
               transform.Parent()->Owner()->GetName() == "Root";
    };
    for (const Transform* step = transform.Get(); step; step = step->Parent()) {
        path.insert(0, "/" + step->Owner()->GetName());
        if (step->Parent() && isLayer(*step->Parent())) break;
    }
    return path;
}

// ---- For scripts alone ------------------------------------------------------------------------------------

namespace {

// Without `above` the path is looked up in the whole scene, otherwise from that object or
// component down. An `above` of another kind gives null, not a search of the scene.
Ref<Transform> FindTransform(const std::string& path, const Value& above) {
    if (!above) return ObjectOrComponent(SceneObject::Find(path)).GetTransform();
    const Ref<Transform> transform = ObjectOrComponent::Of(above).GetTransform();
    return transform ? transform->Find(path) : nullptr;
}

/// The object behind the value; for anything else nothing, and a line in the log.
template <class Parameter = ObjectOrComponent>
Parameter ObjectFor(const char* action, const Value& value) {
    // Parameter decides what is accepted: Original also takes a template, the default does not.
    const Parameter object = Parameter::Of(value.As<Object>());
    if (!object) XLogger::LogError(std::string(action) + " Error: Unknown obj Type:" + value.ToString());
    return object;
}

Ref<Transform> Clone(const Value& source) {
    const Original object = ObjectFor<Original>("Clone", source);
    return object ? object->Copy()->GetTransform() : nullptr;
}
Ref<Transform> CloneMax(const Value& source, Vector3 position, Ref<Transform> parent) {
    const Original object = ObjectFor<Original>("Clone", source);
    if (!object) return nullptr;
    const Ref<Transform> copy = object->Copy(parent, position)->GetTransform();
    // Turns the copy to match its parent, whatever rotation the source had; the scale is left as
    // Copy made it.
    copy->SetLocalRotation({});
    return copy;
}
void DestroyGameObject(const Value& object) {
    // Nothing is passed over in silence; a value that is there but has no object is logged by
    // ObjectFor.
    if (!object) return;
    if (const ObjectOrComponent found = ObjectFor("Destory", object)) found->Destroy();
}

float PlayAnimation(Ref<Transform> transform, const std::string& clip) {
    const Ref<ClipAnimation> animation = transform->GetComponent<ClipAnimation>();
    // StopAnimation switches the component off, so it has to be on again before a clip is played.
    animation->SetEnabled(true);
    animation->Play(clip);
    return animation->GetLength(clip);
}
void StopAnimation(Ref<Transform> transform) {
    transform->GetComponent<ClipAnimation>()->SetEnabled(false);
}

/// Least and most x, least and most z, in the coordinates of the object's collider.
std::vector<float> GetTransformBounds(Ref<Transform> transform) {
    const Ref<BoxCollider> box = transform->GetComponent<BoxCollider>();
    // A centre of (1, 0, 2) and a size of (4, 2, 6) give -1, 3, -1, 5. The object's own position,
    // rotation and scale are not applied.
    const Vector3 center = box->GetCenter(), half = box->GetSize() / 2;
    return {center.x - half.x, center.x + half.x, center.z - half.z, center.z + half.z};
}

void SetAlpha(Ref<Component> element, float alpha) {
    if (Ref<CanvasGroup> group = element->GetComponent<CanvasGroup>()) group->SetAlpha(alpha);
}
// Only a CanvasGroup on the element holds an alpha. Without one SetAlpha does nothing, and this
// still answers 1 afterwards.
float GetAlpha(Ref<Component> element) {
    const Ref<CanvasGroup> group = element->GetComponent<CanvasGroup>();
    return group ? group->GetAlpha() : 1;
}
void SetImageAlpha(Ref<Image> image, float alpha) {
    if (image) image->SetAlpha(alpha);
}

}  // namespace

// Values listed after a function stand in for its last parameters when a script leaves them out,
// as nullptr does for `above` in FindTransform.
HALCYON_DESCRIBE(XTransformUtil) {
    // Objects and components
    type.Method("SetActive", [](ObjectOrComponent object, bool active) { object->SetActive(active); })
        .Method("GetActiveSelf", [](ObjectOrComponent object) { return object->IsActiveSelf(); })
        .Method("GetActiveInHierarchy",
                [](ObjectOrComponent object) { return object && object->IsActiveInHierarchy(); })
        .Method("IsGameObjectNull", [](Ref<SceneObject> object) { return !object; })
        .Method("GetGameObject", kStatic<&Component::GetObject>)
        .Method("GetTransform",
                [](const Value& object) { return ObjectOrComponent::Of(object).GetTransform(); })
        .Method("GetRectTransform",
                [](const Value& object) {
                    return ObjectOrComponent::Of(object).GetTransform().As<RectTransform>();
                })
        .Method("FindTransform", &FindTransform, nullptr)
        .Method(
            "FindRectTransform",
            [](const std::string& path, const Value& above) {
                return FindTransform(path, above).As<RectTransform>();
            },
            nullptr)
        .Method("CreateGameObject",
                [](const std::string& name) {
                    // A rectangle, since it may become a UI element.
                    return SceneObject::New(name, RectTransform::StaticType())->GetTransform();
                })
        .Method("Clone", &Clone)
        .Method("CloneMax", &CloneMax)
        .Method("DestroyGameObject", &DestroyGameObject)
        .Method("AddComponent",
                [](Ref<Transform> transform, ClassOrNothing type) {
                    // Despite the script name this adds a component just when none of the type is
                    // found, so scripts may call it repeatedly.
                    return GetOrAddComponent(transform->GetObject(), type);
                })
        .Method("GetComponent",
                [](Ref<Transform> transform, ClassOrNothing type) {
                    return transform->GetObject()->GetComponent(type);
                })
        .Method("GetOrAddComponent", &XTransformUtil::GetOrAddComponent)
        .Method("PlayAnimation", &PlayAnimation)
        .Method("StopAnimation", &StopAnimation)
        .Method("PrintObjPathAndCopyToPasteBoard", [](Ref<SceneObject>) {})
        .Method("FindPath", [](StringBuilder& path, Ref<Transform> transform) {
            // Goes in front of what the builder already holds: ": clicked" becomes "/UI_Bag/Item:
            // clicked".
            path.text.insert(0, FindPath(transform));
        });

    // Hierarchy
    type.Method("SetParent", &XTransformUtil::SetParent)
        .Method("GetParent", kStatic<&Transform::GetParent>)
        .Method("RemoveAllChildren", &XTransformUtil::RemoveAllChildren)
        .Method("IsChildOf", kStatic<&Transform::IsChildOf>)
        .Method("SetAsLastSibling", kStatic<&Transform::SetAsLastSibling>)
        .Method("SetAsFirstSibling", kStatic<&Transform::SetAsFirstSibling>)
        .Method("SetSiblingIndex", kStatic<&Transform::SetSiblingIndex>)
        .Method("GetSiblingIndex", kStatic<&Transform::GetSiblingIndex>);

    // Placement
    type.Method("SetLocalPosition", kStatic<&Transform::SetLocalPosition>)
        .Method("GetLocalPosition", kStatic<&Transform::GetLocalPosition>)
        .Method("SetPosition", kStatic<&Transform::SetPosition>)
        .Method("GetPosition", kStatic<&Transform::GetPosition>)
        .Method("SetLocalRotation", kStatic<&Transform::SetLocalRotation>)
        .Method("GetLocalRotation", kStatic<&Transform::GetLocalRotation>)
        .Method("SetRotation", kStatic<&Transform::SetRotation>)
        .Method("GetRotation", kStatic<&Transform::GetRotation>)
        .Method("SetLocalScale", kStatic<&Transform::SetLocalScale>)
        .Method(
            "GetLocalScale",
            [](Ref<Transform> transform, const Value&) { return transform->GetLocalScale(); }, nullptr)
        .Method("LookAt", kStatic<&Transform::LookAt>)
        .Method("LookAt",
                [](Ref<Transform> transform, Ref<Transform> at) { transform->LookAt(at->GetPosition()); })
        .Method("GetRelativePosition",
                [](Ref<Transform> from, Ref<Transform> to) {
                    // The place of `from` in the coordinates of `to`, so the rotation and scale of
                    // `to` count. With `to` unrotated at (1, 0, 0) and `from` at (4, 0, 0) it is
                    // (3, 0, 0), or (1.5, 0, 0) if `to` has a scale of 2.
                    return to->InverseTransformPoint(from->GetPosition());
                })
        .Method("WorldToScreenPoint",
                [](Vector3 point, Ref<Camera> camera) { return camera->WorldToScreenPoint(point); })
        .Method("ScreenToWorldPoint",
                [](Vector3 point, Ref<Camera> camera) { return camera->ScreenToWorldPoint(point); })
        .Method("GetTransformBounds", &GetTransformBounds);

    // UI
    type.Method("SetAnchoredPosition", kStatic<&RectTransform::SetAnchoredPosition>)
        .Method("GetAnchoredPosition", kStatic<&RectTransform::GetAnchoredPosition>)
        .Method("SetOffsetMin", kStatic<&RectTransform::SetOffsetMin>)
        .Method("SetOffsetMax", kStatic<&RectTransform::SetOffsetMax>)
        .Method("SetSizeDelta", kStatic<&RectTransform::SetSizeDelta>)
        .Method("GetSizeDelta", kStatic<&RectTransform::GetSizeDelta>)
        .Method("GetRectTransformSize", kStatic<&RectTransform::GetSize>)
        .Method("SetAlpha", &SetAlpha)
        .Method("GetAlpha", &GetAlpha)
        .Method("SetImageAlpha", &SetImageAlpha)
        .Method("GetCanvasScale", [] { return GameView::GetCanvas()->GetTransform()->GetLocalScale().x; })
        .Method("GetMaskGameObject", &FindMask)
        .Method("GetVisibleInList", &IsVisibleInMask, nullptr)
        .Method("SetTipsLocation", &PlaceTip);
}

}  // namespace halcyon
