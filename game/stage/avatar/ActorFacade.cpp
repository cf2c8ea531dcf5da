/*
 * Turns configuration keys into prefab paths, fetches those prefabs from the pool, and puts
 * together the skin data a player wears. Most model loaders read a name from a table row, let
 * PathOf build the path and hand it to Take, which completes at once or answers a request. On that
 * way an empty string means that there is no model, and it ends as a completion with null. Skins
 * are a separate step: a record is filled from the job tables, and setupPlayerObject puts it on a
 * skeleton that is already loaded. Nothing is remembered here between calls.
 */
#include "game/stage/avatar/ActorFacade.h"

#include <algorithm>

#include "config/ConfigFacade.h"
#include "config/catalogue/BattleTables.h"
#include "config/catalogue/CharacterTables.h"
#include "config/catalogue/HomeTables.h"
#include "config/catalogue/SceneTables.h"
#include "config/catalogue/SettingTables.h"
#include "config/table/ConfigUtil.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/object/ClassBuilder.h"
#include "game/stage/avatar/AvatarUtil.h"
#include "game/stage/avatar/MotionAnim.h"
#include "game/stage/avatar/Mount.h"
#include "game/stage/avatar/skeletal/SkelAvatarObject.h"

namespace halcyon {

namespace {

/// All models are drawn facing right. No path for an empty name.
std::string PathOf(std::string_view folder, const std::string& name) {
    // The folder must bring its own slash: "Monster/" and "wolf" give "Monster/wolf_", then the
    // keyword for right, then ".prefab". The empty result is what Take tests for.
    if (TableUtil::isEmptyString(name)) return {};
    return Format("{0}{1}_{2}.prefab", folder, name, AvatarUtil::GetFacingDirKeyword(FacingDir::Right));
}

/// Empty without the row, which the table logs.
template <class Table, class Row>
std::string Cell(int key, std::string Row::*column) {
    // The cell is copied, so the result does not depend on the row staying where it is.
    const Row* row = GetTable<Table>().getByID(key);
    return row && !TableUtil::isEmptyString(row->*column) ? row->*column : std::string();
}

// States from 1 up go from the level row to its building group and read one column there; skin and
// variant play no part. Other states take the name from the skin if there is one, else from the
// level. A variant only counts in state 0: with "mill" and a variant row whose number is 2 the
// name becomes "mill2".
std::string BuildingName(int levelId, int variantId, int skinId, int state) {
    if (state >= 1) {
        // The order is that of the states, state 1 reading index 0. A column added at the end also
        // widens the range check below, which goes by the size of the array.
        constexpr std::string BuildingCVO::*kByState[] = {
            &BuildingCVO::repairBuildingRes, &BuildingCVO::presetBuildingRes, &BuildingCVO::pickBuildingRes};
        const BuildingLevelCVO* level = GetTable<BuildingLevelCTable>().getByID(levelId);
        // With three columns, state 4 has no entry and gives no name instead of reading past the
        // end.
        if (!level || state > int(std::size(kByState))) return {};
        return Cell<BuildingCTable>(level->buildingGroupId, kByState[state - 1]);
    }
    const std::string name = skinId < 1 ? Cell<BuildingLevelCTable>(levelId, &BuildingLevelCVO::buildingRes)
                                        : Cell<BuildingSkinCTable>(skinId, &BuildingSkinCVO::buildingRes);
    if (name.empty() || state != 0 || variantId < 1) return name;
    const BuildingVariantCVO* variant = GetTable<BuildingVariantCTable>().getByID(variantId);
    // A missing variant row, or a number of 0 in it, leaves the plain name, so the building is
    // still shown.
    return variant && variant->variant > 0 ? name + Text::From(variant->variant) : name;
}

// A request comes back only where the load was really put off. In the other cases `then` has run
// before the return and the answer is null; Actor::LoadWith relies on this to tell a finished load
// from a pending one.
ActorFacade::Request Take(const std::string& path, const ActorFacade::Completion& then, bool async) {
    if (async && !path.empty()) return PoolManager::LoadGameObjectAsync(path, then);
    then(path.empty() ? nullptr : PoolManager::LoadGameObject(path));
    return nullptr;
}

}  // namespace

// Null when the prefab cannot be had, so the caller has to check. A root used before may still
// carry its Actor, which is taken again rather than joined by a second one.
Ref<Actor> ActorFacade::loadActor() {
    const Ref<SceneObject> root = PoolManager::LoadGameObject("ClientMisc/player_template.prefab");
    if (!root) return nullptr;
    const Ref<Actor> actor = root->GetOrAddComponent<Actor>();
    actor->Reset();  // the pool may have taken it along with what it hung below
    return actor;
}

// The new Mount is handed back whatever comes of MountOn, whose outcome is not looked at.
Ptr<Mount> ActorFacade::loadMount(Ref<Actor> rider, int mountId) {
    const Ptr<Mount> mount = Make<Mount>();
    mount->MountOn(rider, mountId, false);
    return mount;
}

// An actor has to go by its own Destroy, which cleans it up before the pool gets it. Only an Actor
// on the object itself counts, not one further down.
void ActorFacade::DestroyObject(Ref<SceneObject> object) {
    if (const Ref<Actor> actor = object ? object->GetComponent<Actor>() : nullptr) return actor->Destroy();
    PoolManager::DestroyObject(object);
}

// ---- Models ----

ActorFacade::Request ActorFacade::LoadPlayerObject(const Completion& then, bool async) {
    // The name is fixed, so the path is never empty and the asynchronous branch needs no case for
    // a missing model. Take is left with the immediate load, hence its false.
    const std::string path = PathOf("Roles/prefab/", "player");
    return async ? PoolManager::LoadGameObjectAsyncHigh(path, then) : Take(path, then, false);
}

ActorFacade::Request ActorFacade::LoadMonsterObject(int fightObjectId, const Completion& then, bool async) {
    return Take(PathOf("Monster/", Cell<FightObjectCTable>(fightObjectId, &FightObjectCVO::ObjectModel)),
                then, async);
}

// No folder is put in front, so the cell itself has to hold any folder the prefab lies in.
ActorFacade::Request ActorFacade::LoadNpcObject(int showId, const Completion& then, bool async) {
    return Take(PathOf("", Cell<DynamicObjectShowCTable>(showId, &DynamicObjectShowCVO::SourceName)), then,
                async);
}

// Pets share the folder of the monsters; only the table differs.
ActorFacade::Request ActorFacade::LoadPetObject(int petId, const Completion& then, bool async) {
    return Take(PathOf("Monster/", Cell<PetCTable>(petId, &PetCVO::model)), then, async);
}

ActorFacade::Request ActorFacade::LoadBuildlingObject(int levelId, int variantId, int skinId, int state,
                                                      const Completion& then, bool async) {
    return Take(PathOf("", BuildingName(levelId, variantId, skinId, state)), then, async);
}

ActorFacade::Request ActorFacade::LoadYardBuildingObject(int buildingId, int state, const Completion& then,
                                                         bool async) {
    // The column is chosen before the row is read. State 2 and above read the same one as state 1.
    const auto column = state < 1 ? &YardBuildingCVO::buildingRes : &YardBuildingCVO::constructionRes;
    return Take(PathOf("", Cell<YardBuildingCTable>(buildingId, column)), then, async);
}

ActorFacade::Request ActorFacade::LoadOtherObject(const std::string& resName, const Completion& then,
                                                  bool async) {
    // The name is the whole path without its ending, so "a/b" loads "a/b.prefab". No keyword for
    // the facing is added.
    return Take(resName + ".prefab", then, async);
}

// ---- Skins ----

void ActorFacade::setupPlayerObject(SkelAvatarObject& doll, const AvatarSkinData& skin) {
    // A part whose id is 0 or less is passed over, not cleared: the doll keeps what it wears
    // there. The loop needs the values of AvatarPart to run from 0 to Max without gaps.
    for (int part = 0; part < int(AvatarPart::Max); ++part)
        if (const int id = skin.GetPartId(AvatarPart(part)); id > 0)
            doll.ChangeAllDirSkin(skin.sex, AvatarPart(part), id);
}

// The record is cleared first, so nothing of its former content survives. An unknown job still
// leaves a usable record with sex and face, but without weapon and clothes.
void ActorFacade::GetSkinDataByJob(int jobId, int sex, AvatarSkinData* skin) {
    if (!skin) return;
    skin->Clear();
    // The record gets the nearest valid sex, while the warning names the value that was given. The
    // clothes below are chosen by the corrected value.
    skin->sex = std::clamp(sex, int(RoleSexDefine::boy), int(RoleSexDefine::girl));
    if (skin->sex != sex) Log::Warning(Format("数值超出枚举定义，sex: {0}", sex));

    const JobCVO* job = GetTable<JobCTable>().getByID(jobId);
    if (job) skin->SetPartId(AvatarPart::Weapon, job->DefaultWeaponSkin);
    FashionObjectCTable::UpdateAvatarSkinDataByFashionObjIds(GetTable<RoleBaseCTable>().getRoleFace(), false,
                                                             skin);
    // The job is tested a second time only here, so that the face above is set without a job too.
    if (!job) return;
    for (const int fashion :
         skin->sex == int(RoleSexDefine::boy) ? job->DefaultClothBoy : job->DefaultClothGirl)
        FashionObjectCTable::UpdateAvatarSkinDataByFashionObjId(fashion, false, skin);
}

void ActorFacade::GetBeginnerSkinData(int sex, AvatarSkinData* skin) {
    GetSkinDataByJob(MotionAnim::kBeginnerJob, sex, skin);
}

// Scripts find the functions by these strings, so a function renamed in C++ has to keep its string
// here.
HALCYON_DESCRIBE(ActorFacade) {
    using Self = ActorFacade;
    type.Method("loadActor", &Self::loadActor)
        .Method("loadMount", &Self::loadMount)
        .Method("DestroyObject", &Self::DestroyObject)
        .Method("LoadPlayerObject", &Self::LoadPlayerObject)
        // Scripts may give a key, as to the others; all players have one model.
        .Method("LoadPlayerObject", [](const Value&, const Completion& then,
                                       bool async) { return LoadPlayerObject(then, async); })
        .Method("LoadMonsterObject", &Self::LoadMonsterObject)
        .Method("LoadNpcObject", &Self::LoadNpcObject)
        .Method("LoadPetObject", &Self::LoadPetObject)
        .Method("LoadBuildlingObject", &Self::LoadBuildlingObject)
        .Method("LoadYardBuildingObject", &Self::LoadYardBuildingObject)
        .Method("LoadOtherObject", &Self::LoadOtherObject)
        .Method("setupPlayerObject", &Self::setupPlayerObject)
        .Method("GetSkinDataByJob", &Self::GetSkinDataByJob)
        .Method("GetBeginnerSkinData", &Self::GetBeginnerSkinData);
}

}  // namespace halcyon
