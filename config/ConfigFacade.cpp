#include "config/ConfigFacade.h"

#include "config/catalogue/BattleTables.h"
#include "config/catalogue/CharacterTables.h"
#include "config/catalogue/HomeTables.h"
#include "config/catalogue/MediaTables.h"
#include "config/catalogue/SceneTables.h"
#include "config/catalogue/SettingTables.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

Tables& ConfigFacade::getTables() {
    static const auto& tables = *new Ptr<Tables>(new Tables);
    return *tables;
}

HALCYON_DESCRIBE(ConfigFacade) {
    type.Property(
        "getTables", +[] { return &getTables(); });
}

HALCYON_DESCRIBE(Tables) {
    type.Property("DeviceInteractCTable", &Tables::Get<DeviceInteractCTable>)
        .Property("SceneCTable", &Tables::Get<SceneCTable>)
        .Property("SceneDynamicObjectCTable", &Tables::Get<SceneDynamicObjectCTable>)
        .Property("TransportCTable", &Tables::Get<TransportCTable>)
        .Property("FightBaseCTable", &Tables::Get<FightBaseCTable>)
        .Property("FightObjectCTable", &Tables::Get<FightObjectCTable>)
        .Property("MountCTable", &Tables::Get<MountCTable>)
        .Property("ReplacementObjectCTable", &Tables::Get<ReplacementObjectCTable>)
        .Property("SkillCTable", &Tables::Get<SkillCTable>)
        .Property("SkillLvCTable", &Tables::Get<SkillLvCTable>)
        .Property("SkillAddShowCTable", &Tables::Get<SkillAddShowCTable>)
        .Property("SkillElementCTable", &Tables::Get<SkillElementCTable>)
        .Property("SkillElementLvCTable", &Tables::Get<SkillElementLvCTable>)
        .Property("SkillIndicatorCTable", &Tables::Get<SkillIndicatorCTable>)
        .Property("SkillMainShowCTable", &Tables::Get<SkillMainShowCTable>)
        .Property("JobCTable", &Tables::Get<JobCTable>)
        .Property("RoleBaseCTable", &Tables::Get<RoleBaseCTable>)
        .Property("SkinSourceListCTable", &Tables::Get<SkinSourceListCTable>)
        .Property("SourceListCTable", &Tables::Get<SourceListCTable>)
        .Property("UiSourceListCTable", &Tables::Get<UiSourceListCTable>)
        .Property("ItemBaseCTable", &Tables::Get<ItemBaseCTable>)
        .Property("ItemCTable", &Tables::Get<ItemCTable>)
        .Property("BubbleCTable", &Tables::Get<BubbleCTable>)
        .Property("DynamicObjectShowCTable", &Tables::Get<DynamicObjectShowCTable>)
        .Property("FashionObjectCTable", &Tables::Get<FashionObjectCTable>)
        .Property("EquipmentCTable", &Tables::Get<EquipmentCTable>)
        .Property("SceneBaseCTable", &Tables::Get<SceneBaseCTable>)
        .Property("StaticVehicleCTable", &Tables::Get<StaticVehicleCTable>)
        .Property("EmoteResCTable", &Tables::Get<EmoteResCTable>)
        .Property("EmoteCTable", &Tables::Get<EmoteCTable>)
        .Property("EarthCTable", &Tables::Get<EarthCTable>)
        .Property("BuildingCTable", &Tables::Get<BuildingCTable>)
        .Property("BuildingLevelCTable", &Tables::Get<BuildingLevelCTable>)
        .Property("BuildingVariantCTable", &Tables::Get<BuildingVariantCTable>)
        .Property("HomeBaseCTable", &Tables::Get<HomeBaseCTable>)
        .Property("SkillBaseCTable", &Tables::Get<SkillBaseCTable>)
        .Property("AirWallCTable", &Tables::Get<AirWallCTable>)
        .Property("PlantCTable", &Tables::Get<PlantCTable>)
        .Property("ProduceCTable", &Tables::Get<ProduceCTable>)
        .Property("WildeDigCTable", &Tables::Get<WildeDigCTable>)
        .Property("NpcFavorabilityCTable", &Tables::Get<NpcFavorabilityCTable>)
        .Property("TaskChainCTable", &Tables::Get<TaskChainCTable>)
        .Property("UiAudioCTable", &Tables::Get<UiAudioCTable>)
        .Property("UiMusicCTable", &Tables::Get<UiMusicCTable>)
        .Property("AudioPathCTable", &Tables::Get<AudioPathCTable>)
        .Property("BuildingSkinCTable", &Tables::Get<BuildingSkinCTable>)
        .Property("PropertyCTable", &Tables::Get<PropertyCTable>)
        .Property("PetCTable", &Tables::Get<PetCTable>)
        .Property("PetBaseCTable", &Tables::Get<PetBaseCTable>)
        .Property("PetItemCTable", &Tables::Get<PetItemCTable>)
        .Property("HomeRangeCTable", &Tables::Get<HomeRangeCTable>)
        .Property("MercenaryCTable", &Tables::Get<MercenaryCTable>)
        .Property("YardBuildingCTable", &Tables::Get<YardBuildingCTable>)
        .Property("YardPlantCTable", &Tables::Get<YardPlantCTable>)
        .Property("EquipmentTypeCTable", &Tables::Get<EquipmentTypeCTable>)
        .Property("InstanceBaseCTable", &Tables::Get<InstanceBaseCTable>);
}

}  // namespace halcyon
