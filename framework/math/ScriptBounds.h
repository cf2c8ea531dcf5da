/*
 * Announces the description of Bounds that GridMathUtil.cpp defines.
 */
#pragma once

#include "engine/object/Type.h"
#include "engine/render/Vertex.h"

namespace halcyon {

HALCYON_DESCRIBED(Bounds)

}  // namespace halcyon
