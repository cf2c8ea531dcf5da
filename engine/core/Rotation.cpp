/*
 * Makes, chains and blends rotations as quaternions of length 1, whose w is the cosine of half the
 * angle. The builders turn angles or directions into quaternions, the products chain them or turn
 * vectors, and EulerAngles leads back to degrees. A quaternion and its negative are the same
 * rotation, so Angle, Lerp and Slerp heed the sign of the dot product. Input without a direction
 * gives a default Quaternion.
 */
#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/Math.h"

namespace halcyon {

constexpr double kRadians = std::numbers::pi / 180;
constexpr float kSameRotationDot = 0.999999f;

float Dot(Quaternion a, Quaternion b) {
    return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
}

bool Near(Quaternion a, Quaternion b) {
    return Dot(a, b) > kSameRotationDot;
}

float Angle(Quaternion a, Quaternion b) {
    // Rounding can lift the dot above 1, where acos gives NaN.
    const float dot = std::min(std::abs(Dot(a, b)), 1.0f);
    return dot > kSameRotationDot ? 0 : static_cast<float>(std::acos(dot) * 2 / kRadians);
}

Quaternion Quaternion::AngleAxis(float degrees, Vector3 axis) {
    const Vector3 unit = axis.Normalized();
    if (unit == Vector3{}) return {};
    const double half = degrees * kRadians / 2;
    const Vector3 v = unit * static_cast<float>(std::sin(half));
    return {v.x, v.y, v.z, static_cast<float>(std::cos(half))};
}

// The right factor acts first: z, then x, then y. EulerAngles relies on this order.
Quaternion Quaternion::Euler(Vector3 degrees) {
    return AngleAxis(degrees.y, {0, 1, 0}) * AngleAxis(degrees.x, {1, 0, 0}) *
           AngleAxis(degrees.z, {0, 0, 1});
}

Quaternion Quaternion::FromTo(Vector3 from, Vector3 to) {
    const Vector3 a = from.Normalized(), b = to.Normalized();
    if (a == Vector3{} || b == Vector3{}) return {};
    const float dot = halcyon::Dot(a, b);
    // For opposite directions both the cross product and 1 + dot go to 0, and the formula below
    // would have no axis left.
    if (dot < -kSameRotationDot) {
        // Any axis across a would do: the one nearest to the vertical, for a vertical a the x axis.
        const Vector3 axis = (Vector3{0, 1, 0} - a * a.y).Normalized();
        return AngleAxis(180, axis == Vector3{} ? Vector3{1, 0, 0} : axis);
    }
    const Vector3 axis = Cross(a, b);
    // The cross product has the length sin, and beside 1 + cos this points to the half angle. At
    // 90 degrees the parts are 1 and 1, normalized 0.707 each, the sine and cosine of 45 degrees.
    return Quaternion{axis.x, axis.y, axis.z, 1 + dot}.Normalized();
}

/// The rotation whose matrix has these columns; they are of length 1 and stand across each other.
static Quaternion FromAxes(Vector3 right, Vector3 up, Vector3 forward) {
    // Four formulas; the one that divides by the largest component loses no precision.
    const float w = 1 + right.x + up.y + forward.z, x = 1 + right.x - up.y - forward.z;
    const float y = 1 - right.x + up.y - forward.z, z = 1 - right.x - up.y + forward.z;
    const float yz = up.z - forward.y, zx = forward.x - right.z, xy = right.y - up.x;
    // Each of the four is 4 times the square of its component, and they add up to 4, so the
    // largest is at least 1. The rows below hold the quaternion times 4 times that component, a
    // factor that Normalized takes out.
    const float most = std::max({w, x, y, z});
    if (most == w) return Quaternion{yz, zx, xy, w}.Normalized();
    if (most == x) return Quaternion{x, right.y + up.x, forward.x + right.z, yz}.Normalized();
    if (most == y) return Quaternion{right.y + up.x, y, up.z + forward.y, zx}.Normalized();
    return Quaternion{forward.x + right.z, up.z + forward.y, z, xy}.Normalized();
}

Quaternion Quaternion::Look(Vector3 forward, Vector3 up) {
    const Vector3 z = forward.Normalized();
    if (z == Vector3{}) return {};
    const Vector3 x = Cross(up.Normalized(), z).Normalized();
    // With `up` along `forward` there is no sideways axis, so the shortest turn from the z axis is
    // taken.
    if (x == Vector3{}) return FromTo({0, 0, 1}, z);
    return FromAxes(x, Cross(z, x), z);
}

Vector3 Quaternion::EulerAngles() const {
    const Quaternion q = Normalized();
    const Vector3 right = q * Vector3{1, 0, 0}, up = q * Vector3{0, 1, 0}, forward = q * Vector3{0, 0, 1};
    const auto degrees = [](double y, double x) {
        const float angle = WrapAngle(static_cast<float>(std::atan2(y, x) / kRadians));
        return angle < 359.9999f ? angle : 0;  // rounding noise around 0 reads as 0
    };
    const double level = std::hypot(forward.x, forward.z);
    // Looking straight up or down, turns about y and z have the same effect; all of it is given to
    // y, and z reads 0.
    if (level < 1e-4) return {forward.y < 0 ? 90.0f : 270.0f, degrees(-right.z, right.x), 0};
    return {degrees(-forward.y, level), degrees(forward.x, forward.z), degrees(right.y, up.y)};
}

// Holds for length 1 only, as nothing is divided by the length.
Quaternion Quaternion::Inverse() const {
    return {-x, -y, -z, w};
}

Quaternion Quaternion::Normalized() const {
    const float length = std::sqrt(halcyon::Dot(*this, *this));
    return length > 1e-5f ? Quaternion{x / length, y / length, z / length, w / length} : Quaternion{};
}

Quaternion Quaternion::operator*(Quaternion b) const {
    return {w * b.x + x * b.w + y * b.z - z * b.y, w * b.y + y * b.w + z * b.x - x * b.z,
            w * b.z + z * b.w + x * b.y - y * b.x, w * b.w - x * b.x - y * b.y - z * b.z};
}

// Gives the same as q * v * inverse, with two cross products; the quaternion must have length 1.
Vector3 Quaternion::operator*(Vector3 v) const {
    const Vector3 axis{x, y, z};
    const Vector3 turn = Cross(axis, v) * 2;
    return v + turn * w + Cross(axis, turn);
}

static Quaternion Mix(Quaternion a, float shareA, Quaternion b, float shareB) {
    return Quaternion{a.x * shareA + b.x * shareB, a.y * shareA + b.y * shareB, a.z * shareA + b.z * shareB,
                      a.w * shareA + b.w * shareB}
        .Normalized();
}

Quaternion Lerp(Quaternion a, Quaternion b, float t) {
    t = Clamp01(t);
    // A negative dot means that b lies on the far side; its negated share makes the blend take the
    // shorter way.
    return Mix(a, 1 - t, b, Dot(a, b) < 0 ? -t : t);
}

Quaternion Slerp(Quaternion a, Quaternion b, float t) {
    const float dot = Dot(a, b);
    const float angle = std::acos(std::min(std::abs(dot), 1.0f));
    // Near 0 both sines below vanish, and Normalized would have almost nothing to divide.
    if (angle < 1e-3f) return Lerp(a, b, t);
    t = Clamp01(t);
    const float shareB = std::sin(t * angle);
    // The usual divisor, the sine of the whole angle, is left out because Mix normalizes.
    return Mix(a, std::sin((1 - t) * angle), b, dot < 0 ? -shareB : shareB);
}

}  // namespace halcyon
