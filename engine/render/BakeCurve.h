#pragma once

#include "engine/asset/Curve.h"
#include "engine/render/Texture.h"

namespace halcyon {

/// The curve over 0…1 as one row for shaders to look up, the value in every channel and not limited to 0…1.
Ptr<Texture> BakeCurve(const Curve& curve);

}  // namespace halcyon
