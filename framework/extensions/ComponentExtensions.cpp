/*
 * Gives scripts access to a component's transform through plain floats: setters take them one by
 * one, getters write them through pointers. Four templates cover the calls that pass a whole
 * vector or quaternion, and small functions handle single axes. Every function goes through the
 * component's transform, so two components of one object read and change the same place. The last
 * few entries work on the object, its children or the component itself.
 */
#include "engine/object/ClassBuilder.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/Transform.h"
#include "framework/extensions/CopyComponent.h"

namespace halcyon {

/// The place of a component's object in single numbers, which costs scripts less than vectors.
struct ComponentExtensions {
    HALCYON_PLAIN(ComponentExtensions)
};

namespace {

// The Transform method is a template argument, so each instance is an ordinary function that can
// be registered by address. Set3<&Transform::SetForward> with 0, 0, 1 calls SetForward({0, 0, 1}).
template <auto Set>
void Set3(Ref<Component> component, float x, float y, float z) {
    ((*component->GetTransform()).*Set)({x, y, z});
}
// The getter runs once, so the three numbers belong to the same reading. All three pointers are
// written and must be valid.
template <auto Get>
void Get3(Ref<Component> component, float* x, float* y, float* z) {
    const Vector3 v = ((*component->GetTransform()).*Get)();
    *x = v.x, *y = v.y, *z = v.z;
}
// The order is x, y, z, w, with the real part last, and the numbers are passed on without being
// normalized here.
template <auto Set>
void Set4(Ref<Component> component, float x, float y, float z, float w) {
    ((*component->GetTransform()).*Set)({x, y, z, w});
}
// Writes the parts in the order that Set4 takes them, so a rotation read here can be handed
// straight back.
template <auto Get>
void Get4(Ref<Component> component, float* x, float* y, float* z, float* w) {
    const Quaternion q = ((*component->GetTransform()).*Get)();
    *x = q.x, *y = q.y, *z = q.z, *w = q.w;
}

// Keeps the height: from (1, 2, 3), x = 7 and z = 9 lead to (7, 2, 9). The position is written
// once, with no halfway state between the two axes.
void SetPositionXZ(Ref<Component> component, float x, float z) {
    const Ref<Transform> transform = component->GetTransform();
    transform->SetPosition({x, transform->GetPosition().y, z});
}
// The counterpart to SetPositionXZ: from (1, 2, 3), y = 5 leads to (1, 5, 3).
void SetPositionY(Ref<Component> component, float y) {
    const Ref<Transform> transform = component->GetTransform();
    const Vector3 position = transform->GetPosition();
    transform->SetPosition({position.x, y, position.z});
}
// The x and z angles are written back just as GetEulerAngles reports them, so only the y angle is
// replaced.
void SetEulerAnglesY(Ref<Component> component, float y) {
    const Ref<Transform> transform = component->GetTransform();
    const Vector3 angles = transform->GetEulerAngles();
    transform->SetEulerAngles({angles.x, y, angles.z});
}

}  // namespace

HALCYON_DESCRIBE(ComponentExtensions) {
    // The script names follow Transform's own, except that GetLossyScale reads GetWorldScale. That
    // one has no setter here; a scale can be set only locally.
    type.Extension("SetPosition", &Set3<&Transform::SetPosition>)
        .Extension("GetPosition", &Get3<&Transform::GetPosition>)
        .Extension("SetRotation", &Set4<&Transform::SetRotation>)
        .Extension("GetRotation", &Get4<&Transform::GetRotation>)
        .Extension("SetEulerAngles", &Set3<&Transform::SetEulerAngles>)
        .Extension("GetEulerAngles", &Get3<&Transform::GetEulerAngles>)
        .Extension("SetLocalPosition", &Set3<&Transform::SetLocalPosition>)
        .Extension("GetLocalPosition", &Get3<&Transform::GetLocalPosition>)
        .Extension("SetLocalRotation", &Set4<&Transform::SetLocalRotation>)
        .Extension("GetLocalRotation", &Get4<&Transform::GetLocalRotation>)
        .Extension("SetLocalEulerAngles", &Set3<&Transform::SetLocalEulerAngles>)
        .Extension("GetLocalEulerAngles", &Get3<&Transform::GetLocalEulerAngles>)
        .Extension("SetLocalScale", &Set3<&Transform::SetLocalScale>)
        .Extension("GetLocalScale", &Get3<&Transform::GetLocalScale>)
        .Extension("GetLossyScale", &Get3<&Transform::GetWorldScale>)
        .Extension("SetForward", &Set3<&Transform::SetForward>)
        .Extension("GetForward", &Get3<&Transform::GetForward>)
        .Extension("SetRight", &Set3<&Transform::SetRight>)
        .Extension("GetRight", &Get3<&Transform::GetRight>)
        .Extension("SetUp", &Set3<&Transform::SetUp>)
        .Extension("GetUp", &Get3<&Transform::GetUp>)
        .Extension("Translate",
                   [](Ref<Component> component, float x, float y, float z) {
                       // A step added to the present place, unlike SetPosition, which replaces it.
                       component->GetTransform()->Translate({x, y, z});
                   })
        .Extension("Rotate",
                   [](Ref<Component> component, float x, float y, float z) {
                       component->GetTransform()->Rotate({x, y, z});
                   })
        .Extension("SetPositionXZ", &SetPositionXZ)
        .Extension("GetPositionXZ",
                   [](Ref<Component> component, float* x, float* z) {
                       // One reading serves both numbers, and the height is left out.
                       const Vector3 position = component->GetTransform()->GetPosition();
                       *x = position.x, *z = position.z;
                   })
        .Extension("SetPositionY", &SetPositionY)
        .Extension("GetPositionY", [](Ref<Component> component,
                                      float* y) { *y = component->GetTransform()->GetPosition().y; })
        .Extension("SetEulerAnglesY", &SetEulerAnglesY)
        .Extension("GetEulerAnglesY", [](Ref<Component> component,
                                         float* y) { *y = component->GetTransform()->GetEulerAngles().y; })
        .Extension("EnableParticleScaleInChildren",
                   [](Ref<Component> component, bool withHierarchy) {
                       ParticleSystem::ScaleAllWithHierarchy(component->GetObject(), withHierarchy);
                   })
        .Extension("DestroyAllChildren",
                   [](Ref<Component> component) {
                       // Goes through the transform's children and destroys their objects; the
                       // component's own object stays.
                       for (Transform* child : component->GetTransform()->Children())
                           child->GetObject()->Destroy();
                   })
        .Extension("GetCopyOf", [](Ref<Component> target, Ref<Component> source, ScriptStack& stack) {
            // The component that the script calls this on is the one overwritten, and the argument
            // is the source. PushCopyOf puts the result on the stack itself, so the lambda returns
            // nothing.
            PushCopyOf(stack, target, source);
        });
}

}  // namespace halcyon
