/*
 * A static front that finds an entity and hands the work to its components. Lookups come in two
 * kinds: FindMaster and GetMaster give null, on which the caller does nothing, while NeedMaster
 * and NeedEntity throw an Error with the operation's name. Starting a move by direction passes
 * through CanMove, where the move component, the buffs and the actor state can each refuse.
 * Steering the own player also has to end a running auto path, which may refuse during a protected
 * lock.
 */
#include "game/play/entity/EntityAPI.h"

#include "engine/object/ClassBuilder.h"
#include "framework/modules/ModuleManager.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/entity/ActorStateComponent.h"
#include "game/play/entity/EntityModule.h"
#include "game/play/entity/MasterMoveComponent.h"
#include "game/play/entity/MoveComponent.h"
#include "game/play/kinds/PlayerRoleEntity.h"
#include "game/play/world/GameInputManager.h"
#include "game/play/world/WorldManager.h"
#include "game/stage/settings/SettingFacade.h"

namespace halcyon {

namespace {

// A master of another type than PlayerRoleEntity counts as missing here, though GetMaster still
// returns it.
PlayerRoleEntity* FindMaster() {
    GameEntity* master = EntityAPI::GetMaster();
    return master ? master->As<PlayerRoleEntity>() : nullptr;
}

// For "StartMove" the message reads "EntityAPI.StartMove needs an entity".
GameEntity& NeedEntity(GameEntity* entity, const char* operation) {
    if (!entity) throw Error(std::string("EntityAPI.") + operation + " needs an entity");
    return *entity;
}

}  // namespace

// ---- Who is who -------------------------------------------------------------------------------------------

GameEntity* EntityAPI::GetMaster() {
    return Entities().GetMaster();
}

PlayerRoleEntity& EntityAPI::NeedMaster(const char* operation) {
    PlayerRoleEntity* master = FindMaster();
    if (!master) throw Error(std::string("EntityAPI.") + operation + " needs the own player");
    return *master;
}

GameEntity* EntityAPI::GetEntity(EntityId id) {
    return Entities().GetEntity(id);
}

// The same number is tried as an entity id first, so a registered entity wins over a dynamic NPC
// of that number.
GameEntity* EntityAPI::GetNpcByStaticId(int id) {
    GameEntity* entity = GetEntity(EntityId(id));
    return entity ? entity : Entities().GetDynamicNpc(id);
}

bool EntityAPI::IsMaster(GameEntity* entity) {
    return entity && IsMaster(entity->GetId());
}
bool EntityAPI::IsMaster(EntityId id) {
    return Entities().IsMaster(id);
}

// Owners that are no RoleEntity, and the own player, skip the setting. A null owner fails the
// first test and is left to it.
bool EntityAPI::IsShowEffectBySetting(GameEntity* owner) {
    if (owner && (!owner->As<RoleEntity>() || IsMaster(owner))) return true;
    return SettingFacade::GetOtherPlayerEffectShowState();
}

bool EntityAPI::IsInteractState() {
    return NeedMaster("IsInteractState").GetStateComponent()->IsInteractState();
}

// ---- The own player's movement ----------------------------------------------------------------------------

void EntityAPI::MasterStartMove(Vector3 moveDirection, bool isJoyStickControl) {
    // Called for its Error alone: without it, a missing player would be reported under the name of
    // StopAutoPath or MasterMove.
    NeedMaster("MasterStartMove");
    if (isJoyStickControl) {
        // AWAIT(travel): if (const auto paths = Module<AutoPathModule>()) paths->StopFollow();
        StopAutoPath(true);
    }
    // If the path refused to stop above, it is still running, and MasterMove returns false without
    // moving.
    MasterMove(moveDirection, isJoyStickControl);
}

bool EntityAPI::MasterMove(Vector3 moveDirection, bool isJoyStickControl) {
    PlayerRoleEntity& master = NeedMaster("MasterMove");
    if (!CanMove(&master)) {
        // AWAIT(display): if (master.GetBuffComponent()->isForbidMove())
        // master.GetDisplayComponent()->TryChangeFaceTo(moveDirection);
        if (master.GetMoveComponent()->IsMoving()) master.GetMasterMoveComponent()->StopMove(false);
        return false;
    }
    // While the path refuses interruption, the input is dropped and the walk goes on. Otherwise
    // the walk ends first, since its next point would compete with the given direction.
    if (const AutoPathComponent& path = *master.GetAutoPathComponent(); path.IsAutoPath()) {
        if (!path.CanInterrupt()) return false;
        StopAutoPath(true);
    }
    master.GetMasterMoveComponent()->MoveRelative(moveDirection, isJoyStickControl);
    return true;
}

// Does nothing without an own player, unlike MasterMove, which throws.
void EntityAPI::MasterStopMove(bool isJoyStickControl) {
    if (PlayerRoleEntity* master = FindMaster())
        master->GetMasterMoveComponent()->StopMove(isJoyStickControl);
}

void EntityAPI::MasterForbidMove() {
    MasterStopMove(false);
    if (GameEntity* master = GetMaster()) master->GetMoveComponent()->ForbidMove();
}

void EntityAPI::MasterResumeMove() {
    if (GameEntity* master = GetMaster()) master->GetMoveComponent()->ResumeMove();
}

// The input flag is set even when there is no own player; the movement half then has no effect.
void EntityAPI::ForbidOperation(bool value) {
    GameInputManager::GetInstance()->ForbidOperation = value;
    value ? MasterForbidMove() : MasterResumeMove();
}

bool EntityAPI::IsJoyStickControl() {
    return NeedMaster("IsJoyStickControl").GetMoveComponent()->IsJoyStickControl();
}
void EntityAPI::SetJoyStickControlAllowed(bool allowed) {
    NeedMaster("SetJoyStickControlAllowed").GetMasterMoveComponent()->SetJoyStickControlAllowed(allowed);
}
bool EntityAPI::GetJoyStickControlAllowed() {
    return NeedMaster("GetJoyStickControlAllowed").GetMasterMoveComponent()->IsJoyStickControlAllowed();
}

// ---- Anybody's movement -----------------------------------------------------------------------------------

bool EntityAPI::CanMove(GameEntity* entity) {
    // NeedEntity throws on null, which is why the lines below use the pointer without a check.
    if (!NeedEntity(entity, "CanMove").GetMoveComponent()->CanMove()) return false;
    // AWAIT(objects): if (auto* ride = entity->GetComponent<RideComponent>(ComponentDefine::RideComponent);
    // ride && ride->IsRide()) return false;
    const BuffComponent* buffs = entity->GetBuffComponent();
    // An entity without a buff component has nothing here that could hold it back; one forbidding
    // or freezing buff is enough to refuse.
    if (buffs && (buffs->isForbidMove() || buffs->isFreeze())) return false;
    const ActorStateComponent* states = entity->GetStateComponent();
    // Likewise, a missing state component counts as consent.
    return !states || states->IsStateCanMove();
}

bool EntityAPI::StartMove(GameEntity* entity, Vector3 moveDirection) {
    // The check comes before CanMove so that the Error names StartMove.
    if (!CanMove(&NeedEntity(entity, "StartMove"))) return false;
    entity->GetMoveComponent()->MoveRelative(moveDirection);
    return true;
}

void EntityAPI::StopMove(GameEntity* entity) {
    NeedEntity(entity, "StopMove").GetMoveComponent()->StopMove();
}

void EntityAPI::MoveToPosition(EntityId id, Vector3 target) {
    // An id that is not registered gives null and ends in the Error. CanMove is not asked here.
    NeedEntity(GetEntity(id), "MoveToPosition").GetMoveComponent()->MoveToTargetPosition(target);
}

// ---- Paths ------------------------------------------------------------------------------------------------

void EntityAPI::AutoPathToTarget(GameEntity* entity, Vector3 target, AutoPathCallback callback,
                                 bool callInterrupt) {
    // The -1 is below 1, so AutoPath uses the tags that the map allows. Without an entity or a
    // path component the callback is dropped and hears nothing.
    if (AutoPathComponent* path = entity ? entity->GetAutoPathComponent() : nullptr)
        path->AutoPath(target, -1, std::move(callback), callInterrupt);
}

void EntityAPI::MasterAutoPathToTarget(Vector3 target, AutoPathCallback callback, bool callInterrupt) {
    AutoPathToTarget(GetMaster(), target, std::move(callback), callInterrupt);
}

// Does not ask CanInterrupt, so it ends a walk that StopAutoPath below would leave running.
void EntityAPI::StopAutoMove(GameEntity* entity, bool callInterrupt) {
    if (AutoPathComponent* path = entity ? entity->GetAutoPathComponent() : nullptr)
        path->StopAutoPath(callInterrupt);
}

void EntityAPI::StopAutoPath(bool callInterrupt) {
    AutoPathComponent& path = *NeedMaster("StopAutoPath").GetAutoPathComponent();
    // Returns without a report, so a caller that must know whether the walk has ended has to ask
    // IsAutoPath afterwards.
    if (path.IsAutoPath() && !path.CanInterrupt()) return;
    path.StopAutoPath(callInterrupt);
    // AWAIT(travel): if (const auto paths = Module<AutoPathModule>()) paths->StopSearchPath(callInterrupt);
}

// ---- The world --------------------------------------------------------------------------------------------

bool EntityAPI::ShowDeathIconUI() {
    using enum WorldSceneType;
    const Ref<WorldManager> world = WorldManager::GetInstance();
    return !world->IsInTypeScene(EndlessTower) && !world->IsInTypeScene(Dungeon) &&
           !world->IsInTypeScene(DungeonBoss);
}

// The flag lives in the WorldManager, so all callers share one state.
void EntityAPI::SetCapturePetState(bool enable) {
    WorldManager::GetInstance()->IsCapturePetState = enable;
}

bool EntityAPI::IsCapturePetState() {
    return WorldManager::GetInstance()->IsCapturePetState;
}

HALCYON_DESCRIBE(EntityAPI) {
    using Self = EntityAPI;
    // Both forms of IsMaster share one script name. Overload picks each by its parameter type, as
    // the bare address would be ambiguous.
    type.Constructor<>()
        .Method("IsMaster", Overload<GameEntity*>(&Self::IsMaster))
        .Method("IsMaster", Overload<EntityId>(&Self::IsMaster))
        .Method("GetMaster", &Self::GetMaster)
        .Method("GetEntity", &Self::GetEntity)
        .Method("GetNpcByStaticId", &Self::GetNpcByStaticId)
        .Method("IsShowEffectBySetting", &Self::IsShowEffectBySetting)
        .Method("IsInteractState", &Self::IsInteractState)
        .Method("ShowDeathIconUI", &Self::ShowDeathIconUI)
        .Method("SetCapturePetState", &Self::SetCapturePetState)
        .Method("IsCapturePetState", &Self::IsCapturePetState)
        .Method("MasterStartMove", &Self::MasterStartMove)
        .Method("MasterMove", &Self::MasterMove)
        .Method("MasterStopMove", &Self::MasterStopMove)
        .Method("MasterForbidMove", &Self::MasterForbidMove)
        .Method("MasterResumeMove", &Self::MasterResumeMove)
        .Method("ForbidOperation", &Self::ForbidOperation)
        .Method("IsJoyStickControl", &Self::IsJoyStickControl)
        .Method("SetJoyStickControlAllowed", &Self::SetJoyStickControlAllowed)
        .Method("GetJoyStickControlAllowed", &Self::GetJoyStickControlAllowed)
        .Method("CanMove", &Self::CanMove)
        .Method("StartMove", &Self::StartMove)
        .Method("StopMove", &Self::StopMove)
        .Method("MoveToPosition", &Self::MoveToPosition)
        .Method("AutoPathToTarget", &Self::AutoPathToTarget)
        .Method("MasterAutoPathToTarget", &Self::MasterAutoPathToTarget)
        .Method("StopAutoMove", &Self::StopAutoMove)
        .Method("StopAutoPath", &Self::StopAutoPath);
}

}  // namespace halcyon
