/*
 * Blends one property of an object from its value at the start to a fixed end, through the get and
 * set functions that PropertyAccess has for it. All values travel as a Vector4; rotations are
 * turned about an axis, the others mixed component by component.
 */
#include "engine/tween/PropertyTween.h"

#include <algorithm>
#include <cmath>

namespace halcyon {
namespace {

float Mix(float from, float to, double t) {
    return float(from + (double(to) - from) * t);
}

Quaternion AsRotation(Vector4 v) {
    return {v.x, v.y, v.z, v.w};
}

/// The shortest way; some eases overshoot it.
Vector4 Turn(Vector4 from, Vector4 to, double t) {
    Quaternion start = AsRotation(from), turn = AsRotation(to) * start.Inverse();
    // A quaternion and its negative are the same rotation. Flipping turns 270 degrees one way into
    // 90 the other.
    if (turn.w < 0) turn = {-turn.x, -turn.y, -turn.z, -turn.w};
    const Vector3 axis(turn.x, turn.y, turn.z);
    const float degrees = 2 * std::atan2(axis.Length(), turn.w) * 57.2957795f;
    // So small a turn has no reliable axis to divide by.
    if (degrees < 1e-4f) return to;
    const Quaternion result = Quaternion::AngleAxis(float(degrees * t), axis / axis.Length()) * start;
    return {result.x, result.y, result.z, result.w};
}

}  // namespace

PropertyTween::PropertyTween(TweenProperty property, Ref<Object> owner, Vector4 end, float duration)
    : Tween(duration), m_Access(&PropertyAccess::Of(property)), m_Owner(owner), m_To(end) {
    SetTarget(owner);
}

void PropertyTween::Begin() {
    // Read here rather than in the constructor, so a delayed or queued tween starts from what
    // earlier ones left.
    if (Object* owner = m_Owner.Target()) m_From = m_Access->get(*owner);
}

bool PropertyTween::Apply(double t) {
    Object* owner = m_Owner.Target();
    if (!owner) return false;
    const Vector4 &a = m_From, &b = m_To;
    if (t == 1)
        m_Access->set(*owner, m_To);  // to the bit
    else if (m_Access->isRotation)
        m_Access->set(*owner, Turn(a, b, t));
    else
        m_Access->set(*owner, {Mix(a.x, b.x, t), Mix(a.y, b.y, t), Mix(a.z, b.z, t), Mix(a.w, b.w, t)});
    return true;
}

}  // namespace halcyon
