#pragma once

#include "engine/object/Type.h"

namespace halcyon {

// clang-format off
/// What the column Type of a scene object's row says.
HALCYON_ID_CLASS(SceneDynamicObjectType,
    Portal = 1, AirWall = 2, Atmosphere = 3, Npc = 4, Device = 5, StaticVehicle = 6, Collection = 7,
    Trigger = 8, UIPanel = 9, Replacement = 10, TowerBuilding = 11, EndlessTowerPortal = 12,
    EndlessTowerReplacement = 13, EndlessTowerCoin = 14, Railway = 15, Beacon = 16, InstanceSign = 17,
    InstanceAltar = 18, InstanceBox = 19, InstanceSundries = 20)
// clang-format on

}  // namespace halcyon
