#pragma once

#include <cmath>
#include <numbers>

#include "engine/core/Math.h"

namespace halcyon {

/// Skeletons are written in these.
constexpr float kSkeletonUnitsPerWorldUnit = 1000;

/// A place in the plane, as people write it and as animations blend it.
struct Placement {
    Vector2 position;
    float rotation = 0;  ///< anticlockwise
    Vector2 scale{1, 1};
};

/// A place in the plane, as points pass through it.
struct Affine {
    static constexpr float kRadiansPerDegree = std::numbers::pi_v<float> / 180;

    Vector2 xAxis{1, 0}, yAxis{0, 1}, origin;

    static Affine Of(const Placement& place) {
        const float angle = place.rotation * kRadiansPerDegree, cos = std::cos(angle), sin = std::sin(angle);
        return {Vector2{cos, sin} * place.scale.x, Vector2{-sin, cos} * place.scale.y, place.position};
    }
    static Affine Scaling(Vector2 scale, Vector2 origin = {}) { return {{scale.x, 0}, {0, scale.y}, origin}; }
    static float AngleOf(Vector2 direction) {
        return std::atan2(direction.y, direction.x) / kRadiansPerDegree;
    }

    Vector2 Direction(Vector2 d) const { return xAxis * d.x + yAxis * d.y; }
    Vector2 Point(Vector2 p) const { return Direction(p) + origin; }
    Affine operator*(const Affine& inner) const {
        return {Direction(inner.xAxis), Direction(inner.yAxis), Point(inner.origin)};
    }
    /// Where there is none, one that takes every point to the origin.
    Affine Inverse() const {
        const float area = xAxis.x * yAxis.y - xAxis.y * yAxis.x, k = area == 0 ? 0 : 1 / area;
        Affine inverse{Vector2{yAxis.y, -xAxis.y} * k, Vector2{-yAxis.x, xAxis.x} * k, {}};
        inverse.origin = -inverse.Direction(origin);
        return inverse;
    }
};

}  // namespace halcyon
