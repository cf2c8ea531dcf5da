/*
 * Works out positions and sizes from the number lists of yard buildings, finds the default variant
 * of a building group and describes the home tables to scripts. The yard getters share one rule: a
 * list must have exactly two numbers, or the result is a default vector. Rows offer their computed
 * values as methods or properties, while the lookup of variants belongs to the table itself.
 */
#include "config/catalogue/HomeTables.h"

#include "config/ConfigFacade.h"
#include "config/table/ScriptRows.h"

namespace halcyon {

// The two numbers become x and z, with y at 0. They are taken as they are, unlike those of the
// interaction area below.
Vector3 YardBuildingCVO::getPosition() const {
    if (buildingPosition.size() != 2) return {};
    return {buildingPosition[0], 0, buildingPosition[1]};
}
// The column counts in thousandths: 1500 and 2000 give x 1.5 and z 2.
Vector3 YardBuildingCVO::getInteractionCenter() const {
    if (interactionCenter.size() != 2) return {};
    return {interactionCenter[0] * 0.001f, 0, interactionCenter[1] * 0.001f};
}
// The same scale, but as a Vector2, so the second number lands in y and not in z.
Vector2 YardBuildingCVO::getInteractionRect() const {
    if (interactionRadius.size() != 2) return {};
    return {interactionRadius[0] * 0.001f, interactionRadius[1] * 0.001f};
}

// The default is whichever row comes first in the list of its group, so the order of that list
// decides. An unknown group gives null, which callers must expect; a list that is found is taken
// to have at least one row.
const BuildingVariantCVO* BuildingVariantCTable::getDefaultVariant(int buildingGroup) {
    const auto variants = getListByIndex(buildingGroup);
    return variants ? variants[0] : nullptr;
}

HALCYON_TABLE(BuildingCTable, BuildingCVO) {}
HALCYON_TABLE(BuildingLevelCTable, BuildingLevelCVO) {
    type.Method("getId", &BuildingLevelCVO::getId);
}
HALCYON_TABLE(BuildingVariantCTable, BuildingVariantCVO) {
    // Registered as properties, so scripts read them like columns, without a call. The names are
    // part of what scripts use and must stay when the members change.
    type.Property("OccupySpaceWidth", &BuildingVariantCVO::OccupySpaceWidth)
        .Property("OccupySpaceHeight", &BuildingVariantCVO::OccupySpaceHeight)
        .Property("HasUnwalkableArea", &BuildingVariantCVO::HasUnwalkableArea)
        .Property("UnwalkableStartX", &BuildingVariantCVO::UnwalkableStartX)
        .Property("UnwalkableStartY", &BuildingVariantCVO::UnwalkableStartY)
        .Property("UnwalkableEndX", &BuildingVariantCVO::UnwalkableEndX)
        .Property("UnwalkableEndY", &BuildingVariantCVO::UnwalkableEndY)
        .Property("HasWalkableArea", &BuildingVariantCVO::HasWalkableArea)
        .Property("WalkableStartX", &BuildingVariantCVO::WalkableStartX)
        .Property("WalkableStartY", &BuildingVariantCVO::WalkableStartY)
        .Property("WalkableEndX", &BuildingVariantCVO::WalkableEndX)
        .Property("WalkableEndY", &BuildingVariantCVO::WalkableEndY);
}
HALCYON_TABLE(BuildingSkinCTable, BuildingSkinCVO) {}
HALCYON_TABLE(HomeRangeCTable, HomeRangeCVO) {
    // Bounds of the range, also as properties, under the same names as in C++.
    type.Property("MinX", &HomeRangeCVO::MinX)
        .Property("MinY", &HomeRangeCVO::MinY)
        .Property("Width", &HomeRangeCVO::Width)
        .Property("Height", &HomeRangeCVO::Height)
        .Property("MaxX", &HomeRangeCVO::MaxX)
        .Property("MaxY", &HomeRangeCVO::MaxY);
}
HALCYON_TABLE(EarthCTable, EarthCVO) {}
HALCYON_TABLE(PlantCTable, PlantCVO) {}
HALCYON_TABLE(ProduceCTable, ProduceCVO) {}
HALCYON_TABLE(YardBuildingCTable, YardBuildingCVO) {
    // Scripts get the converted vectors from these and need not know the scale of each column.
    type.Method("getPosition", &YardBuildingCVO::getPosition)
        .Method("getInteractionCenter", &YardBuildingCVO::getInteractionCenter)
        .Method("getInteractionRect", &YardBuildingCVO::getInteractionRect);
}
HALCYON_TABLE(YardPlantCTable, YardPlantCVO) {}

// Kept apart from the description of the row above, because this method belongs to the table and
// takes a building group.
HALCYON_DESCRIBE(BuildingVariantCTable) {
    type.Method("getDefaultVariant", &BuildingVariantCTable::getDefaultVariant);
}

}  // namespace halcyon
