#pragma once

#include "engine/core/Math.h"
#include "engine/object/Type.h"

namespace halcyon {

/// The numbers, names and switches that all parts of the game share.
class GameConsts {
    HALCYON_PLAIN(GameConsts)

    // Layers of scene objects
    HALCYON_IDS(DefaultLayer = 0, WaterLayer = 4, UILayer = 5, GroundLayer = 6, ObjectLayer = 7,
                EffectFxLayer = 8, LightUpLayer = 9, ShadowLayer = 10, TransparentCtrlLayer = 11,
                GrabLayer = 12, InnerLayer = 15, NPCLayer = 16, PlayerLayer = 17, WorldUILayer = 18,
                EverythingLayer = -1)

    static constexpr const char* HallTag = "Hall";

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
