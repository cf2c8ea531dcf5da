/*
 * Works out the corner and size of a scene from its range, and registers the scene tables with
 * their rows for scripts. Both methods need exactly four numbers and otherwise give zero.
 */
#include "config/catalogue/SceneTables.h"

#include "config/ConfigFacade.h"
#include "config/table/ScriptRows.h"

namespace halcyon {

Vector2 SceneCVO::GetSceneMinimumCorner() const {
    if (SceneRange.size() != 4) return {};
    return {SceneRange[0], SceneRange[1]};
}
Vector2 SceneCVO::GetSceneSize() const {
    if (SceneRange.size() != 4) return {};
    // The range 10, 20, 110, 80 has its corner at (10, 20) and the size (100, 60).
    return {SceneRange[2] - SceneRange[0], SceneRange[3] - SceneRange[1]};
}

HALCYON_TABLE(SceneCTable, SceneCVO) {
    type.Method("GetSceneMinimumCorner", &SceneCVO::GetSceneMinimumCorner)
        .Method("GetSceneSize", &SceneCVO::GetSceneSize);
}
HALCYON_TABLE(SceneDynamicObjectCTable, SceneDynamicObjectCVO) {}
HALCYON_TABLE(DynamicObjectShowCTable, DynamicObjectShowCVO) {}
HALCYON_TABLE(DeviceInteractCTable, DeviceInteractCVO) {}
HALCYON_TABLE(StaticVehicleCTable, StaticVehicleCVO) {}
HALCYON_TABLE(TransportCTable, TransportCVO) {}
HALCYON_TABLE(AirWallCTable, AirWallCVO) {}
HALCYON_TABLE(WildeDigCTable, WildeDigCVO) {}
HALCYON_TABLE(BubbleCTable, BubbleCVO) {}

}  // namespace halcyon
