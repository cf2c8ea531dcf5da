#pragma once

#include "engine/core/Math.h"
#include "engine/object/Type.h"

// Scripts and templates know the vectors and their like; see MathTypes.cpp for their members.
namespace halcyon {

HALCYON_DESCRIBED(Vector2)
HALCYON_DESCRIBED(Vector3)
HALCYON_DESCRIBED(Vector4)
HALCYON_DESCRIBED(Quaternion)
HALCYON_DESCRIBED(Color)
HALCYON_DESCRIBED(Rect)
HALCYON_DESCRIBED(Matrix4)

}  // namespace halcyon
