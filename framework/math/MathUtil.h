#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "engine/object/Type.h"

namespace halcyon {

/// The ground of the world as a plane: its point (x, z) is written as a 2D vector.
class MathUtil {
    HALCYON_PLAIN(MathUtil)

    /// Of a camera that looks at the target from this far.
    static Vector3 GetCameraPosition(Vector3 target, Quaternion rotation, float distance) {
        return target - rotation * Vector3(0, 0, 1) * distance;
    }
    static Vector3 GetLookAtPosition(Vector3 camera, Quaternion rotation, float distance) {
        return camera + rotation * Vector3(0, 0, 1) * distance;
    }

    static Vector2 To2D(Vector3 position) { return {position.x, position.z}; }
    static float SqrDistanceXZ(Vector3 a, Vector3 b) { return (To2D(a) - To2D(b)).SquaredLength(); }
    static Vector3 getVertex(Vector3 point, Vector3 direction, float distance) {
        return point + direction * distance;
    }
    static Vector2 randomDirection();

    /// Left and lower edges are in, right and upper ones out.
    static bool IsPointInPolygon(const std::vector<Vector2>& polygon, Vector2 point);

    /// A rectangle that begins at `start` and reaches along the direction: near right, far right, far left,
    /// near left.
    static std::vector<Vector2> createRectFromMiddleBottom(Vector3 start, Vector3 direction, float width,
                                                           float length);
    /// The same around its centre.
    static std::vector<Vector2> createRectAtOrigin(Vector3 center, Vector3 direction, float width,
                                                   float length);
};

}  // namespace halcyon
