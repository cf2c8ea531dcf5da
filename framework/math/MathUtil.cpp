/*
 * Implements the longer ground-plane helpers of MathUtil and binds the whole class for scripts.
 * Rectangles are built from 3D vectors and flattened by To2D at the end, and their corners run
 * around the outline, so the result can go straight into IsPointInPolygon.
 */
#include "framework/math/MathUtil.h"

#include <cmath>

#include "engine/core/Random.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

Vector2 MathUtil::randomDirection() {
    const float radians = Random::Shared().Float(0, 1);
    return {std::cos(radians), std::sin(radians)};
}

bool MathUtil::IsPointInPolygon(const std::vector<Vector2>& polygon, Vector2 point) {
    bool isInside = false;
    // Each corner is paired with the one before it, and the first with the last, which closes the
    // outline. An empty polygon has no edges and contains nothing.
    for (std::size_t i = 0; i < polygon.size(); ++i) {
        const Vector2 a = polygon[i], b = polygon[i > 0 ? i - 1 : polygon.size() - 1];
        // Only edges with one end above the point's height and one at or below it count, so a
        // corner at that height is not counted twice. Level edges drop out here too, which keeps
        // the division below from dividing by zero.
        if ((a.y <= point.y) == (b.y <= point.y)) continue;
        // Each edge crossed to the right of the point flips the answer. In a square from (0, 0) to
        // (4, 4), the point (1, 1) has only the edge at x = 4 to its right: one flip, so it is
        // inside.
        if (point.x < a.x + (b.x - a.x) * (point.y - a.y) / (b.y - a.y)) isInside = !isInside;
    }
    return isInside;
}

std::vector<Vector2> MathUtil::createRectFromMiddleBottom(Vector3 start, Vector3 direction, float width,
                                                          float length) {
    // Both vectors get their length before To2D drops the height, so only a level direction yields
    // the full width and length. From the origin along (0, 0, 1), width 2 and length 5 give (1,
    // 0), (1, 5), (-1, 5), (-1, 0).
    const Vector3 side = (Quaternion::Euler({0, 90, 0}) * direction).Normalized() * width;
    const Vector3 along = direction.Normalized() * length;
    const Vector3 right = start + side / 2, left = right - side;
    return {To2D(right), To2D(right + along), To2D(left + along), To2D(left)};
}

std::vector<Vector2> MathUtil::createRectAtOrigin(Vector3 center, Vector3 direction, float width,
                                                  float length) {
    // Steps back half the length: around z = 5 with length 4, the rectangle runs from 3 to 7.
    return createRectFromMiddleBottom(center - direction.Normalized() * (length / 2), direction, width,
                                      length);
}

HALCYON_DESCRIBE(MathUtil) {
    type.Method("GetCameraPosition", &MathUtil::GetCameraPosition)
        .Method("GetLookAtPosition", &MathUtil::GetLookAtPosition)
        .Method("To2D", &MathUtil::To2D)
        .Method("SqrDistanceXZ", &MathUtil::SqrDistanceXZ)
        .Method("getVertex", &MathUtil::getVertex)
        .Method("randomDirection", &MathUtil::randomDirection)
        .Method("IsPointInPolygon", &MathUtil::IsPointInPolygon)
        .Method("createRectFromMiddleBottom", &MathUtil::createRectFromMiddleBottom)
        .Method("createRectAtOrigin", &MathUtil::createRectAtOrigin);
}

}  // namespace halcyon
