#include "config/catalogue/SceneTables.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

Vector2 SceneCVO::GetSceneMinimumCorner() const {
    if (SceneRange.size() != 4) return {};
    return {SceneRange[0], SceneRange[1]};
}
Vector2 SceneCVO::GetSceneSize() const {
    if (SceneRange.size() != 4) return {};
    return {SceneRange[2] - SceneRange[0], SceneRange[3] - SceneRange[1]};
}

HALCYON_DESCRIBE(SceneCVO) {
    DescribeColumns(type)
        .Method("GetSceneMinimumCorner", &SceneCVO::GetSceneMinimumCorner)
        .Method("GetSceneSize", &SceneCVO::GetSceneSize);
}
HALCYON_DESCRIBE_ROW(SceneDynamicObjectCVO)
HALCYON_DESCRIBE_ROW(DynamicObjectShowCVO)
HALCYON_DESCRIBE_ROW(DeviceInteractCVO)
HALCYON_DESCRIBE_ROW(StaticVehicleCVO)
HALCYON_DESCRIBE_ROW(TransportCVO)
HALCYON_DESCRIBE_ROW(AirWallCVO)
HALCYON_DESCRIBE_ROW(WildeDigCVO)
HALCYON_DESCRIBE_ROW(BubbleCVO)

}  // namespace halcyon
