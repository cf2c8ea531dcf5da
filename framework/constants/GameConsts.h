#pragma once

#include "engine/core/Math.h"
#include "engine/object/Type.h"

// clang-format off
// What never changes while the client runs: each a C++ constant and a constant of the scripts.
#define HALCYON_GAME_CONSTANTS(Constant)                                                                     \
    /* Layers of scene objects */                                                                            \
    Constant(DefaultLayer, 0) Constant(WaterLayer, 4) Constant(UILayer, 5) Constant(GroundLayer, 6)          \
    Constant(ObjectLayer, 7) Constant(EffectFxLayer, 8) Constant(LightUpLayer, 9) Constant(ShadowLayer, 10)  \
    Constant(TransparentCtrlLayer, 11) Constant(GrabLayer, 12) Constant(InnerLayer, 15)                      \
    Constant(NPCLayer, 16) Constant(PlayerLayer, 17) Constant(WorldUILayer, 18)                              \
    Constant(EverythingLayer, -1)                                                                            \
                                                                                                             \
    Constant(HallTag, "Hall") Constant(INVALID_POS, Vector3(-1000, -1000, -1000))                            \
    Constant(TARGET_MAX_DIS_SQR, 3600.0f) Constant(NPC_ALPHA_TIME, 3.0f)                                     \
                                                                                                             \
    /* Network and pause, in seconds */                                                                      \
    Constant(NetRequestTimeOut, 30.0f) Constant(NetNoActiveTimeOut, 6.0f) Constant(GamePauseTimeOut, 5.0f)   \
    Constant(GamePauseNetCount, 400.0f) Constant(NetReconnectTimeOut, 5.0f)                                  \
    Constant(GameServerAutoReconnetCount, 5) Constant(ServerTimeZone, 8.0f)                                  \
                                                                                                             \
    Constant(GC_TimeMinThreshold, 1) Constant(GC_TimeMaxThreshold, 30) Constant(GC_MemAddThreshold, 50)      \
    Constant(GP_DeltaTime, 10.0f)                                                                            \
                                                                                                             \
    /* Distances in the world, and how many are shown there */                                               \
    Constant(PhysicBoneDistance, 35.0f) Constant(NPC_MovingVisionDistance, 25.0f)                            \
    Constant(Role_MovingVisionDistance, 100.0f) Constant(Max_NPCShowCount, 80)                               \
    Constant(AutoPathSkillEffectRange, 8.0f) Constant(AutoPathSkillEffectNum, 15)                            \
    Constant(StartMoveMultiple, 1.2f) Constant(EndMoveFlashDistance, 2.0f)                                   \
                                                                                                             \
    Constant(MOVE_SKILL, "SkillMovable") Constant(MOVE_AREA, "AreaMoveable")                                 \
    Constant(MOVE_ARTICLE, "ArticleMoveable") Constant(MOVE_INTERACTION, "InteractionMoveable")              \
    Constant(FLOAT_ALPHA, "UI/Curve/FloatAlpha") Constant(FLOAT_SCALE, "UI/Curve/FloatScale")                \
    Constant(FLOAT_DAMAGE_Y, "UI/Curve/DamageNumberCurveKv")

// Keys of the scripts: texts that read like their names.
#define HALCYON_GAME_KEYS(Key)                                                                               \
    Key(KEY_ACTOR_WEATHER_SHOW) Key(KEY_ACTOR_GAME_LOGIC) Key(KEY_ACTOR_CAMERA_PROTECT)                      \
    Key(KEY_ACTOR_OBSTABLE) Key(KEY_ACTOR_GRID) Key(KEY_ACTOR_NPC_FOLLOW) Key(KEY_ACTOR_GAME_CAMERA)         \
    Key(KEY_ACTOR_CUSTOM_LOGIC) Key(GVG_POINT_LOGIC) Key(KEY_GVG_CONFRONTSSHOW) Key(KEY_RAID_SHOW)           \
    Key(KEY_UI_PLOT) Key(KEY_UI_WORLD_TRANSFER)
// clang-format on

namespace halcyon {

/// The numbers, names and switches that all parts of the game share.
class GameConsts {
    HALCYON_PLAIN(GameConsts)

#define HALCYON_CONSTANT(name, value) static constexpr auto name = value;
#define HALCYON_KEY(name) static constexpr auto name = #name;
    HALCYON_GAME_CONSTANTS(HALCYON_CONSTANT)
    HALCYON_GAME_KEYS(HALCYON_KEY)
#undef HALCYON_CONSTANT
#undef HALCYON_KEY

    // As the build says, from the start of the client on.
    static inline bool NeedVersionCheck = false;
    static inline bool ShowDebug = false;

    static inline bool EnableBundle = false;
    static inline bool NeedUpLoadPicture = true;
    static inline bool OpenMoveDebug = false;
    static inline bool MonsterPosAlwaysUseServer = true;

    static bool UseAssetFromBundle(std::string_view path) {
        return !path.starts_with("_Keep/") && EnableBundle;
    }

    struct QualityColor {
        HALCYON_PLAIN(QualityColor)
        static constexpr Color White{1, 1, 1, 1};
        static constexpr Color Blue{0.4f, 0.6f, 1, 1};
        static constexpr Color Orange{0.92f, 0.54f, 0.35f, 1};
        static constexpr Color Purple{0.73f, 0.46f, 1, 1};
    };
};

}  // namespace halcyon
