#pragma once

#include "engine/object/Type.h"

namespace halcyon {

/// Of buildings in the home and in the yard; the tables' column "buildingType".
enum class EBuildingType { Farmland = 1, Production, Collection, Decoration, Function, Manufacture };
HALCYON_DESCRIBED(EBuildingType)

}  // namespace halcyon
