/*
 * Describes GameConsts and its nested QualityColor to the engine's type system, which makes them
 * known to scripts by name. Layer numbers and colours are taken from the header, so both sides
 * share one value. Values that have no C++ member are written out here instead, and this is the
 * place to change them. The switches are registered as properties, because they can change while
 * the client runs.
 */
#include "framework/constants/GameConsts.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(GameConsts) {
    // kIds is the text of the very list that defines the enum, so a layer added there is described
    // here without another line.
    type.AddIds(kIds).Constant("HallTag", HallTag);

    // What only scripts read
    type.Constant("INVALID_POS", Vector3(-1000, -1000, -1000))
        .Constant("TARGET_MAX_DIS_SQR", 3600.0f)
        .Constant("NPC_ALPHA_TIME", 3.0f)
        .Constant("NetRequestTimeOut", 30.0f)
        .Constant("NetNoActiveTimeOut", 6.0f)
        .Constant("GamePauseTimeOut", 5.0f)
        .Constant("GamePauseNetCount", 400.0f)
        .Constant("NetReconnectTimeOut", 5.0f)
        .Constant("GameServerAutoReconnetCount", 5)
        .Constant("ServerTimeZone", 8.0f)
        .Constant("GC_TimeMinThreshold", 1)
        .Constant("GC_TimeMaxThreshold", 30)
        .Constant("GC_MemAddThreshold", 50)
        .Constant("GP_DeltaTime", 10.0f)
        .Constant("PhysicBoneDistance", 35.0f)
        .Constant("NPC_MovingVisionDistance", 25.0f)
        .Constant("Role_MovingVisionDistance", 100.0f)
        .Constant("Max_NPCShowCount", 80)
        .Constant("AutoPathSkillEffectRange", 8.0f)
        .Constant("AutoPathSkillEffectNum", 15)
        .Constant("StartMoveMultiple", 1.2f)
        .Constant("EndMoveFlashDistance", 2.0f)
        .Constant("MOVE_SKILL", "SkillMovable")
        .Constant("MOVE_AREA", "AreaMoveable")
        .Constant("MOVE_ARTICLE", "ArticleMoveable")
        .Constant("MOVE_INTERACTION", "InteractionMoveable")
        .Constant("FLOAT_ALPHA", "UI/Curve/FloatAlpha")
        .Constant("FLOAT_SCALE", "UI/Curve/FloatScale")
        .Constant("FLOAT_DAMAGE_Y", "UI/Curve/DamageNumberCurveKv");
    // Each of these keys has its own name as its value: KEY_UI_PLOT reads "KEY_UI_PLOT". The loop
    // passes one string for both, so they cannot drift apart.
    for (const char* key : {"KEY_ACTOR_WEATHER_SHOW", "KEY_ACTOR_GAME_LOGIC", "KEY_ACTOR_CAMERA_PROTECT",
                            "KEY_ACTOR_OBSTABLE", "KEY_ACTOR_GRID", "KEY_ACTOR_NPC_FOLLOW",
                            "KEY_ACTOR_GAME_CAMERA", "KEY_ACTOR_CUSTOM_LOGIC", "GVG_POINT_LOGIC",
                            "KEY_GVG_CONFRONTSSHOW", "KEY_RAID_SHOW", "KEY_UI_PLOT", "KEY_UI_WORLD_TRANSFER"})
        type.Constant(key, key);

    // Addresses of the static fields are passed, not their present values. UseAssetFromBundle
    // answers with EnableBundle, except that a path beginning with "_Keep/" gives false whatever
    // the switch says.
    type.Property("NeedVersionCheck", &GameConsts::NeedVersionCheck)
        .Property("ShowDebug", &GameConsts::ShowDebug)
        .Property("EnableBundle", &GameConsts::EnableBundle)
        .Property("NeedUpLoadPicture", &GameConsts::NeedUpLoadPicture)
        .Property("OpenMoveDebug", &GameConsts::OpenMoveDebug)
        .Property("MonsterPosAlwaysUseServer", &GameConsts::MonsterPosAlwaysUseServer)
        .Method("UseAssetFromBundle", &GameConsts::UseAssetFromBundle);
}

// The dotted name is given separately, as the class is nested.
HALCYON_DESCRIBE_AS(GameConsts::QualityColor, "GameConsts.QualityColor") {
    type.Constant("White", GameConsts::QualityColor::White)
        .Constant("Blue", GameConsts::QualityColor::Blue)
        .Constant("Orange", GameConsts::QualityColor::Orange)
        .Constant("Purple", GameConsts::QualityColor::Purple);
}

}  // namespace halcyon
