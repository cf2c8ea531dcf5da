#pragma once

#include <string_view>

#include "engine/object/Type.h"

// Names that several parts of the game share, also with the scripts. Each is said once, here.
#define HALCYON_NAMES(...)                         \
    static constexpr std::string_view __VA_ARGS__; \
    static constexpr std::string_view kNames = #__VA_ARGS__;

namespace halcyon {

/// Where the effects of battles lie; {0} is the name of the effect.
struct ResPathConfig {
    HALCYON_PLAIN(ResPathConfig)
    HALCYON_NAMES(BattleSkillEffectTemplate = "Effect/SkillEffect/{0}.prefab",
                  BattleTrapEffectTemplate = "Effect/TrapEffect/{0}.prefab",
                  BattleElementEffectTemplate = "Effect/ElementEffect/{0}.prefab",
                  BattleCommonEffectTemplate = "Effect/CommonEffect/{0}.prefab",
                  BattleBuffTextureTemplate = "Effect/BuffTexture/{0}.png")
};

/// For scripts alone.
struct CTableID {
    HALCYON_PLAIN(CTableID)
    HALCYON_NAMES(ResourceList = "sourceListCTable", UISourceList = "uiSourceListCTable",
                  SkinSourceList = "skinSourceListCTable", Langs = "langsCTable", RoleBase = "roleBaseCTable",
                  Attachment = "attachmentPartCTable", AvatarHang = "avatarHangCTable",
                  RoleAppearance = "roleAppearanceCTable", Animation = "animationCTable",
                  SkillAddShow = "skillAddShowCTable", SkillMainShow = "skillMainShowCTable",
                  Skill = "skillCTable", SkillElement = "skillElementCTable",
                  SkillIndicator = "skillIndicatorCTable", FightBase = "fightBaseCTable",
                  FightObject = "fightObjectCTable", Item = "itemCTable", Currency = "currencyCTable",
                  ItemBase = "itemBaseCTable", Scene = "sceneCTable",
                  SceneDynamicObject = "sceneDynamicObjectCTable", Equipment = "EquipmentCTable")
};

}  // namespace halcyon
