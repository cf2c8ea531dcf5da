#include "config/catalogue/SettingTables.h"

#include "config/table/ScriptRows.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(FightBaseCTable) {
    type.Property("roleVolumeRadius", &FightBaseCTable::roleVolumeRadius)
        .Method("getGlobalCoolDown", &FightBaseCTable::getGlobalCoolDown)
        .Method("getFlashWhiteTime", &FightBaseCTable::getFlashWhiteTime)
        .Method("getDamageBarEffectDelay", &FightBaseCTable::getDamageBarEffectDelay)
        .Method("getDamageBarEffectDuration", &FightBaseCTable::getDamageBarEffectDuration)
        .Method("getSelectRange", &FightBaseCTable::getSelectRange)
        .Method("getDodgeAudio", &FightBaseCTable::getDodgeAudio);
}
HALCYON_DESCRIBE(SkillBaseCTable) {
    type.ReadOnly("searchEnemyMinExecuteTime", &SkillBaseCTable::searchEnemyMinExecuteTime);
}
HALCYON_DESCRIBE(SceneBaseCTable) {
    type.Method("getChangeSceneSkill", &SceneBaseCTable::getChangeSceneSkill)
        .Method("getWildDigInteractNum", &SceneBaseCTable::getWildDigInteractNum);
}
HALCYON_DESCRIBE(InstanceBaseCTable) {
    type.Method("getInteractiveRange", &InstanceBaseCTable::getInteractiveRange);
}
HALCYON_DESCRIBE(ItemBaseCTable) {
    type.Method("GetDropItemFlyWaitTime", &ItemBaseCTable::GetDropItemFlyWaitTime)
        .Method("GetDropItemIconScale", &ItemBaseCTable::GetDropItemIconScale)
        .Method("GetDropItemRange", &ItemBaseCTable::GetDropItemRange)
        .Method("GetDropItemFlyInitialVelocity", &ItemBaseCTable::GetDropItemFlyInitialVelocity)
        .Method("GetDropItemFlyAcceleration", &ItemBaseCTable::GetDropItemFlyAcceleration)
        .Method("GetDropItemAutomaticRange", &ItemBaseCTable::GetDropItemAutomaticRange);
}
HALCYON_DESCRIBE(PetBaseCTable) {
    type.Method("getFavoriteLimit", &PetBaseCTable::getFavoriteLimit)
        .Method("getCatchMvpPetLastMills", &PetBaseCTable::getCatchMvpPetLastMills);
}
HALCYON_DESCRIBE(RoleBaseCTable) {
    type.Extension(
            "getRoleFace",
            +[](RoleBaseCTable& table, Ptr<ValueList> face) {
                if (!face) return;
                face->Clear();
                for (int id : table.getRoleFace())
                    face->Add(id);
            })
        .Method("GetDeathAudio", &RoleBaseCTable::GetDeathAudio)
        .Method("GetWalkAudio", &RoleBaseCTable::GetWalkAudio);
}
HALCYON_DESCRIBE(HomeBaseCTable) {
    type.ReadOnly("homeIndoorExtendSize", &HomeBaseCTable::homeIndoorExtendSize)
        .ReadOnly("homeSceneExtendSize", &HomeBaseCTable::homeSceneExtendSize)
        .ReadOnly("homeIndoorSceneId", &HomeBaseCTable::homeIndoorSceneId)
        .ReadOnly("buildAction", &HomeBaseCTable::buildAction)
        .ReadOnly("buildFinishEffect", &HomeBaseCTable::buildFinishEffect)
        .ReadOnly("repairBuildingEffect", &HomeBaseCTable::repairBuildingEffect)
        .ReadOnly("presetBuildingEffect", &HomeBaseCTable::presetBuildingEffect);
}

}  // namespace halcyon
