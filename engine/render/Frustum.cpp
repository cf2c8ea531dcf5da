/*
 * Derives six planes from a view-projection matrix and tests boxes against them, giving up at the
 * first plane that has the whole box behind it.
 */
#include "engine/render/Frustum.h"

#include <cmath>

#include "engine/object/ClassBuilder.h"

namespace halcyon {

Frustum Frustum::Of(const Matrix4& viewProjection) {
    const auto& m = viewProjection.m;
    Frustum frustum;
    for (std::size_t i = 0; i < frustum.planes.size(); ++i) {
        // Inside, each of x, y and z lies between -w and w.
        const auto part = [&](std::size_t column) {
            // Index 0 gives w + x, which is 0 on the left plane; 1 gives w - x for the right, 5
            // gives w - z for the far one.
            return m[column][3] + (i % 2 ? -m[column][i / 2] : m[column][i / 2]);
        };
        const Vector3 normal{part(0), part(1), part(2)};
        if (const float length = normal.Length(); length > 0)
            frustum.planes[i] = {normal / length, part(3) / length};
    }
    return frustum;
}

bool Frustum::Meets(const Bounds& box) const {
    const Vector3 center = box.Center(), half = box.Extents();
    for (const Plane& plane : planes) {
        const Vector3 n = plane.normal;
        // How far the box reaches along the normal: (0.6, 0.8, 0) and half sizes of 1 give 1.4.
        const float reach = std::abs(n.x) * half.x + std::abs(n.y) * half.y + std::abs(n.z) * half.z;
        if (!(plane.DistanceTo(center) + reach >= 0)) return false;
    }
    return true;
}

HALCYON_DESCRIBE(Plane) {
    type.Property("normal", &Plane::normal)
        .Property("distance", &Plane::distance)
        .Method("DistanceTo", &Plane::DistanceTo);
}

}  // namespace halcyon
