/*
 * Gives typed access to settings that are stored as text under a key. Each class passes the name
 * of its table to KVClientCTable, whose constructor runs before the field initialisers, so these
 * can already look up their keys. Apart from RoleBaseCTable, the classes parse their values once,
 * during construction, and then hand out the stored results. A change to the stored text therefore
 * does not reach an object that already exists.
 */
#pragma once

#include "config/catalogue/Naming.h"
#include "config/table/Helper_Parse.h"
#include "config/table/KVClientCTable.h"

// Settings that stand alone. A getter's name tells what it is; its field below names the key.
namespace halcyon {

/// What the values of these keys name; see COLUMN_NAMING.
constexpr std::pair<const char*, const char*> kNamingSettings[] = {
    {"dodgeAudio", Naming::Sound},
    {"maleDeathAudio", Naming::Sound},
    {"femaleDeathAudio", Naming::Sound},
    {"walkAudio", Naming::Sound},
    {"buildAction", Naming::Template},
    {"buildFinishEffect", Naming::Template},
    {"repairBuildingEffect", Naming::Template},
    {"presetBuildingEffect", Naming::Template},
};

// Times come from the table in milliseconds. Some getters convert them to seconds and some do not,
// so check the unit before combining two of them.
class FightBaseCTable final : public KVClientCTable {
    HALCYON_CLASS(FightBaseCTable, KVClientCTable)
public:
    // The base is constructed before the fields below, whichever order they are written in, so
    // their initialisers may use Get and getValue.
    FightBaseCTable() : KVClientCTable("fightBase") {}

    // Read once like the const fields, but open to change afterwards; a new value lives in this
    // object only.
    float roleVolumeRadius = Get<float>("roleVolumeRadius");
    float getGlobalCoolDown() const { return m_GlobalCoolDown; }  ///< ms
    float getFlashWhiteTime() const { return m_FlashWhiteTime; }  ///< seconds, like the next two
    // The list holds the delay and then the duration, both in ms: 300 and 500 give 0.3 and 0.5
    // seconds. It must have at least two entries, as neither getter checks its length.
    float getDamageBarEffectDelay() const { return m_DamageBloodBarsReduceParam[0] * 0.001f; }
    float getDamageBarEffectDuration() const { return m_DamageBloodBarsReduceParam[1] * 0.001f; }
    float getSelectRange() const { return m_SelectRange; }
    const std::string& getDodgeAudio() const { return m_DodgeAudio; }

private:
    const float m_GlobalCoolDown = Get<float>("globalCoolDown");
    // The divisor is a float so that the fraction survives: 150 gives 0.15, where a whole-number
    // division would give 0.
    const float m_FlashWhiteTime = Get<int>("flashWhiteTime") / 1000.0f;
    const float m_SelectRange = Get<float>("selectRange");
    const ListInt m_DamageBloodBarsReduceParam{
        Helper_Parse::ToList<int>(getValue("damageBloodBarsReduceParam"))};
    // A copy of the text, so the reference from getDodgeAudio is valid as long as this object is.
    const std::string m_DodgeAudio = getValue("dodgeAudio");
};

class SkillBaseCTable final : public KVClientCTable {
    HALCYON_CLASS(SkillBaseCTable, KVClientCTable)
public:
    SkillBaseCTable() : KVClientCTable("skillBase") {}

    /// Milliseconds that a target stays locked.
    const int searchEnemyMinExecuteTime = Get<int>("searchEnemyMinExecuteTime");
};

class SceneBaseCTable final : public KVClientCTable {
    HALCYON_CLASS(SceneBaseCTable, KVClientCTable)
public:
    SceneBaseCTable() : KVClientCTable("sceneBase") {}

    /// Its cast takes the player to another line.
    int getChangeSceneSkill() const { return m_ChangeSceneSkill; }
    /// Periods after which fishing goes faster.
    int getWildDigInteractNum() const { return m_WildDigInteractNum; }

private:
    const int m_ChangeSceneSkill = Get<int>("changeSceneSkill");
    const int m_WildDigInteractNum = Get<int>("wildDigInteractNum");
};

class InstanceBaseCTable final : public KVClientCTable {
    HALCYON_CLASS(InstanceBaseCTable, KVClientCTable)
public:
    InstanceBaseCTable() : KVClientCTable("instanceBase") {}

