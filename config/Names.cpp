/*
 * Describes two types that carry nothing but string constants, so that scripts can look up effect
 * paths and table names by key instead of spelling them out. Each chained Constant adds one pair
 * of key and value to the description of its type. The types hold no state; what they offer lies
 * in their descriptions.
 */
#include "engine/object/ClassBuilder.h"

// Names that only scripts use.
namespace halcyon {

/// Where the effects of battles lie; {0} is the name of the effect.
struct ResPathConfig {
    HALCYON_PLAIN(ResPathConfig)
};
HALCYON_DESCRIBE(ResPathConfig) {
    // For an effect named Spark the first gives "Effect/SkillEffect/Spark.prefab". The last ends
    // in .png, since it leads to a texture and not to a prefab.
    type.Constant("BattleSkillEffectTemplate", "Effect/SkillEffect/{0}.prefab")
        .Constant("BattleTrapEffectTemplate", "Effect/TrapEffect/{0}.prefab")
        .Constant("BattleElementEffectTemplate", "Effect/ElementEffect/{0}.prefab")
        .Constant("BattleCommonEffectTemplate", "Effect/CommonEffect/{0}.prefab")
        .Constant("BattleBuffTextureTemplate", "Effect/BuffTexture/{0}.png");
}

struct CTableID {
    HALCYON_PLAIN(CTableID)
};
HALCYON_DESCRIBE(CTableID) {
    // The key is what scripts write and need not match the value: Attachment stands for
    // "attachmentPartCTable", and the value of Equipment alone starts with a capital.
    type.Constant("ResourceList", "sourceListCTable")
        .Constant("UISourceList", "uiSourceListCTable")
        .Constant("SkinSourceList", "skinSourceListCTable")
        .Constant("Langs", "langsCTable")
        .Constant("RoleBase", "roleBaseCTable")
        .Constant("Attachment", "attachmentPartCTable")
        .Constant("AvatarHang", "avatarHangCTable")
        .Constant("RoleAppearance", "roleAppearanceCTable")
        .Constant("Animation", "animationCTable")
        .Constant("SkillAddShow", "skillAddShowCTable")
        .Constant("SkillMainShow", "skillMainShowCTable")
        .Constant("Skill", "skillCTable")
        .Constant("SkillElement", "skillElementCTable")
        .Constant("SkillIndicator", "skillIndicatorCTable")
        .Constant("FightBase", "fightBaseCTable")
        .Constant("FightObject", "fightObjectCTable")
        .Constant("Item", "itemCTable")
        .Constant("Currency", "currencyCTable")
        .Constant("ItemBase", "itemBaseCTable")
        .Constant("Scene", "sceneCTable")
        .Constant("SceneDynamicObject", "sceneDynamicObjectCTable")
        .Constant("Equipment", "EquipmentCTable");
}

}  // namespace halcyon
