#pragma once

#include <algorithm>
#include <cmath>

#include "engine/core/Math.h"

namespace halcyon {

/// What sprites, graphics and meshes are made of.
struct Vertex {
    Vector3 position;
    Vector2 uv;
    Color32 color;
};

/// An axis-aligned box; the default one is empty.
struct Bounds {
    Vector3 min{1e30f, 1e30f, 1e30f}, max{-1e30f, -1e30f, -1e30f};

    void Add(Vector3 p) {
        min = {std::min(min.x, p.x), std::min(min.y, p.y), std::min(min.z, p.z)};
        max = {std::max(max.x, p.x), std::max(max.y, p.y), std::max(max.z, p.z)};
    }
    bool IsEmpty() const { return min.x > max.x; }
    Vector3 Center() const { return (min + max) * 0.5f; }
    Vector3 Extents() const { return (max - min) * 0.5f; }

    /// The box around this one after a placement.
    Bounds Transformed(const Matrix4& placement) const {
        if (IsEmpty()) return {};
        const auto& m = placement.m;
        const Vector3 c = Center(), e = Extents();
        const auto middle = [&](std::size_t i) {
            return m[0][i] * c.x + m[1][i] * c.y + m[2][i] * c.z + m[3][i];
        };
        const auto reach = [&](std::size_t i) {
            return std::abs(m[0][i]) * e.x + std::abs(m[1][i]) * e.y + std::abs(m[2][i]) * e.z;
        };
        const Vector3 center{middle(0), middle(1), middle(2)}, half{reach(0), reach(1), reach(2)};
        return {center - half, center + half};
    }
};

}  // namespace halcyon
