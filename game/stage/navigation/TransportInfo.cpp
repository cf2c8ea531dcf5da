/*
 * Places a transport on the navigation graph. InitArea takes the position from the object's row
 * and asks PathFindingManager for the areas at both ends, which the getters and ToString then
 * report. The answers hold for the graph loaded at that moment, so another graph needs another
 * call.
 */
#include "game/stage/navigation/TransportInfo.h"

#include "config/ConfigFacade.h"
#include "config/catalogue/SceneTables.h"
#include "config/table/ScriptRows.h"
#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"
#include "game/stage/navigation/PathFindingManager.h"

namespace halcyon {

// A coordinate holds x and z, in this order, and must have both.
static Vector3 PlaceOf(const ListFloat& coordinate) {
    return {coordinate[0], 0, coordinate[1]};
}

void TransportInfo::InitArea() {
    const SceneDynamicObjectCVO* object = GetTable<SceneDynamicObjectCTable>().getByID(sceneObjectId);
    if (!object) return;
    const Ref<PathFindingManager> paths = PathFindingManager::GetInstance();
    m_Position = PlaceOf(object->Coordinate);
    m_Area = paths->GetPositionArea(m_Position);
    // Coordinates in another scene group mean nothing on this graph, so such a target keeps -1.
    if (transportCVO->SceneId == sceneGroupId)
        m_TargetArea = paths->GetPositionArea(PlaceOf(transportCVO->Coordinate));
}

std::string TransportInfo::ToString() const {
    return Format("{0}|{1}|{2}|{3}|{4}|", sceneGroupId, sceneObjectId, m_Area, m_TargetArea, m_Position);
}

HALCYON_DESCRIBE(TransportInfo) {
    type.Constructor<int, int, const TransportCVO&>()
        .ReadOnly("sceneGroupId", &TransportInfo::sceneGroupId)
        .ReadOnly("sceneObjectId", &TransportInfo::sceneObjectId)
        .ReadOnly("transportCVO", &TransportInfo::transportCVO)
        .Property("AreaId", &TransportInfo::GetAreaId)
        .Property("TargetAreaId", &TransportInfo::GetTargetAreaId)
        .Property("Position", &TransportInfo::GetPosition)
        .Method("InitArea", &TransportInfo::InitArea)
        .Method("ToString", &TransportInfo::ToString);
}

}  // namespace halcyon
