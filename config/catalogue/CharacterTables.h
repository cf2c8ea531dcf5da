#pragma once

#include <span>

#include "config/catalogue/Naming.h"
#include "config/table/ClientCTable.h"

// What a character is, wears and carries.
namespace halcyon {

class AvatarSkinData;

struct ItemCVO final : CVO {
    HALCYON_ROW(ItemCVO)
    COLUMN(int, Id);
    COLUMN(int, Key);
    COLUMN_NAMING(std::string, ItemName, Naming::Text);
    COLUMN_NAMING(std::string, ItemIcon, "sourceList:{0}");
    COLUMN(int, ItemMainType);
    COLUMN(int, ItemSubType);
    COLUMN(int, ItemQuality);
};

/// Weapons, by the id that an appearance names.
struct EquipmentCVO final : CVO {
    HALCYON_ROW(EquipmentCVO)
    COLUMN(int, Id);
    COLUMN(int, Key);
    COLUMN_NAMING(int, Resources, Naming::Skin);
    COLUMN_NAMING(int, equipmentType, "equipmentType:{0}");
};

struct EquipmentTypeCVO final : CVO {
    HALCYON_ROW(EquipmentTypeCVO)
    COLUMN(int, key);
    COLUMN(int, job);  ///< that holds it so
};

HALCYON_ENUM(FashionMainType, Face = 1, Clothes_Part, Clothes_Fixed, Clothes_Advanced, Decoration, Weapon)

struct FashionObjectCVO final : CVO {
    HALCYON_ROW(FashionObjectCVO)
    COLUMN(int, Id);
    COLUMN(int, Key);
    COLUMN_NAMING(ListIdCount, FashionSource, Naming::Skin);  ///< avatar parts, each with its skin
    COLUMN(int, FashionMainType);
};

struct JobCVO final : CVO {
    HALCYON_ROW(JobCVO)
    COLUMN(int, Id);
    COLUMN(int, Key);
    COLUMN_NAMING(ListInt, DefaultClothBoy, Naming::Fashion);
    COLUMN_NAMING(ListInt, DefaultClothGirl, Naming::Fashion);
    COLUMN_NAMING(int, DefaultWeaponSkin, Naming::Skin);  ///< of those without a weapon
    COLUMN(float, JobRange);                              ///< of its attacks
};

HALCYON_ENUM_AS(ReplacementType, "ReplacementObjectCVO.ReplacementType", NoHuman = 1, Human)

/// What a player can be turned into.
struct ReplacementObjectCVO final : CVO {
    HALCYON_ROW(ReplacementObjectCVO)

    COLUMN(int, Id);
    COLUMN(int, Key);
    COLUMN_NAMING(int, FightObjectId, "fightObject:{0}");  ///< whose look it has
    COLUMN(int, ReplaceType);
    COLUMN_NAMING(int, JobId, "job:{0}");  ///< of a human
    COLUMN_NAMING(std::string, SelfAction, Naming::Template);
    COLUMN_NAMING(std::string, SelfAudio, Naming::Sound);
};

struct MountCVO final : CVO {
    HALCYON_ROW(MountCVO)
    COLUMN(int, key);
    COLUMN_NAMING(std::string, mountModel, "Vehicle/{0}.prefab");
};

/// The key is the static id that the server shows one with.
struct MercenaryCVO final : CVO {
    HALCYON_ROW(MercenaryCVO)
    COLUMN(int, key);
    COLUMN_NAMING(std::string, mercenaryName, Naming::Text);
    COLUMN_NAMING(ListInt, fashionObject, Naming::Fashion);
    COLUMN_NAMING(int, job, "job:{0}");
    COLUMN_NAMING(int, weapon, "equipment:{0}");
    COLUMN(int, sex);
};

struct PetCVO final : CVO {
    HALCYON_ROW(PetCVO)
    COLUMN(int, key);
    COLUMN_NAMING(std::string, model, Naming::Monster);
    COLUMN(float, zoomRatio);
    COLUMN(float, moveSpeed);  ///< at home
    COLUMN(float, volumeRadius);
    COLUMN_NAMING(std::string, name, Naming::Text);
    COLUMN(int, quality);
    COLUMN(int, size);
};

/// What pets are caught with.
struct PetItemCVO final : CVO {
    HALCYON_ROW(PetItemCVO)
    COLUMN(int, key);
    COLUMN(ListIdCount, captureProbability);
    COLUMN(ListIdCount, addProbability);
};

/// The favour levels of an NPC.
struct NpcFavorabilityCVO final : CVO {
    HALCYON_ROW(NpcFavorabilityCVO)
    COLUMN(int, Id);
    COLUMN(int, Key);
    COLUMN(int, NpcId);

    int getIndex() const override { return NpcId; }
};

struct TaskChainCVO final : CVO {
    HALCYON_ROW(TaskChainCVO)
    COLUMN(int, Id);
    COLUMN(int, Key);
    COLUMN(int, TaskType);
};

struct ConditionCVO final : CVO {
    HALCYON_ROW(ConditionCVO)
    COLUMN(int, Id);
    COLUMN(int, Key);
    COLUMN(int, SexCondition);
    COLUMN(ListInt, BaseLevelCondition);
    COLUMN(MatrixInt, JobLevelOrCondition);  ///< one of them must hold
};

using ItemCTable = ClientCTable<ItemCVO>;
using EquipmentCTable = ClientCTable<EquipmentCVO>;
using EquipmentTypeCTable = ClientCTable<EquipmentTypeCVO>;
using JobCTable = ClientCTable<JobCVO>;
using ReplacementObjectCTable = ClientCTable<ReplacementObjectCVO>;
using MountCTable = ClientCTable<MountCVO>;
using MercenaryCTable = ClientCTable<MercenaryCVO>;
using PetCTable = ClientCTable<PetCVO>;
using PetItemCTable = ClientCTable<PetItemCVO>;
using NpcFavorabilityCTable = ClientCTable<NpcFavorabilityCVO>;
using TaskChainCTable = ClientCTable<TaskChainCVO>;

class FashionObjectCTable final : public ClientCTable<FashionObjectCVO> {
    HALCYON_CLASS(FashionObjectCTable, CTable)
public:
    // These dress a skin in pieces of fashion; later ones cover earlier ones. Weapons count only for those
    // who have one.
    static void UpdateAvatarSkinDataByFashionObjId(int fashionId, bool hasWeapon, AvatarSkinData* skin);
    static void UpdateAvatarSkinDataByFashionObjIds(std::span<const int> fashionIds, bool hasWeapon,
                                                    AvatarSkinData* skin);
    static void UpdateHeadSkinData(int fashionId, AvatarSkinData* skin);  ///< a face only
};

/// Only scripts use it, and make one for themselves.
class ConditionCTable final : public ClientCTable<ConditionCVO> {
    HALCYON_CLASS(ConditionCTable, CTable)
};

}  // namespace halcyon
