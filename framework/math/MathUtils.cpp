#include <algorithm>
#include <cmath>

#include "engine/object/ClassBuilder.h"

namespace halcyon {

/// Angles and crossing lines, for scripts.
struct MathUtils {
    HALCYON_PLAIN(MathUtils)
};

namespace {

/// Whole turns are taken off an angle beyond the limit until it is within.
float Restrict(float angle, float limit) {
    if (!(std::abs(angle) > limit)) return angle;
    const float beyond = std::fmod(std::abs(angle) - limit, 360.0f);
    const float within = beyond == 0 ? limit : limit - 360 + beyond;
    return angle < 0 ? -within : within;
}

float RestrictAngle(float angle) {
    return Restrict(angle, 360);
}
float RestrictInnerAngle(float angle) {
    return Restrict(angle, 180);
}

/// Into the arc from `current + first` to `current + second`.
float RestrictAngleBetween(float current, float angle, float first, float second) {
    const float low = RestrictInnerAngle(current + first);
    float high = RestrictInnerAngle(current + second);
    if (high < low) high += 360;
    if (angle < high - 360)
        angle += 360;
    else if (angle > low + 360)
        angle -= 360;
    return std::clamp(angle, low, high);
}

/// How often the ray from a through b meets the circle. `start` is where it enters, `end` where it leaves.
int PointCrossLine(Vector2 a, Vector2 b, Vector2 center, float radius, Vector2* start, Vector2* end) {
    const double dx = double(b.x) - a.x, dy = double(b.y) - a.y;
    const double fromCenterX = double(a.x) - center.x, fromCenterY = double(a.y) - center.y;
    const double square = dx * dx + dy * dy;
    const double linear = 2 * (dx * fromCenterX + dy * fromCenterY);
    const double constant = fromCenterX * fromCenterX + fromCenterY * fromCenterY - double(radius) * radius;
    const double discriminant = linear * linear - 4 * square * constant;
    if (square == 0 || !(discriminant >= 0)) return 0;
    int count = 0;
    const auto meet = [&](double root, Vector2& point) {
        const double t = (root - linear) / (2 * square);
        if (!(t >= 0)) return;
        point = {float(a.x + t * dx), float(a.y + t * dy)};
        ++count;
    };
    meet(-std::sqrt(discriminant), *start);
    meet(std::sqrt(discriminant), *end);
    return count;
}

/// The segments ab and cd on the ground: 1 when they meet, -1 when only their lines do, 0 for parallel ones.
int IsLineIntersection(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector3* crossing) {
    const double dx1 = double(b.x) - a.x, dz1 = double(b.z) - a.z, dx2 = double(c.x) - d.x,
                 dz2 = double(c.z) - d.z;
    const double slope = dz1 * dx2 - dx1 * dz2;
    if (slope == 0) return 0;
    const double x = (a.x * dz1 * dx2 + (double(c.z) - a.z) * dx1 * dx2 - c.x * dx1 * dz2) / slope;
    const double z = (a.z * dx1 * dz2 + (double(c.x) - a.x) * dz1 * dz2 - c.z * dz1 * dx2) / -slope;
    *crossing = {float(x), 0, float(z)};
    const auto isWithin = [](float value, float end, float otherEnd) {
        return std::min(end, otherEnd) <= value && value <= std::max(end, otherEnd);
    };
    const bool meet = isWithin(crossing->x, a.x, b.x) && isWithin(crossing->x, c.x, d.x) &&
                      isWithin(crossing->z, a.z, b.z) && isWithin(crossing->z, c.z, d.z);
    return meet ? 1 : -1;
}

/// The first edge of the triangle that the segment ab crosses.
bool TriangleIntersectLine(Vector3 a, Vector3 b, Vector3 tA, Vector3 tB, Vector3 tC, Vector3* first,
                           Vector3* second) {
    const Vector3 edges[][2] = {{tA, tB}, {tA, tC}, {tB, tC}};
    for (const auto& [from, to] : edges) {
        Vector3 crossing;
        if (IsLineIntersection(a, b, from, to, &crossing) != 1) continue;
        *first = from;
        *second = to;
        return true;
    }
    return false;
}

}  // namespace

HALCYON_DESCRIBE(MathUtils) {
    type.Method("RestrictAngle", &RestrictAngle)
        .Method("RestrictInnerAngle", &RestrictInnerAngle)
        .Method("ClampAngle",
                [](float angle, float least, float most) {
                    return std::max(least, std::min(most, RestrictAngle(angle)));
                })
        .Method("RestrictAngleBetween", &RestrictAngleBetween)
        .Method("PointCrossLine", &PointCrossLine)
        .Method("Sgn", [](double number) { return (number > 0) - (number < 0); })
        .Method("Swap", [](float& a, float& b) { std::swap(a, b); })
        .Method("IsBetween", [](float value, float a, float b) { return a <= value && value <= b; })
        .Method("IsLineIntersection", &IsLineIntersection)
        .Method("TriangleIntersectLine", &TriangleIntersectLine);
}

}  // namespace halcyon
