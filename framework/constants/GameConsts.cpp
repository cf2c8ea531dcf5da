#include "framework/constants/GameConsts.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(GameConsts) {
#define HALCYON_CONSTANT(name, value) type.Constant(#name, name);
#define HALCYON_KEY(name) type.Constant(name, name);
    HALCYON_GAME_CONSTANTS(HALCYON_CONSTANT)
    HALCYON_GAME_KEYS(HALCYON_KEY)
#undef HALCYON_CONSTANT
#undef HALCYON_KEY
    type.Property("NeedVersionCheck", &GameConsts::NeedVersionCheck)
        .Property("ShowDebug", &GameConsts::ShowDebug)
        .Property("EnableBundle", &GameConsts::EnableBundle)
        .Property("NeedUpLoadPicture", &GameConsts::NeedUpLoadPicture)
        .Property("OpenMoveDebug", &GameConsts::OpenMoveDebug)
        .Property("MonsterPosAlwaysUseServer", &GameConsts::MonsterPosAlwaysUseServer)
        .Method("UseAssetFromBundle", &GameConsts::UseAssetFromBundle);
}

HALCYON_DESCRIBE_AS(GameConsts::QualityColor, "GameConsts.QualityColor") {
    type.Constant("White", GameConsts::QualityColor::White)
        .Constant("Blue", GameConsts::QualityColor::Blue)
        .Constant("Orange", GameConsts::QualityColor::Orange)
        .Constant("Purple", GameConsts::QualityColor::Purple);
}

}  // namespace halcyon
