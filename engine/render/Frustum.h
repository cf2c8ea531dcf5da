#pragma once

#include <array>

#include "engine/object/Type.h"
#include "engine/render/Vertex.h"

namespace halcyon {

struct Plane {
    HALCYON_PLAIN(Plane)
    Vector3 normal;
    float distance = 0;

    /// Above 0 on the side that the normal points to.
    float DistanceTo(Vector3 point) const { return Dot(normal, point) + distance; }
};

/// The space that a camera sees.
struct Frustum {
    std::array<Plane, 6> planes;  ///< left, right, bottom, top, near, far; the normals point inward

    static Frustum Of(const Matrix4& viewProjection);
    /// Never false for a box that reaches inside; may be true for one just off a corner.
    bool Meets(const Bounds& box) const;
};

}  // namespace halcyon
