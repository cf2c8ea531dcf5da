#pragma once

#include <algorithm>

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
    Vector3 Center() const { return (min + max) * 0.5f; }
    Vector3 Extents() const { return (max - min) * 0.5f; }
};

}  // namespace halcyon
