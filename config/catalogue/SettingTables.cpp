/*
 * Describes the settings classes to scripts, under the names by which their getters and fields are
 * reached. Getters are bound as methods and const fields as read-only values. The list of faces
 * goes through a small adapter instead, which copies the ids into a list that the caller provides.
 */
#include "config/catalogue/SettingTables.h"

#include "config/ConfigFacade.h"
#include "config/table/ScriptRows.h"

namespace halcyon {

HALCYON_SETTINGS(FightBaseCTable) {
    // This field is not const in its class, hence Property; the const fields below are bound with
    // ReadOnly.
    type.Property("roleVolumeRadius", &FightBaseCTable::roleVolumeRadius)
        .Method("getGlobalCoolDown", &FightBaseCTable::getGlobalCoolDown)
        .Method("getFlashWhiteTime", &FightBaseCTable::getFlashWhiteTime)
        .Method("getDamageBarEffectDelay", &FightBaseCTable::getDamageBarEffectDelay)
        .Method("getDamageBarEffectDuration", &FightBaseCTable::getDamageBarEffectDuration)
        .Method("getSelectRange", &FightBaseCTable::getSelectRange)
        .Method("getDodgeAudio", &FightBaseCTable::getDodgeAudio);
}
HALCYON_SETTINGS(SkillBaseCTable) {
    type.ReadOnly("searchEnemyMinExecuteTime", &SkillBaseCTable::searchEnemyMinExecuteTime);
}
HALCYON_SETTINGS(SceneBaseCTable) {
    type.Method("getChangeSceneSkill", &SceneBaseCTable::getChangeSceneSkill)
        .Method("getWildDigInteractNum", &SceneBaseCTable::getWildDigInteractNum);
}
HALCYON_SETTINGS(InstanceBaseCTable) {
    type.Method("getInteractiveRange", &InstanceBaseCTable::getInteractiveRange);
}
HALCYON_SETTINGS(ItemBaseCTable) {
    type.Method("GetDropItemFlyWaitTime", &ItemBaseCTable::GetDropItemFlyWaitTime)
        .Method("GetDropItemIconScale", &ItemBaseCTable::GetDropItemIconScale)
        .Method("GetDropItemRange", &ItemBaseCTable::GetDropItemRange)
        .Method("GetDropItemFlyInitialVelocity", &ItemBaseCTable::GetDropItemFlyInitialVelocity)
        .Method("GetDropItemFlyAcceleration", &ItemBaseCTable::GetDropItemFlyAcceleration)
        .Method("GetDropItemAutomaticRange", &ItemBaseCTable::GetDropItemAutomaticRange);
}
HALCYON_SETTINGS(PetBaseCTable) {
    type.Method("getFavoriteLimit", &PetBaseCTable::getFavoriteLimit)
        .Method("getCatchMvpPetLastMills", &PetBaseCTable::getCatchMvpPetLastMills);
}
HALCYON_SETTINGS(RoleBaseCTable) {
    type.Extension("getRoleFace",
                   [](RoleBaseCTable& table, ItemList* face) {
                       // Without a list to fill, the setting is not even parsed.
                       if (!face) return;
                       // Emptied first, so that a list used again does not keep the ids of an
                       // earlier call.
                       face->Clear();
                       // getRoleFace returns a new vector by value, and the loop keeps that
                       // temporary alive until it ends.
                       for (int id : table.getRoleFace())
                           face->Add(id);
                   })
        .Method("GetDeathAudio", &RoleBaseCTable::GetDeathAudio)
        .Method("GetWalkAudio", &RoleBaseCTable::GetWalkAudio);
}
HALCYON_SETTINGS(HomeBaseCTable) {
    // The class has no getters for these; scripts read the fields themselves, which were filled
    // when the table was constructed.
    type.ReadOnly("homeIndoorExtendSize", &HomeBaseCTable::homeIndoorExtendSize)
        .ReadOnly("homeSceneExtendSize", &HomeBaseCTable::homeSceneExtendSize)
        .ReadOnly("homeIndoorSceneId", &HomeBaseCTable::homeIndoorSceneId)
        .ReadOnly("buildAction", &HomeBaseCTable::buildAction)
        .ReadOnly("buildFinishEffect", &HomeBaseCTable::buildFinishEffect)
        .ReadOnly("repairBuildingEffect", &HomeBaseCTable::repairBuildingEffect)
        .ReadOnly("presetBuildingEffect", &HomeBaseCTable::presetBuildingEffect);
}

}  // namespace halcyon
