#pragma once

#include <functional>

#include "engine/core/Json.h"
#include "engine/core/Math.h"

namespace halcyon {

/// A region of the picture, given by the distance to its edge: negative inside.
struct Shape {
    std::function<float(Vector2 point)> distance;
    Vector2 low, high;  ///< its box, for gradients

    static Shape Read(const Json& description, Vector2 pictureSize);
};

Vector2 ReadVector2(const Json& json, Vector2 byDefault = {});
float ReadNumber(const Json& json, float byDefault = 0);

}  // namespace halcyon
