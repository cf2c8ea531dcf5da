#pragma once

#include <cstdlib>

#include "config/catalogue/Naming.h"
#include "config/table/ClientCTable.h"

// The player's home and yard. Places and sizes of the home count its grid's cells.
namespace halcyon {

/// All levels of one building.
struct BuildingCVO final : CVO {
    HALCYON_ROW(BuildingCVO)
    COLUMN(int, key);
    COLUMN(int, buildingType);
    COLUMN(int, buildingSubType);
    COLUMN(ListInt, canBuildEarth);  ///< groups of EarthCVO that it may stand on
    COLUMN(bool, isPlayBuildAnimation);
    COLUMN_NAMING(std::string, buildingDisappearEffect, Naming::Template);
    COLUMN(std::string, buildingDisappearAction);
    COLUMN(float, answerRange);
    COLUMN_NAMING(std::string, repairBuildingRes, Naming::Model);  ///< its model in state 1, then in 2 and 3
    COLUMN_NAMING(std::string, presetBuildingRes, Naming::Model);
    COLUMN_NAMING(std::string, pickBuildingRes, Naming::Model);
};

struct BuildingLevelCVO final : CVO {
    HALCYON_ROW(BuildingLevelCVO)
    COLUMN(int, key);
    COLUMN_NAMING(int, buildingGroupId, "building:{0}");
    COLUMN(int, buildingLevel);
    COLUMN(int, buildNeedHomeLevel);
    COLUMN_NAMING(std::string, buildingRes, Naming::Building);
    COLUMN(bool, canEdit);
    COLUMN(int, condition);

    int getIndex() const override { return buildingGroupId; }
    int getId() const { return key; }
};

/// A ground plan that a building can have. Rectangles are written as their first and their last cell.
struct BuildingVariantCVO final : CVO {
    HALCYON_ROW(BuildingVariantCVO)
    COLUMN(int, key);
    COLUMN(PairInt, areaSize);
    COLUMN(ListPairInt, unwalkableSize);
    COLUMN(ListPairInt, walkableSize);
    COLUMN(int, variant);  ///< above 0 it ends the name of the model
    COLUMN_NAMING(int, buildingGroup, "building:{0}");

    int getIndex() const override { return buildingGroup; }
    int OccupySpaceWidth() const { return areaSize[0]; }
    int OccupySpaceHeight() const { return areaSize[1]; }

    bool HasUnwalkableArea() const { return unwalkableSize.size() == 2; }
    int UnwalkableStartX() const { return unwalkableSize[0][0]; }
    int UnwalkableStartY() const { return unwalkableSize[0][1]; }
    int UnwalkableEndX() const { return unwalkableSize[1][0]; }
    int UnwalkableEndY() const { return unwalkableSize[1][1]; }

    bool HasWalkableArea() const { return walkableSize.size() == 2; }
    int WalkableStartX() const { return walkableSize[0][0]; }
    int WalkableStartY() const { return walkableSize[0][1]; }
    int WalkableEndX() const { return walkableSize[1][0]; }
    int WalkableEndY() const { return walkableSize[1][1]; }
};

struct BuildingSkinCVO final : CVO {
    HALCYON_ROW(BuildingSkinCVO)
    COLUMN(int, key);
    COLUMN_NAMING(std::string, buildingRes, Naming::Building);  ///< in place of the level's
};

/// A part of the home that the player unlocks.
struct HomeRangeCVO final : CVO {
    HALCYON_ROW(HomeRangeCVO)
    COLUMN(int, key);
    COLUMN(int, sceneId);
    COLUMN(std::string, wallObj);  ///< the wall around it, below the scene's "Border"
    COLUMN(ListPairInt, range);    ///< its first and its last cell

    int getIndex() const override { return sceneId; }
    int MinX() const { return range[0][0]; }
    int MinY() const { return range[0][1]; }
    int Width() const { return std::abs(range[1][0] - range[0][0]) + 1; }
    int Height() const { return std::abs(range[1][1] - range[0][1]) + 1; }
    int MaxX() const { return MinX() + Width() - 1; }
    int MaxY() const { return MinY() + Height() - 1; }
};

/// What a cell of the home's ground is made of.
struct EarthCVO final : CVO {
    HALCYON_ROW(EarthCVO)
    COLUMN(int, key);
    COLUMN_NAMING(std::string, earthRes, "Home/Terrain/{0}0.prefab");
    COLUMN(bool, walkable);
    COLUMN(bool, isEdit);  ///< the player may replace it
    COLUMN(int, versionNum);
    COLUMN(int, earthGroupId);
    COLUMN(int, earthType);
    COLUMN(ListInt, buildEarthType);  ///< earth types that it may replace
};

struct PlantCVO final : CVO {
    HALCYON_ROW(PlantCVO)
    COLUMN(int, key);
    COLUMN_NAMING(std::string, plantRes, "Home/Crops/{0}0.prefab");
    COLUMN_NAMING(std::string, plantEffect, "Effect/HomeEffect/{0}1.prefab");
    COLUMN(int, outputSpeed);  ///< minutes for one
};

/// What workshops make.
struct ProduceCVO final : CVO {
    HALCYON_ROW(ProduceCVO)
    COLUMN(int, key);
    COLUMN(int, costTime);  ///< seconds for one
};

/// The yard has one of each.
struct YardBuildingCVO final : CVO {
    HALCYON_ROW(YardBuildingCVO)
    COLUMN(int, key);
    COLUMN(int, buildingType);
    COLUMN(ListFloat, buildingPosition);  ///< x and z
    COLUMN(int, stationNum);              ///< how many can work there
    COLUMN_NAMING(std::string, constructionRes, Naming::Model);
    COLUMN_NAMING(std::string, buildingRes, Naming::Model);
    COLUMN_NAMING(std::string, constructionEffects, Naming::Template);
    COLUMN_NAMING(std::string, constructionCompletedEffects, Naming::Template);
    COLUMN_NAMING(std::string, constructionSkel, Naming::Template);
    COLUMN(ListInt, interactionCenter);  ///< x and z from its position, in thousandths
    COLUMN(ListInt, interactionRadius);  ///< width and depth, in thousandths

    Vector3 getPosition() const;  ///< zero without one, like the next two
    Vector3 getInteractionCenter() const;
    Vector2 getInteractionRect() const;
};

struct YardPlantCVO final : CVO {
    HALCYON_ROW(YardPlantCVO)
    COLUMN(int, key);
    COLUMN_NAMING(std::string, plantRes, "Home/Crops/{0}.prefab");
};

using BuildingCTable = ClientCTable<BuildingCVO>;
using BuildingLevelCTable = ClientCTable<BuildingLevelCVO>;
using BuildingSkinCTable = ClientCTable<BuildingSkinCVO>;
using HomeRangeCTable = ClientCTable<HomeRangeCVO>;
using EarthCTable = ClientCTable<EarthCVO>;
using PlantCTable = ClientCTable<PlantCVO>;
using ProduceCTable = ClientCTable<ProduceCVO>;
using YardBuildingCTable = ReadyCTable<YardBuildingCVO>;
using YardPlantCTable = ClientCTable<YardPlantCVO>;

class BuildingVariantCTable final : public ClientCTable<BuildingVariantCVO> {
    HALCYON_CLASS(BuildingVariantCTable, CTable)
public:
    /// The first one of a building, or null.
    const BuildingVariantCVO* getDefaultVariant(int buildingGroup);
};

}  // namespace halcyon
