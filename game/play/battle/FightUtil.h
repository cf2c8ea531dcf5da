#pragma once

#include <span>

#include "config/table/CellList.h"
#include "engine/core/Math.h"
#include "game/play/Forward.h"

namespace halcyon {

class ItemList;
struct SkillCVO;
struct SkillIndicatorCVO;

bool IsDead(const GameEntity& entity);
bool IsAlive(const GameEntity* entity);  ///< and still there
/// As a skill wants its targets: 0 alive, 1 dead, 2 either. And still there.
bool SuitsSurvival(const GameEntity* entity, int surviveType);
bool IsCatchable(const GameEntity& entity);  ///< its kind can become a pet

/// The rules of who fights whom, and whom the game picks for the player. Searches walk the entities in view.
/// Ranges are measured on the ground, from one fight position to the other one's rim.
class FightUtil {
    HALCYON_PLAIN(FightUtil)
    using Indicator = SkillIndicatorCVO;

    // Seen from the own player, who is neither. Before that has entered, nobody is.
    static bool IsFriendlyForces(GameEntity& entity);
    static bool IsEnemy(GameEntity& entity);
    /// Two forces that fight each other. Force 0 fights nobody.
    static bool IsForceRelation(int myCamp, int targetCamp);

    // ---- Who may be a target ----

    /// Types: 0 oneself, 1 friends, 2 enemies.
    static bool IsSkillTargetType(GameEntity* entity, std::span<const int> targetTypes, int surviveType);
    static bool CheckSkillTargetConditionList(GameEntity& entity,
                                              std::span<const std::optional<IdCount>> conditions);
    static bool CheckSkillTargetCondition(GameEntity& entity, IdCount condition);
    static int GetTargetPriority(GameEntity* entity);  ///< players, then bosses, then the rest
    static int TargetCompare(GameEntity* a, GameEntity* b);

    static bool IsInAttackRange(GameEntity& attacker, GameEntity& target, float skillRange);
    static bool IsPosInSkillRange(Vector3 position, int skillId);
    static float GetJobAttackRange(int jobId);

    // ---- Searches. A relative position counts from the own player; "Show" also moves the aim's marker. ----

    /// The nearest of the highest priority. `isSearch` also looks as far as the player would walk for it.
    static GameEntity* GetNearestTargetInIndicator(GameEntity& attacker, const Indicator& row, bool isSearch);
    static GameEntity* getNearestTargetAtPosition(GameEntity& attacker, Vector3 targetPos,
                                                  const Indicator& row);
    static GameEntity* ShowIndicatorTarget(Vector3 relativePosition, const Indicator& row);
    static void CancelIndicatorTarget();

    // These prefer whom the player has selected.
    static bool IsSelectedTargetCanCast(GameEntity& attacker, GameEntity* entity, const Indicator& row);
    static GameEntity* GetIndicatorDefaultTarget(GameEntity& attacker, const Indicator& row);
    static GameEntity* GetAutoSearchTarget(GameEntity& attacker, const Indicator& row, const SkillCVO& skill);
    /// As (x, z, 0).
    static Vector3 GetIndicatorDefaultDirection(GameEntity& attacker, const Indicator& row);

    // ---- The same for catching pets ----

    static bool IsTargetCanCapture(GameEntity* entity);
    static bool IsPetCapturedByOthers(GameEntity& monster);
    static GameEntity* GetNearestPetTarget(GameEntity& attacker, const Indicator& row);
    static GameEntity* getNearestPetTargetAtPosition(GameEntity& attacker, Vector3 targetPos,
                                                     const Indicator& row);
    static GameEntity* ShowPetTarget(Vector3 relativePosition, const Indicator& row);
    static GameEntity* GetDefaultPetTarget(GameEntity& attacker, const Indicator& row);

    // ---- For scripts ----

    static GameEntity* getNearestMonster();
    static void GetNearestMonsterList(float maxRange, ItemList& groupIds);  ///< of enemies, each once
    static void GetNearestMonsterEntityList(float maxRange, ItemList& monsters);
};

}  // namespace halcyon
