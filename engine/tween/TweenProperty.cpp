/*
 * Maps a property number to functions that read and write it on a component as a Vector4, so one
 * kind of tween can serve them all. Templates generate the functions from getter and setter pairs
 * at compile time, and the Pack and Unpack overloads convert between the typed value and the four
 * numbers. Of looks the entry up by position in a constant table.
 */
#include "engine/tween/TweenProperty.h"

#include "engine/controls/Slider.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"

namespace halcyon {
namespace {

Vector4 Pack(float v) {
    return {v, 0, 0, 0};
}
Vector4 Pack(Vector2 v) {
    return {v.x, v.y, 0, 0};
}
Vector4 Pack(Vector3 v) {
    return {v.x, v.y, v.z, 0};
}
Vector4 Pack(Quaternion q) {
    return {q.x, q.y, q.z, q.w};
}
Vector4 Pack(Color c) {
    return {c.r, c.g, c.b, c.a};
}
// Takes just the leading numbers that the type has; the overload is picked by the type of `out`.
void Unpack(Vector4 v, float& out) {
    out = v.x;
}
void Unpack(Vector4 v, Vector2& out) {
    out = {v.x, v.y};
}
void Unpack(Vector4 v, Vector3& out) {
    out = {v.x, v.y, v.z};
}
void Unpack(Vector4 v, Quaternion& out) {
    out = {v.x, v.y, v.z, v.w};
}
void Unpack(Vector4 v, Color& out) {
    out = {v.x, v.y, v.z, v.w};
}

/// A getter and a setter of one class.
template <auto Get, auto Set>
struct Members;
// C and T are deduced from the member pointers, so an entry names just the getter and setter. Both
// must agree on T.
template <class C, class T, T (C::*Get)() const, void (C::*Set)(T)>
struct Members<Get, Set> {
    // The casts are unchecked: the caller must pass an object whose class is, or derives from, the
    // one that `owner` answers.
    static constexpr PropertyAccess kAccess{
        &C::StaticType, [](Object& owner) { return Pack((static_cast<C&>(owner).*Get)()); },
        [](Object& owner, Vector4 value) {
            T typed;
            Unpack(value, typed);
            (static_cast<C&>(owner).*Set)(typed);
        },
        std::is_same_v<T, Quaternion>};
};

/// One part of such a property; the others keep the value that they have by then.
template <auto Get, auto Set, auto Part>
struct PartOf;
template <class C, class T, T (C::*Get)() const, void (C::*Set)(T), float T::*Part>
struct PartOf<Get, Set, Part> {
    static constexpr PropertyAccess kAccess{
        &C::StaticType, [](Object& owner) { return Pack((static_cast<C&>(owner).*Get)().*Part); },
        [](Object& owner, Vector4 value) {
            // Reads the whole value anew at each write, so tweens on ScaleX and ScaleY can run
            // together without undoing one another.
            T whole = (static_cast<C&>(owner).*Get)();
            whole.*Part = value.x;
            (static_cast<C&>(owner).*Set)(whole);
        }};
};

constexpr auto kGetScale = &Transform::GetLocalScale;
constexpr auto kSetScale = &Transform::SetLocalScale;

// In the order of the enumeration.
constexpr PropertyAccess kProperties[] = {
    Members<&Transform::GetPosition, &Transform::SetPosition>::kAccess,
    Members<&Transform::GetLocalPosition, &Transform::SetLocalPosition>::kAccess,
    Members<&Transform::GetRotation, &Transform::SetRotation>::kAccess,
    Members<&Transform::GetLocalRotation, &Transform::SetLocalRotation>::kAccess,
    Members<kGetScale, kSetScale>::kAccess,
    PartOf<kGetScale, kSetScale, &Vector3::x>::kAccess,
    PartOf<kGetScale, kSetScale, &Vector3::y>::kAccess,
    PartOf<kGetScale, kSetScale, &Vector3::z>::kAccess,
    Members<&RectTransform::GetAnchoredPosition, &RectTransform::SetAnchoredPosition>::kAccess,
    Members<&RectTransform::GetSizeDelta, &RectTransform::SetSizeDelta>::kAccess,
    Members<&Graphic::GetColor, &Graphic::SetColor>::kAccess,
    PartOf<&Graphic::GetColor, &Graphic::SetColor, &Color::a>::kAccess,
    Members<&CanvasGroup::GetAlpha, &CanvasGroup::SetAlpha>::kAccess,
    Members<&Image::GetFillAmount, &Image::SetFillAmount>::kAccess,
    Members<&Slider::GetValue, &Slider::SetValue>::kAccess,
};
// SliderValue is 14, so 15 entries are needed. This catches a missing entry, but not two that are
// swapped.
static_assert(std::size(kProperties) == std::size_t(TweenProperty::SliderValue) + 1);

}  // namespace

const PropertyAccess& PropertyAccess::Of(TweenProperty property) {
    // A negative number becomes a huge one in the cast, so this one comparison covers both ends of
    // the range.
    if (std::size_t(property) >= std::size(kProperties)) throw Error("No such property to animate");
    return kProperties[std::size_t(property)];
}

}  // namespace halcyon
