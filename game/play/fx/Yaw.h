#pragma once

#include <cmath>
#include <numbers>

#include "engine/core/Math.h"

namespace halcyon {

/// The degrees about the vertical, from 0 to 360, that turn +x onto a direction along the ground.
inline float YawFromRight(Vector3 direction) {
    if (direction.x == 0 && direction.z == 0) return 0;
    return WrapAngle(float(std::atan2(-double(direction.z), double(direction.x)) * 180 / std::numbers::pi));
}

}  // namespace halcyon
