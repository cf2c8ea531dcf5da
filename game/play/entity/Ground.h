#pragma once

#include "engine/core/Math.h"

namespace halcyon {

// Entities stand on the plane y = 0. The server knows only this plane, and calls its axes x and y.

inline Vector3 OnGround(Vector3 point) {
    return {point.x, 0, point.z};
}
/// Of an api::Vec2.
template <class ServerPoint>
Vector3 FromServer(const ServerPoint& point) {
    return {point.x(), 0, point.y()};
}
inline float SquaredDistance(Vector3 a, Vector3 b) {
    return (a - b).SquaredLength();
}

}  // namespace halcyon