    int getInteractiveRange() const { return m_InteractiveRange; }

private:
    const int m_InteractiveRange = Get<int>("interactiveRange");
};

/// Items that lie in the scene and fly to the player.
class ItemBaseCTable final : public KVClientCTable {
    HALCYON_CLASS(ItemBaseCTable, KVClientCTable)
public:
    ItemBaseCTable() : KVClientCTable("itemBase") {}

    // Passed on in ms as stored, unlike the flash time in FightBaseCTable, which is turned into
    // seconds.
    int GetDropItemFlyWaitTime() const { return m_DropItemFlyWaitTime; }  ///< ms
    float GetDropItemIconScale() const { return m_DropItemIconScale; }
    float GetDropItemRange() const { return m_DropItemRange; }
    float GetDropItemFlyInitialVelocity() const { return m_DropItemFlyInitialVelocity; }
    float GetDropItemFlyAcceleration() const { return m_DropItemFlyAcceleration; }
    float GetDropItemAutomaticRange() const { return m_DropItemAutomaticRange; }

private:
    const int m_DropItemFlyWaitTime = Get<int>("dropItemFlyWaitTime");
    const float m_DropItemIconScale = Get<float>("dropItemIconScale");
    const float m_DropItemRange = Get<float>("dropItemRange");
    const float m_DropItemFlyInitialVelocity = Get<float>("dropItemFlyInitialVelocity");
    const float m_DropItemFlyAcceleration = Get<float>("dropItemFlyAcceleration");
    const float m_DropItemAutomaticRange = Get<float>("dropItemAutomaticRange");
};

class PetBaseCTable final : public KVClientCTable {
    HALCYON_CLASS(PetBaseCTable, KVClientCTable)
public:
    PetBaseCTable() : KVClientCTable("petBase") {}

    // Refers to the field and makes no copy, so it must not outlive the table.
    const ListIdCount& getFavoriteLimit() const { return m_FavoriteLimit; }
    int getCatchMvpPetLastMills() const { return m_CatchMvpPetLastMills; }  ///< ms to catch a pet in

private:
    const ListIdCount m_FavoriteLimit = Get<ListIdCount>("favoriteLimit");
    // The key differs from the names of the field and its getter; search the table for
    // petMonsterLastMills.
    const int m_CatchMvpPetLastMills = Get<int>("petMonsterLastMills");
};

// Keeps no fields of its own. Each getter looks its key up when it is called, and getRoleFace also
// parses the list anew each time, so a caller that needs it often should hold on to the result.
class RoleBaseCTable final : public KVClientCTable {
    HALCYON_CLASS(RoleBaseCTable, KVClientCTable)
public:
    RoleBaseCTable() : KVClientCTable("roleBase") {}

    /// Fashion ids.
    std::vector<int> getRoleFace() { return Helper_Parse::ToList<int>(getValue("roleFace")); }
    // Only 1 selects the male sound; every other number, 0 included, gives the female one.
    const std::string& GetDeathAudio(int sex) {
        return getValue(sex == 1 ? "maleDeathAudio" : "femaleDeathAudio");
    }
    const std::string& GetWalkAudio() { return getValue("walkAudio"); }
};

// Exposes its settings as public const fields in place of getters. They are set during
// construction and cannot be assigned later.
class HomeBaseCTable final : public KVClientCTable {
    HALCYON_CLASS(HomeBaseCTable, KVClientCTable)
public:
    HomeBaseCTable() : KVClientCTable("homeBase") {}

    /// How many cells the camera may leave the home by: left, bottom, right, top. None if there are fewer
    /// than four.
    const ListInt homeIndoorExtendSize{Helper_Parse::ToList<int>(getValue("homeIndoorExtendSize"))};
    const ListInt homeSceneExtendSize{Helper_Parse::ToList<int>(getValue("homeSceneExtendSize"))};
    // Parsed by Helper_Parse from the raw text, where the other classes use Get for a single
    // number.
    const int homeIndoorSceneId = Helper_Parse::ToInt(getValue("homeIndoorSceneId"));
    const std::string buildAction = getValue("buildAction");  ///< a model around what is being built
    const std::string buildFinishEffect = getValue("buildFinishEffect");
    const std::string repairBuildingEffect = getValue("repairBuildingEffect");
    const std::string presetBuildingEffect = getValue("presetBuildingEffect");
};

}  // namespace halcyon
