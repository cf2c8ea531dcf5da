/*
 * Makes entities from the server's summaries and brings known ones up to date. A table holds one
 * row for each kind of summary, with the functions that make, initialise and update the entity;
 * the own player has a separate row. Create picks a row, makes and fills the entity, registers it,
 * and only then applies a role's doings and the buffs. Update finds the row in the same way, but
 * first checks that the entity is of the row's type. The small functions above the table are the
 * steps from which the rows are put together.
 */
#include "game/play/world/Summaries.h"

#include <algorithm>
#include <utility>

#include "api/client/scene_aoi.pb.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/SceneTables.h"
#include "framework/modules/ModuleManager.h"
#include "game/play/battle/BuffModule.h"
#include "game/play/kinds/FightPetEntity.h"
#include "game/play/kinds/MakeEntity.h"
#include "game/play/kinds/MercenaryEntity.h"
#include "game/play/kinds/MonsterEntity.h"
#include "game/play/kinds/PlayerRoleEntity.h"
#include "game/play/kinds/ServerObjects.h"
#include "game/play/kinds/SkillObjects.h"
#include "game/play/parts/ActorInteractableComponent.h"
#include "game/play/parts/CollectionComponent.h"
#include "game/play/parts/HPComponent.h"
#include "game/play/parts/InteractiveData.h"
#include "game/play/parts/MountComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/parts/RideComponent.h"
#include "game/play/presentation/ActorDisplayComponent.h"
#include "game/play/presentation/TrapDisplayComponent.h"
#include "game/play/presentation/headup/TitleComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/InteractiveModule.h"

