/*
 * Decides who may be the target of a skill or of a pet catch, and picks one for the player. The
 * skill and pet searches share one template, Search, which walks the grid with a filter and a
 * ranking: skills pass IsTargetOf, catching passes IsPetOf. Friend and enemy are judged against
 * the own player's force, while reach is measured from the attacker handed in. Nothing is stored
 * here: the entities come from Entities(), and the selection and the aim's marker live in
 * SelectorModule.
 */
#include "game/play/battle/FightUtil.h"

#include <algorithm>
#include <limits>
#include <optional>
#include <unordered_set>
#include <vector>

#include "config/ConfigFacade.h"
#include "config/catalogue/CharacterTables.h"
#include "engine/object/ClassBuilder.h"
#include "framework/math/MathUtil.h"
#include "game/play/battle/ActorSkillComponent.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/battle/CapturePetComponent.h"
#include "game/play/battle/SkillElementType.h"
#include "game/play/battle/SkillRows.h"
#include "game/play/entity/GameEntityType.h"
#include "game/play/entity/Ground.h"
#include "game/play/entity/MonsterType.h"
#include "game/play/kinds/MonsterEntity.h"
#include "game/play/kinds/PlayerRoleEntity.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/HPComponent.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/GridContainer.h"
#include "game/play/world/SelectorModule.h"

