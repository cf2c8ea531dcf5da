#pragma once

#include "engine/object/Type.h"

namespace halcyon {

/// The first thing that drawing order goes by; the sorting order counts within a layer.
HALCYON_ENUM(SortingLayer, Default, Top)

}  // namespace halcyon