namespace halcyon {
namespace {

using Detail = api::scene::AOICreatureDetail;

// ---- What all kinds have ----------------------------------------------------------------------------------

const api::scene::AOIMoveNotify& MoveOf(const Detail& detail) {
    return detail.summary().aoimovenotify();
}

// Create calls this before the kind's own init, which can therefore rely on both fields.
void SetStanding(GameEntity& entity, const Detail& detail) {
    entity.forceId = detail.force_id();
    entity.IsBorn = detail.summary().is_new();
}

void SetPoints(GameEntity& entity, const Detail& detail) {
    const api::scene::AOICreatureSummary& summary = detail.summary();
    HPComponent& points = *entity.Get<HPComponent>();
    if (summary.max_hp() > 0) points.SetHp(summary.hp(), summary.max_hp());  // else it is a thing
    points.SetSp(summary.sp(), summary.max_sp());
}

// For the first summary; SyncData is its counterpart for later ones, where the movement is
// synchronised and not set up afresh.
void InitData(GameEntity& entity, const Detail& detail) {
    entity.Get<MoveComponent>()->InitMoveData(MoveOf(detail));
    SetPoints(entity, detail);
}

void SyncData(GameEntity& entity, const Detail& detail) {
    // This has to be compared before SetStanding overwrites the old side.
    const bool changesSides = entity.forceId != detail.force_id();
    // The new side must be in place before the displays are refreshed below. All in the area are
    // asked, not just this entity, because a change of side can alter how each of them is seen.
    SetStanding(entity, detail);
    if (changesSides)  // friends see each other's stealth
        Entities().ForEachInAOI([](GameEntity* other) {
            if (auto* display = other->Get<DisplayComponent>()) display->UpdateVisible();
        });
    entity.Get<MoveComponent>()->SyncMoveData(MoveOf(detail));
    SetPoints(entity, detail);
}

/// For the kinds that need no more than their own summary and the common data.
template <class Kind, auto init, auto summary>
void Init(Kind& entity, const Detail& detail) {
    (entity.*init)((detail.*summary)());
    // The kind's own data comes first, then movement and points. Both template arguments are
    // member pointers: one picks the part of the detail, the other takes it in.
    InitData(entity, detail);
}

// ---- Players and mercenaries ------------------------------------------------------------------------------

void SetMount(GameEntity& entity, int mountId) {
    // Not every entity can ride a mount, hence the test. The id is passed on as it comes, also
    // when it is 0.
    if (auto* mount = entity.Get<MountComponent>()) mount->UpdateMount(mountId);
}

void SetInteraction(RoleEntity& role, const api::scene::AOIRoleSummary& summary) {
    auto& actor = *role.Get<ActorInteractableComponent>();
    // An unset id reads as 0, so a summary without an interaction ends the one under way.
    if (summary.interactid() < 1) return actor.StopInteract();
    constexpr int kOpenEnd = 0;  // it lasts until a summary comes without it
    const auto target = EntityId(summary.interacttargetid());
    // The own player's interaction is started through the module, which knows that player by
    // itself. For others the same data is packed up and given straight to their component.
    if (Entities().IsMaster(role))
        return NeedModule<InteractiveModule>().StartInteract(summary.interactid(), target,
                                                             summary.interactbegintime(), kOpenEnd);
    const Ptr<InteractiveData> data = Make<InteractiveData>();
    data->interactId = summary.interactid();
    data->targetId = target;
    data->startTime = summary.interactbegintime();
    data->endTime = kOpenEnd;
    data->interactEntityId = role.GetId();
    actor.StartInteract(*data);
}

// Shared by Create and UpdateRole. The flag isFirst matters to the ride alone, which can so tell a
// state found on arrival from a change.
void SetDoings(RoleEntity& role, const api::scene::AOIRoleSummary& summary, bool isFirst) {
    role.Get<RideComponent>()->UpdateState(summary.immobilevehicleid(), summary.immobilevehicleposition(),
                                           isFirst);
    SetMount(role, summary.mountid());
    SetInteraction(role, summary);
}

// Ride, mount and interaction are left out here on purpose of order: Create sets them through
// SetDoings once the role is registered.
void InitRole(RoleEntity& role, const Detail& detail) {
    role.initRoleSummary(detail.role_summary());
    InitData(role, detail);
}

void UpdateRole(RoleEntity& role, const Detail& detail) {
    const api::scene::AOIRoleSummary& summary = detail.role_summary();
    role.teamId = summary.teamid();
    // The exchange stores the new job and returns the old one, so both are compared in one step.
    // From job 3 to job 5 it yields false, and from 5 to 5 true; the display is told which.
    const bool isSameJob = std::exchange(role.jobId, summary.jobid()) == summary.jobid();
    // Team and job are already the new ones here, so the displays that SyncData may refresh don't
    // see a mix of old and new.
    SyncData(role, detail);
    role.Get<ActorDisplayComponent>()->setPlayerModel(summary.replacementid(), summary.playermodel(),
                                                      summary.gender(), isSameJob);
    role.Get<TitleComponent>()->UpdateInfo();
    SetDoings(role, summary, false);
    role.UpdateBaseLevel(summary.level());
}

// A later summary changes the mount only; movement and points are not read from it.
void UpdateMercenary(MercenaryEntity& mercenary, const Detail& detail) {
    SetMount(mercenary, detail.mercenary_summary().mount_id());
}

void InitMercenary(MercenaryEntity& mercenary, const Detail& detail) {
    mercenary.initWithSummary(detail.mercenary_summary());
    UpdateMercenary(mercenary, detail);
    InitData(mercenary, detail);
}

// ---- The others -------------------------------------------------------------------------------------------

void UpdatePet(FightPetEntity& pet, const Detail& detail) {
    SyncData(pet, detail);
    pet.updateWithSummary(detail.pet_summary());
}

// InitData is not used, because a plant gets a place but no points.
void InitPlant(CollectionEntity& plant, const Detail& detail) {
    plant.initWithSummary(detail.wild_dig_summary());
    plant.Get<MoveComponent>()->InitMoveData(MoveOf(detail));
}

// The place is not read again; only the data of the plant itself is renewed.
void UpdatePlant(CollectionEntity& plant, const Detail& detail) {
    plant.Get<CollectionComponent>()->SetData(detail.wild_dig_summary());
}

void InitTrap(TrapGameEntity& trap, const Detail& detail) {
    // The trap's display has its data before the movement is set up.
    trap.Get<TrapDisplayComponent>()->setTrapData(detail.trap_summary());
    InitData(trap, detail);
}

// Only the hit points follow later summaries; the place stays that of the first one.
void UpdateBuilding(BuildingNpcEntity& building, const Detail& detail) {
    building.Get<HPComponent>()->SetHp(detail.summary().hp(), detail.summary().max_hp());
}

void UpdateRailway(RailwayNpcEntity& railway, const Detail& detail) {
    railway.updateWithSummary(detail.railway_summary());
}

void UpdateCommonState(CommonStateNPCEntity& object, const Detail& detail) {
    object.updateWithSummary(detail.common_state_summary());
}

// ---- The table --------------------------------------------------------------------------------------------

struct KindOfSummary {
    // The key of the row; FindKind takes the first row that matches, so each case should stand in
    // the table once.
    Detail::SummaryOneOfCase summary;
    // Update compares the entity's type with this before it calls update.
    const Type& (*type)();
    Ptr<GameEntity> (*make)(EntityId id);
    // Runs once, from Create, before the entity is registered.
    void (*init)(GameEntity& entity, const Detail& detail);
    // Runs from Update for each later summary of an entity that is already here.
    void (*update)(GameEntity& entity, const Detail& detail);
};

// Stands in for kinds that have no update: a repeated summary leaves them as they are, movement
// and points included.
template <class Kind>
void Unchanged(Kind&, const Detail&) {}

// Wraps functions for one kind into the common signatures of the table. The casts are not checked,
// so init may only get what make of the same row returned, and update only what has passed the
// type check in Update.
template <class Kind, auto init, auto update = Unchanged<Kind>>
constexpr KindOfSummary Row(Detail::SummaryOneOfCase summary) {
    return {summary, &Kind::StaticType, [](EntityId id) -> Ptr<GameEntity> { return MakeEntity<Kind>(id); },
            [](GameEntity& entity, const Detail& detail) { init(static_cast<Kind&>(entity), detail); },
            [](GameEntity& entity, const Detail& detail) { update(static_cast<Kind&>(entity), detail); }};
}

// Shortens the rows of kinds that start from their own summary through initWithSummary and then
// take the common data.
template <class Kind, auto summary, auto update = Unchanged<Kind>, auto init = &Kind::initWithSummary>
constexpr KindOfSummary PlainRow(Detail::SummaryOneOfCase which) {
    return Row<Kind, Init<Kind, init, summary>, update>(which);
}

// clang-format off
constexpr KindOfSummary kKinds[] = {
    Row<RoleEntity, InitRole, UpdateRole>(Detail::kRoleSummary),
    Row<MercenaryEntity, InitMercenary, UpdateMercenary>(Detail::kMercenarySummary),
    Row<MonsterEntity, Init<MonsterEntity, &MonsterEntity::initMonsterSummary, &Detail::npc_summary>>(Detail::kNpcSummary),
    PlainRow<FightPetEntity, &Detail::pet_summary, UpdatePet>(Detail::kPetSummary),
    Row<CollectionEntity, InitPlant, UpdatePlant>(Detail::kWildDigSummary),
    Row<TrapGameEntity, InitTrap>(Detail::kTrapSummary),
    Row<TriggerGameEntity, Init<TriggerGameEntity, &TriggerGameEntity::initTriggerSummary, &Detail::trigger_summary>>(Detail::kTriggerSummary),
    PlainRow<ObstacleWallEntity, &Detail::circle_wall_summary>(Detail::kCircleWallSummary),
    PlainRow<BuildingNpcEntity, &Detail::protected_building_summary, UpdateBuilding>(Detail::kProtectedBuildingSummary),
    PlainRow<RailwayNpcEntity, &Detail::railway_summary, UpdateRailway>(Detail::kRailwaySummary),
    PlainRow<CommonStateNPCEntity, &Detail::common_state_summary, UpdateCommonState>(Detail::kCommonStateSummary),
    PlainRow<BulletGameEntity, &Detail::bullet_summary>(Detail::kBulletSummary),
};
// clang-format on
constexpr KindOfSummary kOwnPlayer = Row<PlayerRoleEntity, InitRole>(Detail::kRoleSummary);

const KindOfSummary* FindKind(const Detail& detail) {
    // The tables place all NPCs but monsters.
    if (detail.has_npc_summary() && !detail.npc_summary().is_monster()) return nullptr;
    // A detail with no summary set matches no row and gives null. The own player is found here as
    // a plain role, since kOwnPlayer is not in the table.
    const auto found = std::ranges::find(kKinds, detail.summary_one_of_case(), &KindOfSummary::summary);
    return found == std::end(kKinds) ? nullptr : found;
}

bool IsUnknownPlant(const Detail& detail) {
    // Reading the key before the test does no harm, as protobuf gives an empty message for a
    // summary that is not set.
    const int key = detail.wild_dig_summary().dynamic_object_id();
    if (!detail.has_wild_dig_summary() || GetTable<SceneDynamicObjectCTable>().getByID(key)) return false;
    XLogger::LogError("can't find dynamicObjectId by wildDigSummary " + std::to_string(key));
    return true;
}

}  // namespace

Ptr<GameEntity> Summaries::Create(const Detail& detail) {
    const EntityId id = MoveOf(detail).id();
    const bool isOwn = Entities().IsMaster(id);
    // This is thrown outside the guards, so it reaches the caller and nothing is registered.
    if (isOwn && !detail.has_role_summary()) throw Error("Something that is no role has the own player's id");
    const KindOfSummary* kind = isOwn ? &kOwnPlayer : FindKind(detail);
    // The kind is tested first, so an error about an unknown plant is logged only for something
    // that would otherwise be made.
    if (!kind || IsUnknownPlant(detail)) return nullptr;

    Ptr<GameEntity> entity;
    // If make fails, the entity stays null and Create ends below. If only a later step fails, the
    // entity exists already and is registered as far as it has got.
    XLogger::Guard([&] {
        entity = kind->make(id);
        SetStanding(*entity, detail);
        kind->init(*entity, detail);
    });
    if (!entity) return nullptr;
    // Registered even if init was cut short, so that later messages for this id find it and don't
    // make a second one.
    Entities().AddEntity(*entity);
    // Only now: the own player's interaction is that of the registered player.
    if (auto* role = entity->As<RoleEntity>())
        XLogger::Guard([&] { SetDoings(*role, detail.role_summary(), true); });
    // One guard for each buff, so a bad one costs neither the others nor the entity.
    for (const api::scene::SkillElement& element : detail.buff())
        XLogger::Guard([&] { NeedModule<BuffModule>().addBuff(*entity, element); });
    return entity;
}

void Summaries::Update(GameEntity& entity, const Detail& detail) {
    const KindOfSummary* kind = FindKind(detail);
    if (!kind) return;
    // The casts in the row rely on this check. The own player passes it against the row for roles,
    // because PlayerRoleEntity is a RoleEntity, and is then updated by UpdateRole. On a mismatch
    // the entity is left unchanged.
    if (!entity.GetType().IsA(kind->type()))
        return XLogger::LogError("Entity " + std::to_string(entity.GetId()) + " is a " +
                                 entity.GetType().GetName() + ", but its summary is that of a " +
                                 kind->type().GetName());
    kind->update(entity, detail);
}

}  // namespace halcyon