namespace halcyon {

namespace {

// The order counts: these values are compared with the plain numbers in a skill row's TargetType.
enum TargetType { kSelf, kFriends, kEnemies };
constexpr int kOnlyTheDead = 1, kHasBuffOfGroup = 1;
constexpr float kAimTolerance = 2;

// Higher wins. The player's value must stay above every entry of the table below, or a monster
// would be picked before a player. A monster type without an entry gets 1.
constexpr int kPlayerPriority = 1'000'000;
constexpr struct {
    int monsterType, priority;
} kPriorities[] = {{MonsterType::Normal, 10'000},   {MonsterType::Mvp, 100'000},
                   {MonsterType::Mini, 95'000},     {MonsterType::Boss, 90'000},
                   {MonsterType::Summoned, 50'000}, {MonsterType::SceneObject, 1'000}};

/// The own player, unless it is the entity itself.
const GameEntity* MasterFacing(const GameEntity& entity) {
    // Null has two causes, the entity being the own player or there being no player yet. Both
    // callers turn it into false, so the own player is neither friend nor enemy.
    return Entities().IsMaster(entity) ? nullptr : Entities().GetLastMaster();
}

MonsterEntity* AsMonster(GameEntity& entity) {
    return entity.GetEntityType() == GameEntityType::MonsterEntity ? static_cast<MonsterEntity*>(&entity)
                                                                   : nullptr;
}

bool IsPlayer(const GameEntity& entity) {
    return entity.GetEntityType() == GameEntityType::PlayerRoleEntity ||
           entity.GetEntityType() == GameEntityType::RoleEntity;
}

/// Of the kinds that fight at all. They have a display and buffs.
bool IsFighter(GameEntity& entity) {
    const MonsterEntity* monster = AsMonster(entity);
    return monster ? monster->GetObjectType() != MonsterType::MvpPet : IsPlayer(entity);
}

float Square(float length) {
    return length * length;
}

float RadiusOf(const GameEntity& entity) {
    return Need(entity.Get<DisplayComponent>(), "the display of a fighter").GetVolumeScaledRadius();
}

float AttackRange(const GameEntity& attacker, const SkillIndicatorCVO& row) {
    return Need(attacker.Get<ActorSkillComponent>(), "the skills of an attacker").getAttackRange(row);
}

// The row's search range starts at the attacker's rim, so his radius is added. It never falls
// below the attack range: with attack range 5, search range 8 and radius 0.5 this gives 8.5, with
// attack range 10 it gives 10.
float SearchRange(const GameEntity& attacker, const SkillIndicatorCVO& row) {
    return std::max(AttackRange(attacker, row), row.SearchEnemyRange + RadiusOf(attacker));
}

// The type test has to come first, as it turns away released entities before their buffs are
// looked at.
bool IsTargetOf(GameEntity& entity, const SkillIndicatorCVO& row) {
    return FightUtil::IsSkillTargetType(&entity, row.TargetType, row.TargetSurviveType) &&
           FightUtil::CheckSkillTargetConditionList(entity, row.ConditionFilter);
}

// The row goes unused and is there to fit Filter. Catching thus ignores the row's target types and
// conditions.
bool IsPetOf(GameEntity& entity, const SkillIndicatorCVO&) {
    return IsAlive(&entity) && FightUtil::IsTargetCanCapture(&entity);
}

using Filter = bool (*)(GameEntity&, const SkillIndicatorCVO&);

/// A candidate's place in a search.
struct Rank {
    int priority;
    float squaredDistance;
    // Distance matters only between equal priorities: priority 10,000 at squared distance 400
    // beats priority 1 at squared distance 1. Equal ranks do not beat each other, so the candidate
    // met first stays.
    bool Beats(const Rank& other) const {
        return priority != other.priority ? priority > other.priority
                                          : squaredDistance < other.squaredDistance;
    }
};
// The weakest start for a search. Even a candidate of priority 0 beats it, since its finite
// distance is below infinity.
constexpr Rank kAnybody{0, std::numeric_limits<float>::infinity()};

/// The one search: of those in reach that pass the filter, the first with the best rank above `best`. The
/// filter is the dearest test, so it is asked last.
template <class RankOf>
GameEntity* Search(const GameEntity& attacker, float reach, Filter filter, const SkillIndicatorCVO& row,
                   Rank best, const RankOf& rankOf) {
    const Vector3 from = attacker.GetFightPosition();
    GameEntity* found = nullptr;
    Entities().GetGridContainer()->LookAtAll([&](GameEntity& entity) {
        if (entity.IsRelease() || !(AsMonster(entity) || IsPlayer(entity))) return;
        const float squaredDistance = MathUtil::SqrDistanceXZ(from, entity.GetFightPosition());
        // The candidate's radius widens the reach, so touching its rim is enough. With reach 5 and
        // radius 1 the limit is 36: a centre 6 away still counts, one 6.1 away (37.21) does not.
        if (squaredDistance > Square(reach + RadiusOf(entity))) return;
        // `best` rises only after the filter has agreed. A higher ranked candidate that the filter
        // refuses must not shut out the valid ones behind it.
        if (const Rank rank = rankOf(entity, squaredDistance); rank.Beats(best) && filter(entity, row)) {
            best = rank;
            found = &entity;
        }
    });
    return found;
}

// Two distances are at work. The attacker's attack range limits who is looked at, but the rank is
// the distance from the aimed point to where the candidate is displayed. As the start rank is
// squared distance 4, a candidate 1.5 from the point (2.25) is taken and one exactly 2 away is
// not. With nobody that close the result is null.
GameEntity* SearchAt(const GameEntity& attacker, Vector3 point, Filter filter, const SkillIndicatorCVO& row) {
    return Search(attacker, AttackRange(attacker, row), filter, row, {0, Square(kAimTolerance)},
                  [&](GameEntity& entity, float) {
                      return Rank{0, MathUtil::SqrDistanceXZ(point, entity.GetDisplayPosition())};
                  });
}

GameEntity* MarkAt(Vector3 relativePosition, Filter filter, const SkillIndicatorCVO& row) {
    const GameEntity* player = Entities().GetMaster();
    if (!player) return nullptr;
    GameEntity* target = SearchAt(*player, player->GetFightPosition() + relativePosition, filter, row);
    // A miss is passed on too: null does here what CancelIndicatorTarget does, so the marker does
    // not stay on the previous target. Without a player the marker is left as it was.
    NeedModule<SelectorModule>().SetIndicatorTarget(target);
    return target;
}

GameEntity* GetSelected() {
    return NeedModule<SelectorModule>().GetSelectedEntity();
}

GameEntity* SelectedOrNearest(GameEntity& attacker, const SkillIndicatorCVO& row, bool isSearch) {
    GameEntity* selected = GetSelected();
    // The selected entity is measured with the search range whatever `isSearch` says. The flag
    // only widens the fallback search.
    return FightUtil::IsSelectedTargetCanCast(attacker, selected, row)
               ? selected
               : FightUtil::GetNearestTargetInIndicator(attacker, row, isSearch);
}

// Fills the list with one item per distinct value of `itemOf`. Distances run between displayed
// positions and leave out the radii, unlike in Search, and an enemy exactly at `maxRange` is
// included.
void ListEnemies(float maxRange, ItemList& list, Value (*itemOf)(MonsterEntity&)) {
    // Cleared before the player is looked up, so that a caller without a player gets an empty list
    // and not the old items.
    list.Clear();
    std::unordered_set<Value> known;
    const GameEntity* player = Entities().GetMaster();
    if (!player) return;
    Entities().ForEachInAOI([&](GameEntity* entity) {
        MonsterEntity* monster = AsMonster(*entity);
        if (!monster || !FightUtil::IsEnemy(*monster) ||
            MathUtil::SqrDistanceXZ(player->GetDisplayPosition(), monster->GetDisplayPosition()) >
                Square(maxRange))
            return;
        // `second` is true only for a value not seen before. Three monsters of group 7 therefore
        // add a single 7.
        if (const Value item = itemOf(*monster); known.insert(item).second) list.Add(item);
    });
}

}  // namespace

bool IsDead(const GameEntity& entity) {
    const ActorStateComponent* states = entity.Get<ActorStateComponent>();
    // The states decide when there are any. An entity without them needs an HPComponent, which is
    // read unchecked.
    return states ? states->IsDead() : entity.Get<HPComponent>()->IsDead();
}

bool IsAlive(const GameEntity* entity) {
    return entity && !entity->IsRelease() && !IsDead(*entity);
}

bool SuitsSurvival(const GameEntity* entity, int surviveType) {
    if (!entity || entity->IsRelease()) return false;
    // A dead entity passes for 1 and 2, a living one for 0 and 2. Release is ruled out above,
    // before IsDead reads the components.
    return IsDead(*entity) ? surviveType >= kOnlyTheDead : surviveType != kOnlyTheDead;
}

bool IsCatchable(const GameEntity& entity) {
    const auto* capture = entity.Get<CapturePetComponent>();
    return capture && capture->IsEnabled();
}

// ---- Who may be a target ----

bool FightUtil::IsFriendlyForces(GameEntity& entity) {
    const GameEntity* master = MasterFacing(entity);
    // Equal forces are friends, even when both are 0.
    return master && entity.forceId == master->forceId;
}

bool FightUtil::IsEnemy(GameEntity& entity) {
    const GameEntity* master = MasterFacing(entity);
    // An entity whose force is 0 or less is no enemy, whatever the player's force is.
    return master && entity.forceId > 0 && entity.forceId != master->forceId;
}

bool FightUtil::IsForceRelation(int myCamp, int targetCamp) {
    return myCamp > 0 && targetCamp > 0 && myCamp != targetCamp;
}

bool FightUtil::IsSkillTargetType(GameEntity* entity, std::span<const int> targetTypes, int surviveType) {
    // Both tests guard what follows: the first refuses null and released entities, the second
    // those that need not have the buffs dereferenced below.
    if (!SuitsSurvival(entity, surviveType) || !IsFighter(*entity)) return false;
    const BuffComponent& buffs = *entity->Get<BuffComponent>();
    // These buffs veto every target type, oneself included. The capture lock counts here no matter
    // who set it, whereas IsPetCapturedByOthers lets the own player's lock pass.
    if (buffs.hasBuffByType(SkillElementType::Unselectable) ||
        buffs.hasBuffByType(SkillElementType::CapturePetLock))
        return false;
    // One matching type is enough, and an empty list matches nobody. The own player can only match
    // through kSelf, because he is neither friend nor enemy.
    return std::ranges::any_of(targetTypes, [&](int type) {
        return (type == kSelf && Entities().IsMaster(*entity)) ||
               (type == kFriends && IsFriendlyForces(*entity)) || (type == kEnemies && IsEnemy(*entity));
    });
}

bool FightUtil::CheckSkillTargetConditionList(GameEntity& entity,
                                              std::span<const std::optional<IdCount>> conditions) {
    // All conditions must hold. An empty cell counts as fulfilled, and so does an empty list.
    return std::ranges::all_of(conditions, [&](std::optional<IdCount> condition) {
        return !condition || CheckSkillTargetCondition(entity, *condition);
    });
}

bool FightUtil::CheckSkillTargetCondition(GameEntity& entity, IdCount condition) {
    const BuffComponent* buffs = entity.Get<BuffComponent>();
    // Only condition id 1 is tested, and any other id passes. For id 1 `count` is no amount but
    // the buff group to look for, and an entity without a BuffComponent fails.
    return condition.id != kHasBuffOfGroup || (buffs && buffs->hasBuffByGroupId(condition.count));
}

// Null gives 0, below the 1 of an unlisted monster type. A monster missing from the table falls
// out of the loop and reaches the last line, where it is not a player.
int FightUtil::GetTargetPriority(GameEntity* entity) {
    if (!entity) return 0;
    if (const MonsterEntity* monster = AsMonster(*entity))
        for (const auto& [type, priority] : kPriorities)
            if (type == monster->GetObjectType()) return priority;
    return IsPlayer(*entity) ? kPlayerPriority : 1;
}

int FightUtil::TargetCompare(GameEntity* a, GameEntity* b) {
    // Only the sign of the difference is returned: Mvp against Mini is 100,000 - 95,000, clamped
    // to 1. A null `a` gives -1 whatever `b` is, and a null `b` loses to any `a`.
    return a ? std::clamp(GetTargetPriority(a) - GetTargetPriority(b), -1, 1) : -1;
}

bool FightUtil::IsInAttackRange(GameEntity& attacker, GameEntity& target, float skillRange) {
    // The limit itself is outside here, while Search includes it. With range 5 and radius 1 a
    // target exactly 6 away is not in range.
    return MathUtil::SqrDistanceXZ(attacker.GetFightPosition(), target.GetFightPosition()) <
           Square(RadiusOf(target) + skillRange);
}

bool FightUtil::IsPosInSkillRange(Vector3 position, int skillId) {
    const GameEntity* player = Entities().GetMaster();
    const Indicator* row = FindIndicator(skillId);
    // A bare position has no radius, so the attack range alone is the limit, and it is included.
    // Without a player or a row for the skill the answer is false.
    return player && row &&
           SquaredDistance(player->GetFightPosition(), position) <= Square(AttackRange(*player, *row));
}

float FightUtil::GetJobAttackRange(int jobId) {
    const JobCVO* job = jobId > 0 ? GetTable<JobCTable>().getByID(jobId) : nullptr;
    // Ids of 0 or less and ids without a row give range 0.
    return job ? job->JobRange : 0;
}

// ---- Searches ----

GameEntity* FightUtil::GetNearestTargetInIndicator(GameEntity& attacker, const Indicator& row,
                                                   bool isSearch) {
    const float reach = isSearch ? SearchRange(attacker, row) : AttackRange(attacker, row);
    return Search(attacker, reach, IsTargetOf, row, kAnybody, [](GameEntity& entity, float squaredDistance) {
        // Priority outweighs distance: a Boss at the edge of the reach is chosen before a Normal
        // monster beside the attacker.
        return Rank{GetTargetPriority(&entity), squaredDistance};
    });
}

GameEntity* FightUtil::getNearestTargetAtPosition(GameEntity& attacker, Vector3 targetPos,
                                                  const Indicator& row) {
    return SearchAt(attacker, targetPos, IsTargetOf, row);
}

GameEntity* FightUtil::ShowIndicatorTarget(Vector3 relativePosition, const Indicator& row) {
    return MarkAt(relativePosition, IsTargetOf, row);
}

void FightUtil::CancelIndicatorTarget() {
    NeedModule<SelectorModule>().SetIndicatorTarget(nullptr);
}

bool FightUtil::IsSelectedTargetCanCast(GameEntity& attacker, GameEntity* entity, const Indicator& row) {
    // The type test must stay on the left, since it refuses the null of an empty selection before
    // `*entity` is formed.
    return IsSkillTargetType(entity, row.TargetType, row.TargetSurviveType) &&
           IsInAttackRange(attacker, *entity, SearchRange(attacker, row));
}

GameEntity* FightUtil::GetIndicatorDefaultTarget(GameEntity& attacker, const Indicator& row) {
    return SelectedOrNearest(attacker, row, false);
}

GameEntity* FightUtil::GetAutoSearchTarget(GameEntity& attacker, const Indicator& row,
                                           const SkillCVO& skill) {
    // A catching skill gets no target here, because the search below would apply the skill rules
    // and not those of IsPetOf.
    return skill.SkillType == SkillType::Catch_Pets ? nullptr : SelectedOrNearest(attacker, row, true);
}

Vector3 FightUtil::GetIndicatorDefaultDirection(GameEntity& attacker, const Indicator& row) {
    const float range = AttackRange(attacker, row);
    const Facing* facing = Facing::Of(attacker.Get<DisplayComponent>()->GetFacingDir());
    // Normalizing after OnGround makes the vector as long as the attack range. Without a facing it
    // stays zero.
    const Vector3 ahead = facing ? OnGround(facing->direction).Normalized() * range : Vector3();
    // The ground's z moves into the second component: facing along z with range 5 gives (0, 5, 0).
    return {ahead.x, ahead.z, 0};
}

// ---- Catching pets ----

bool FightUtil::IsTargetCanCapture(GameEntity* entity) {
    // The order matters: null is refused first, and the lock is looked up only for a catchable
    // monster.
    return entity && AsMonster(*entity) && IsCatchable(*entity) && !IsPetCapturedByOthers(*entity);
}

bool FightUtil::IsPetCapturedByOthers(GameEntity& monster) {
    const BuffComponent* buffs = monster.Get<BuffComponent>();
    const auto isLock = [](const BuffEntity& buff) {
        return buff.GetElementType() == SkillElementType::CapturePetLock;
    };
    const BuffEntity* lock = buffs ? buffs->FindBuff(isLock) : nullptr;
    // A lock whose source is the own player does not count, so he can go on with a catch he has
    // begun. No lock or no buffs means that nobody else holds it.
    return lock && !Entities().IsMaster(lock->GetBuffSourceId());
}

GameEntity* FightUtil::GetNearestPetTarget(GameEntity& attacker, const Indicator& row) {
    return Search(attacker, AttackRange(attacker, row), IsPetOf, row, kAnybody,
                  [](GameEntity&, float squaredDistance) {
                      // The same priority for all leaves the distance alone to decide.
                      return Rank{0, squaredDistance};
                  });
}

GameEntity* FightUtil::getNearestPetTargetAtPosition(GameEntity& attacker, Vector3 targetPos,
                                                     const Indicator& row) {
    return SearchAt(attacker, targetPos, IsPetOf, row);
}

GameEntity* FightUtil::ShowPetTarget(Vector3 relativePosition, const Indicator& row) {
    return MarkAt(relativePosition, IsPetOf, row);
}

GameEntity* FightUtil::GetDefaultPetTarget(GameEntity& attacker, const Indicator& row) {
    GameEntity* selected = GetSelected();
    // A selected pet is taken without a look at its distance. Only the fallback is bound to the
    // attack range.
    return selected && IsPetOf(*selected, row) ? selected : GetNearestPetTarget(attacker, row);
}

// ---- For scripts ----

GameEntity* FightUtil::getNearestMonster() {
    const GameEntity* player = Entities().GetMaster();
    if (!player) return nullptr;
    GameEntity* nearest = nullptr;
    // Starts at infinity, so the first monster met is taken. With equal distances the earlier one
    // stays.
    float least = kAnybody.squaredDistance;
    Entities().GetGridContainer()->LookAtAll([&](GameEntity& entity) {
        const float distance = SquaredDistance(player->GetDisplayPosition(), entity.GetDisplayPosition());
        // Any monster will do, friend or enemy, dead or alive.
        if (entity.IsRelease() || !AsMonster(entity) || distance >= least) return;
        least = distance;
        nearest = &entity;
    });
    return nearest;
}

void FightUtil::GetNearestMonsterList(float maxRange, ItemList& groupIds) {
    ListEnemies(maxRange, groupIds, [](MonsterEntity& monster) { return Value(monster.GetGroupId()); });
}

void FightUtil::GetNearestMonsterEntityList(float maxRange, ItemList& monsters) {
    ListEnemies(maxRange, monsters, [](MonsterEntity& monster) { return Value(&monster); });
}

HALCYON_DESCRIBE(FightUtil) {
    using Self = FightUtil;
    // Takes an owning vector and hands it on as a span, which stays valid because the vector
    // outlives the call.
    type.Method("IsSkillTargetType",
                [](GameEntity* entity, const std::vector<int>& targetTypes, int surviveType) {
                    return IsSkillTargetType(entity, targetTypes, surviveType);
                });
    type.Method("CheckSkillTargetConditionList",
                [](GameEntity& entity, const std::optional<std::vector<Value>>& conditions) {
                    // The rules of the typed list, applied to loose values: a missing list or an
                    // empty entry passes, and each remaining entry is converted before it is
                    // tested.
                    return !conditions || std::ranges::all_of(*conditions, [&](const Value& condition) {
                        return !condition || CheckSkillTargetCondition(entity, FromValue<IdCount>(condition));
                    });
                });
    type.Constructor<>()
        .Method("CheckSkillTargetCondition", &Self::CheckSkillTargetCondition)
        .Method("IsFriendlyForces", &Self::IsFriendlyForces)
        .Method("IsEnemy", &Self::IsEnemy)
        .Method("IsForceRelation", &Self::IsForceRelation)
        .Method("GetTargetPriority", &Self::GetTargetPriority)
        .Method("TargetCompare", &Self::TargetCompare)
        .Method("IsInAttackRange", &Self::IsInAttackRange)
        .Method("IsPosInSkillRange", &Self::IsPosInSkillRange)
        .Method("GetJobAttackRange", &Self::GetJobAttackRange)
        .Method("GetNearestTargetInIndicator", &Self::GetNearestTargetInIndicator)
        .Method("getNearestTargetAtPosition", &Self::getNearestTargetAtPosition)
        .Method("ShowIndicatorTarget", &Self::ShowIndicatorTarget)
        .Method("CancelIndicatorTarget", &Self::CancelIndicatorTarget)
        .Method("IsSelectedTargetCanCast", &Self::IsSelectedTargetCanCast)
        .Method("GetIndicatorDefaultTarget", &Self::GetIndicatorDefaultTarget)
        .Method("GetAutoSearchTarget", &Self::GetAutoSearchTarget)
        .Method("GetIndicatorDefaultDirection", &Self::GetIndicatorDefaultDirection)
        .Method("IsTargetCanCapture", &Self::IsTargetCanCapture)
        .Method("IsPetCapturedByOthers", &Self::IsPetCapturedByOthers)
        .Method("GetNearestPetTarget", &Self::GetNearestPetTarget)
        .Method("getNearestPetTargetAtPosition", &Self::getNearestPetTargetAtPosition)
        .Method("ShowPetTarget", &Self::ShowPetTarget)
        .Method("GetDefaultPetTarget", &Self::GetDefaultPetTarget)
        .Method("getNearestMonster", &Self::getNearestMonster)
        .Method("GetNearestMonsterList", &Self::GetNearestMonsterList)
        .Method("GetNearestMonsterEntityList", &Self::GetNearestMonsterEntityList);
}

}  // namespace halcyon
