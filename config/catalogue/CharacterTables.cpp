/*
 * Turns pieces of fashion into avatar skins and describes the character tables to scripts. The
 * three public update methods first check the skin, then look up each fashion id and write its
 * parts into the skin that the caller owns. They only ever set parts and never clear any, so what
 * a piece does not cover stays as it was.
 */
#include "config/catalogue/CharacterTables.h"

#include "config/ConfigFacade.h"
#include "config/avatar/AvatarSkinData.h"
#include "config/table/ScriptRows.h"
#include "engine/core/Log.h"

namespace halcyon {
namespace {

// The pointer turns into the result: null is logged and gives false, and the callers then leave
// without a change.
bool IsThere(const AvatarSkinData* skin) {
    if (!skin) Log::Error("皮肤数据未初始化");
    return skin;
}

const FashionObjectCVO* FindFashion(int id) {
    return GetTable<FashionObjectCTable>().getByID(id);
}

// In each pair the id is the avatar part and the count is the skin, not an amount: 2 with 15 puts
// skin 15 on Hair. Entries without a value are skipped.
void Wear(const FashionObjectCVO& fashion, AvatarSkinData& skin) {
    for (const std::optional<IdCount>& part : fashion.FashionSource)
        if (part) skin.SetPartId(AvatarPart(part->id), part->count);
}

// An unknown id changes nothing, and neither does a weapon for someone without one.
void Dress(int fashionId, bool hasWeapon, AvatarSkinData& skin) {
    const FashionObjectCVO* fashion = FindFashion(fashionId);
    if (!fashion || (fashion->FashionMainType == int(FashionMainType::Weapon) && !hasWeapon)) return;
    Wear(*fashion, skin);
}

}  // namespace

void FashionObjectCTable::UpdateAvatarSkinDataByFashionObjId(int fashionId, bool hasWeapon,
                                                             AvatarSkinData* skin) {
    if (IsThere(skin)) Dress(fashionId, hasWeapon, *skin);
}
void FashionObjectCTable::UpdateAvatarSkinDataByFashionObjIds(std::span<const int> fashionIds, bool hasWeapon,
                                                              AvatarSkinData* skin) {
    if (!IsThere(skin)) return;
    // The order of the ids matters: if two pieces cover the same part, the later one stays.
    for (int id : fashionIds)
        Dress(id, hasWeapon, *skin);
}
void FashionObjectCTable::UpdateHeadSkinData(int fashionId, AvatarSkinData* skin) {
    if (!IsThere(skin)) return;
    const FashionObjectCVO* fashion = FindFashion(fashionId);
    // Any other kind of fashion is ignored, even if it covers the head.
    if (fashion && fashion->FashionMainType == int(FashionMainType::Face)) Wear(*fashion, *skin);
}

HALCYON_TABLE(ItemCTable, ItemCVO) {}
HALCYON_TABLE(EquipmentCTable, EquipmentCVO) {}
HALCYON_TABLE(EquipmentTypeCTable, EquipmentTypeCVO) {}
HALCYON_TABLE(FashionObjectCTable, FashionObjectCVO) {}
HALCYON_TABLE(JobCTable, JobCVO) {}
HALCYON_TABLE(ReplacementObjectCTable, ReplacementObjectCVO) {}
HALCYON_TABLE(MountCTable, MountCVO) {}
HALCYON_TABLE(MercenaryCTable, MercenaryCVO) {}
HALCYON_TABLE(PetCTable, PetCVO) {}
HALCYON_TABLE(PetItemCTable, PetItemCVO) {}
HALCYON_TABLE(NpcFavorabilityCTable, NpcFavorabilityCVO) {}
HALCYON_TABLE(TaskChainCTable, TaskChainCVO) {}
// Only the row is described here; its table follows below with a constructor, since scripts make
// their own.
HALCYON_DESCRIBE_ROW(ConditionCVO) {}

HALCYON_DESCRIBE(FashionObjectCTable) {
    type.Method("UpdateAvatarSkinDataByFashionObjId", &UpdateAvatarSkinDataByFashionObjId)
        .Method("UpdateAvatarSkinDataByFashionObjIds",
                [](const std::vector<int>& fashionIds, bool hasWeapon, AvatarSkinData* skin) {
                    // Scripts hand over a vector, which the method views as a span for the length
                    // of this call.
                    UpdateAvatarSkinDataByFashionObjIds(fashionIds, hasWeapon, skin);
                })
        .Method("UpdateHeadSkinData", &UpdateHeadSkinData);
}
HALCYON_DESCRIBE(ConditionCTable) {
    type.Constructor<>();
}

}  // namespace halcyon
