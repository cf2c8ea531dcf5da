#pragma once

#include "engine/object/Type.h"

namespace halcyon {

/// Of buildings in the home and in the yard; the tables' column "buildingType".
HALCYON_ENUM(EBuildingType, Farmland = 1, Production, Collection, Decoration, Function, Manufacture)

}  // namespace halcyon
