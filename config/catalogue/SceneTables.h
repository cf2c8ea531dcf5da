#pragma once

#include "config/catalogue/Naming.h"
#include "config/table/ClientCTable.h"

// Scenes, and what stands in them.
namespace halcyon {

/// Rows of one SceneID are the lines of one scene; the first is the one that players come to.
struct SceneCVO final : CVO {
    HALCYON_ROW(SceneCVO)
    COLUMN(int, Id);
    COLUMN(int, Key);
    COLUMN(int, SceneID);
    COLUMN(int, LineId);
    COLUMN(int, SceneType);  ///< 4 and 5 are homes
    COLUMN_NAMING(int, SceneSource, "Scene/{0}.scene|Scene/{0}_hlod.scene",
                  "Scene/NavGraph/{0}_NavGraph.bytes");
    COLUMN(ListInt, DynamicObjectGroup);  ///< groups of SceneDynamicObjectCVO
    COLUMN(ListFloat, SceneRange);        ///< x and z of two opposite corners
    COLUMN(bool, IsSplit);                ///< loaded in parts

    int getIndex() const override { return SceneID; }
    Vector2 GetSceneMinimumCorner() const;  ///< zero, like the size, without a range
    Vector2 GetSceneSize() const;
};

/// NPCs, plants, transports, devices. The key is the static id of the object.
struct SceneDynamicObjectCVO final : CVO {
    HALCYON_ROW(SceneDynamicObjectCVO)
    COLUMN(int, Id);
    COLUMN(int, Key);
    COLUMN(int, DynamicObjectGroup);
    COLUMN(int, Type);
    COLUMN_NAMING(int, ShowId, "dynamicObjectShow:{0}");
    COLUMN(ListFloat, Coordinate);  ///< x and z
    COLUMN(int, Direction);
    COLUMN(float, BehaviorRadius);
    /// When a player comes near: 1 a bubble or 2 a story, its id, perhaps a condition.
    COLUMN(MatrixInt, BehaviorId);
    COLUMN(float, AnswerRadius);
    COLUMN(ListIdCount, AnswerFunction);  ///< a function and its parameter; 3 leads to a TransportCVO
    COLUMN(int, DefaultState);
    COLUMN(std::string, StateAct);
    COLUMN_NAMING(std::string, StateEffect, Naming::Template);
    COLUMN(int, ShowCondition);
    COLUMN(bool, IsDelayDisappear);

    int getIndex() const override { return DynamicObjectGroup; }
};

/// How a scene object looks, and its name.
struct DynamicObjectShowCVO final : CVO {
    HALCYON_ROW(DynamicObjectShowCVO)
    COLUMN(int, Id);
    COLUMN(int, Key);
    COLUMN_NAMING(std::string, SourceName, Naming::Model);
    COLUMN_NAMING(std::string, ObjectName, Naming::Text);
    COLUMN_NAMING(std::string, ObjectTitle, Naming::Text);
    /// A model for each state of a plant, unless its own model has them.
    COLUMN_NAMING(ListString, DigSourceName, "Home/Crops/{0}.prefab");
    COLUMN(float, ShadowRadius);
    COLUMN_NAMING(std::string, ObjectDisappearEffect, Naming::Template);
    COLUMN_NAMING(std::string, ObjectBirthEffect, Naming::Template);
    COLUMN_NAMING(std::string, NpcWalkAudio, Naming::Sound);
    COLUMN(int, StateNum);
};

/// What a player does with a device, a fishing spot or a pet.
struct DeviceInteractCVO final : CVO {
    HALCYON_ROW(DeviceInteractCVO)
    COLUMN(int, Id);
    COLUMN(int, Key);
    COLUMN(std::string, SelfAction);
    COLUMN(std::string, SelfUpperAction);
    COLUMN(std::string, MountAction);
    COLUMN_NAMING(std::string, SelfEffect, Naming::Template);
    COLUMN_NAMING(int, WeaponSkin, Naming::Skin);  ///< in the player's hand meanwhile
    COLUMN(std::string, ObjectAction);
    COLUMN_NAMING(std::string, ObjectEffect, Naming::Template);
    COLUMN_NAMING(std::string, FinishObjectEffect, Naming::Template);
    COLUMN_NAMING(std::string, DeviceInteractAudio, Naming::Sound);
    COLUMN(int, InteractType);
    COLUMN(int, LastTime);  ///< ms of one period, after which the device's effect comes again
    COLUMN(bool, CanMove);
};

struct StaticVehicleCVO final : CVO {
    HALCYON_ROW(StaticVehicleCVO)
    COLUMN(int, Id);
    COLUMN(int, Key);
    COLUMN(int, LoadPlayerNum);
    COLUMN(std::string, UpSourceAni);
    COLUMN(std::string, DownSourceAni);
    COLUMN(std::string, RideAni);
};

/// Where a transport leads.
struct TransportCVO final : CVO {
    HALCYON_ROW(TransportCVO)
    COLUMN(int, Id);
    COLUMN(int, Key);
    COLUMN(int, SceneId);
    COLUMN(ListFloat, Coordinate);  ///< x and z
};

struct AirWallCVO final : CVO {
    HALCYON_ROW(AirWallCVO)
    COLUMN(int, key);
    COLUMN(int, airWallTag);  ///< walls of one tag open and close together
    COLUMN_NAMING(std::string, airWallDisappearEffect, Naming::Template);
    COLUMN(bool, disappearOnOpen);  ///< else it shows itself opening
};

/// Where players may dig.
struct WildeDigCVO final : CVO {
    HALCYON_ROW(WildeDigCVO)
    COLUMN(int, key);
    COLUMN(int, digNum);  ///< how often
};

/// What scene objects say.
struct BubbleCVO final : CVO {
    HALCYON_ROW(BubbleCVO)
    COLUMN(int, Id);
    COLUMN(int, Key);
    COLUMN(int, BubbleSource);  ///< the kind of box
    COLUMN_NAMING(std::string, Dialogue, Naming::Text);
};

using SceneCTable = ReadyCTable<SceneCVO>;
using SceneDynamicObjectCTable = ReadyCTable<SceneDynamicObjectCVO>;
using DynamicObjectShowCTable = ClientCTable<DynamicObjectShowCVO>;
using DeviceInteractCTable = ClientCTable<DeviceInteractCVO>;
using StaticVehicleCTable = ClientCTable<StaticVehicleCVO>;
using TransportCTable = ClientCTable<TransportCVO>;
using AirWallCTable = ClientCTable<AirWallCVO>;
using WildeDigCTable = ClientCTable<WildeDigCVO>;
using BubbleCTable = ClientCTable<BubbleCVO>;

}  // namespace halcyon
