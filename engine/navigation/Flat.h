#pragma once

#include <algorithm>
#include <cmath>

#include "engine/core/Math.h"

// Navigation is flat: its points are (x, z) of the world.
namespace halcyon {

inline Vector2 ToFlat(Vector3 world) {
    return {world.x, world.z};
}
inline Vector3 FromFlat(Vector2 ground) {
    return {ground.x, 0, ground.y};
}

/// Above 0 where the point lies to the left of the way from a to b: their distance times that from the line.
inline double SideOf(Vector2 a, Vector2 b, Vector2 point) {
    return (double(b.x) - a.x) * (double(point.y) - a.y) - (double(b.y) - a.y) * (double(point.x) - a.x);
}

/// Rounded only once, so that the answer lies on a slanted line also far from the origin.
inline Vector2 ClosestOnSegment(Vector2 a, Vector2 b, Vector2 point) {
    const double x = double(b.x) - a.x, y = double(b.y) - a.y, squared = x * x + y * y;
    if (squared == 0) return a;
    const double share =
        std::clamp(((double(point.x) - a.x) * x + (double(point.y) - a.y) * y) / squared, 0., 1.);
    return {float(a.x + x * share), float(a.y + y * share)};
}

}  // namespace halcyon
