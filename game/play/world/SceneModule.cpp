/*
 * Carries the server's messages about the scene to the entities, the current scene and the walls.
 * OnInit binds every message id to its handler. The handlers look somebody up by id and pass the
 * data to that entity's components, to Summaries or to WorldManager, and events on the global bus
 * or on the module's own tell others of it. Air walls follow the flags of the map filter, which
 * are stored in PathFindingManager and read back from there, while obstacle walls are only asked
 * whether a path may pass. Both lists hold Refs that may have become empty, so a wall is tested
 * before it is used.
 */
#include "game/play/world/SceneModule.h"

#include "api/client/message_id.pb.h"
#include "api/client/scene.pb.h"
#include "api/client/scene_aoi.pb.h"
#include "api/client/scene_battle.pb.h"
#include "api/client/table.pb.h"
#include "config/dynamic/FacadeDTable.h"
#include "config/dynamic/NpcFavourDTable.h"
#include "engine/object/ClassBuilder.h"
#include "framework/events/GlobalEventListener.h"
#include "game/play/battle/ActorSkillComponent.h"
#include "game/play/battle/BattleModule.h"
#include "game/play/battle/CapturePetComponent.h"
#include "game/play/entity/Ground.h"
#include "game/play/kinds/MonsterEntity.h"
#include "game/play/kinds/ServerObjects.h"
#include "game/play/parts/AirwWallComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/parts/ObstacleWallComponent.h"
#include "game/play/presentation/MonsterDisplayComponent.h"
#include "game/play/presentation/headup/TitleComponent.h"
#include "game/play/world/EffectDetails.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/NormalScene.h"
#include "game/play/world/Summaries.h"
#include "game/play/world/WorldManager.h"
#include "game/stage/avatar/MotionAnim.h"
#include "game/stage/navigation/PathFindingManager.h"
#include "game/stage/settings/SettingFacade.h"
#include "online/NetworkManager.h"

namespace halcyon {
namespace {

using namespace api::scene;

// The numbers are those of the message's state field. OnMonsterAiStateNotify uses kIdle and kAlert
// as the bounds of what it accepts and the distance from kIdle as an index, so a new state needs a
// place in its list of animations too.
enum MonsterAiState { kIdle = 1, kShowing = 2, kAlert = 3 };

// Callers must test the result, as there may be no current scene.
Ptr<NormalScene> FindScene() {
    return Ptr(WorldManager::GetInstance()->GetCurrentScene());
}

}  // namespace

void SceneModule::OnInit() {
    using namespace api::client;
    RegistMessage(TO_CLIENT_AOI_MOVE_NOTIFY, &SceneModule::OnAoiMoveNotify);
    RegistMessage(TO_CLIENT_AOI_ENTER_NOTIFY, &SceneModule::OnAoiEnterNotify);
    RegistMessage(TO_CLIENT_AOI_LEAVE_NOTIFY, &SceneModule::OnAoiLeaveNotify);
    RegistMessage(TO_CLIENT_SCENE_PREPARE_RESPONSE, &SceneModule::OnScenePrepareResponse);
    RegistMessage(TO_CLIENT_EMPTY_EFFECT_NOTIFY, &SceneModule::OnEmptyEffectNotify);
    RegistMessage(TO_CLIENT_MONSTER_AI_STATE_NOTIFY, &SceneModule::OnMonsterAiStateNotify);
    RegistMessage(TO_CLIENT_MAP_FILTER_FLAGS_NOTIFY, &SceneModule::OnMapFilterFlagsNotify);
    RegistMessage(TO_CLIENT_TELEPORTED_NOTIFY, &SceneModule::OnTeleportedNotify);
    RegistMessage(TO_CLIENT_CHANGE_SCENE_NOTIFY, &SceneModule::OnChangeSceneNotify);
    RegistMessage(SHOW_DYNAMIC_OBJECT_NOTIFY, &SceneModule::OnShowDynamicObject);
    RegistMessage(PET_CATCH_NOTIFY, &SceneModule::OnPetCatchNotify);
    // Only the arrival of this message counts; its content is ignored.
    RegistMessage(TO_CLIENT_ROLE_INIT_DATA_DONE,
                  {this, [](const Value&) { WorldManager::GetInstance()->OnRoleLoggedIn(); }});

    // A server that sends the player on takes the arrival that was under way for the next one. What it says
    // of a scene may then come while the level still loads.
    FacadeNet::GetManager()->HoldBack(TO_CLIENT_SCENE_PREPARE_RESPONSE, [] {
        // With no scene at all the answer is false, so a response is kept waiting only by a scene
        // that exists and is still loading.
        const Ptr<NormalScene> scene = FindScene();
        return scene && scene->IsLoading();
    });

    GlobalEventListener::AddListener(GlobalEventDefine::OnMasterMoving, {this, &SceneModule::OnMasterMove});
    // The new value of the setting is dropped, as the titles are merely told that it has changed.
    SettingFacade::Watch<&SettingModule::LanguageType>({this, [this](int) { OnLanguageChange(); }});
}

// ---- The scene --------------------------------------------------------------------------------------------

void SceneModule::OnChangeSceneNotify(const ChangeSceneNotify& notify) {
    WorldManager::GetInstance()->EnterScene(notify.scenegroupid());
}

void SceneModule::OnScenePrepareResponse(const ScenePrepareResponse& response) {
    // The skill state is handed over first, so that the battle module already has it when
    // OnScenePrepared runs.
    NeedModule<BattleModule>().TakeSkillState(response);
    WorldManager::GetInstance()->OnScenePrepared(response);
}

void SceneModule::OnMasterMove(const Value& master) {
    // Areas are kept by scene id, so one that was set for another scene has no effect here.
    const auto found = m_Areas.find(WorldManager::GetInstance()->GetSceneId());
    const GameEntity* player = master.As<GameEntity>();
    if (found == m_Areas.end() || !player) return;
    const Vector3 area = found->second;
    // Squares are compared, which saves the root, and the edge counts as inside. With the area
    // (10, 20, 5) the middle is x 10, z 20; a player at (13, 0, 24) on the ground gives 9 + 16 =
    // 25, which is not more than 5 * 5, so the event is raised.
    if (SquaredDistance(OnGround(player->GetDisplayPosition()), {area.x, 0, area.y}) <= area.z * area.z)
        GlobalEventListener::DispatchEvent(GlobalEventDefine::On_Enter_ScenePosArea, area);
}

// ---- Those in it ------------------------------------------------------------------------------------------

void SceneModule::OnAoiEnterNotify(const AOICreatureDetail& detail) {
    // An unset protobuf message reads as an empty one, so this single test covers a missing
    // summary as well as a missing movement state.
    if (!detail.summary().has_aoimovenotify())
        return XLogger::LogError("Somebody enters the scene without a summary or a movement state");
    const EntityId id = detail.summary().aoimovenotify().id();
    // This comes before the lookup, so word of the own player counts whether the entity is new or
    // already known.
    if (Entities().IsMaster(id)) WorldManager::GetInstance()->OnHeardOfPlayer();
    // An id that is already here gets its data refreshed. No second entity is made, and the events
    // of entering are not raised again.
    if (GameEntity* known = Entities().GetEntity(id)) return Summaries::Update(*known, detail);
    const Ptr<GameEntity> entity = Summaries::Create(detail);
    // Summaries makes nothing for a kind it has no row for, for an NPC that is no monster, or for
    // a plant the tables don't know. Such a message takes nothing from the budget below.
    if (!entity) return;
    // The budget is asked after the entity has been made. When it is used up, the network manager
    // is told to rest, but this newcomer is still announced below.
    if (!m_Newcomers.Take()) FacadeNet::GetManager()->Rest();
    RaiseForMaster(*entity, GlobalEventDefine::On_Master_Enter_Scene);
    GlobalEventListener::DispatchEvent(GlobalEventDefine::On_Entity_Enter_Scene, entity);
}

void SceneModule::OnAoiMoveNotify(const AOIMoveNotify& notify) {
    if (Entities().IsMaster(notify.id())) WorldManager::GetInstance()->OnHeardOfPlayer();
    if (GameEntity* entity = Entities().GetEntity(notify.id()))
        entity->Get<MoveComponent>()->SyncMoveData(notify);
}

void SceneModule::OnAoiLeaveNotify(const api::Int64Wrapper& id) {
    // For an unknown id this is null, and the leave event is still raised with it, so listeners
    // have to cope with an empty value.
    const Ptr<GameEntity> entity = Entities().GetEntity(EntityId(id.val()));
    // Plants and captured monsters get their parting call first, while they are still registered.
    if (const auto plant = entity.As<CollectionEntity>()) plant->PrepareToRemove();
    if (const auto monster = entity.As<MonsterEntity>();
        monster && monster->Get<CapturePetComponent>()->IsCapture())
        monster->CapturingSuccessToRemove();
    // The event goes out before the removal, so listeners can still look the entity up and compare
    // it, as SelectorModule does with its targets.
    GlobalEventListener::DispatchEvent(GlobalEventDefine::On_Entity_Leave_Scene, entity);
    Entities().RemoveEntity(EntityId(id.val()));
}

void SceneModule::OnPetCatchNotify(const PetCatchNotify& notify) {
    if (auto* capture = FindComponent<CapturePetComponent>(EntityId(notify.petuid())))
        capture->UpdateServerInfo(notify.catchresult(), notify.timeout(), notify.skillid());
}

void SceneModule::OnTeleportedNotify(const api::Int64Wrapper& id) {
    if (GameEntity* entity = Entities().GetEntity(EntityId(id.val()))) {
        // A transfer that a skill has under way is stopped first, so that the server's data is
        // what is applied last. Not every entity has skills, hence the test.
        if (auto* skills = entity->Get<ActorSkillComponent>()) skills->StopPosTransfer();
        entity->Get<MoveComponent>()->SyncServerData();
    }
    // This stands outside the lookup, so the event is raised for the own player even if the entity
    // is not there. SelectorModule drops the selection on it.
    if (Entities().IsMaster(EntityId(id.val()))) dispatchEvent(SceneEventDefine::On_Transport_Notify);
}

void SceneModule::OnEmptyEffectNotify(const EmptyEffectNotify& notify) {
    // Each effect has a guard of its own, so one that fails does not keep those after it from
    // being applied.
    for (const EffectDetail& effect : notify.effect())
        XLogger::Guard([&] { ApplyEffectDetail(effect); });
}

void SceneModule::OnMonsterAiStateNotify(const MonsterAiStateNotify& notify) {
    GameEntity* monster = Entities().GetEntity(notify.uid());
    // States outside 1 to 3 must be turned away here, because the state becomes an array index
    // below.
    if (!monster || notify.state() < kIdle || notify.state() > kAlert) return;
    // The direction is the own player's position less the monster's, so an alert monster turns
    // towards the player. Without an own player it keeps its direction, but still changes its
    // animation.
    if (const GameEntity* master = Entities().GetMaster(); master && notify.state() == kAlert)
        monster->Get<MoveComponent>()->changeDisplayDirection(master->GetDisplayPosition() -
                                                              monster->GetDisplayPosition());
    // The order must be that of MonsterAiState: state 1 gives index 0 and the idle animation,
    // state 3 gives index 2 and Alert.
    const std::string animations[] = {MotionAnim::getIdle(), MotionAnim::Show, MotionAnim::Alert};
    if (auto* display = monster->Get<MonsterDisplayComponent>())
        display->SetMood(animations[notify.state() - kIdle]);
}

void SceneModule::OnLanguageChange() {
    Entities().ForEach([](GameEntity* entity) {
        if (TitleComponent* title = entity->Get<TitleComponent>()) title->OnLanguageChange();
    });
}

// ---- The objects of the tables ----------------------------------------------------------------------------

void SceneModule::OnShowDynamicObject(const ShowDynamicObjectNotify& notify) {
    // Objects the server names are added by the same call that AddTmpNpc uses, one by one or by
    // group.
    const Ptr<NormalScene> scene = FindScene();
    if (!scene) return;
    for (const int staticId : notify.id())
        scene->AddNpcByStaticId(staticId, true);
    for (const int groupId : notify.groupid())
        scene->AddNpcByGroupId(groupId, true);
}

void SceneModule::AddTmpNpc(int staticId) {
    if (const Ptr<NormalScene> scene = FindScene()) scene->AddNpcByStaticId(staticId, true);
}

void SceneModule::RemoveTmpNpcById(int staticId) {
    if (const Ptr<NormalScene> scene = FindScene()) scene->RemoveTmpNpc(staticId);
}

void SceneModule::RemoveTmpNpc() {
    if (const Ptr<NormalScene> scene = FindScene()) scene->RemoveTmpNpc();
}

void SceneModule::SwitchNpcAnimatorState(EntityId id, const std::string& stateName) {
    if (GameEntity* entity = Entities().GetEntity(id)) entity->ChangeState(stateName);
}

// Only the first row of the table is read, as it holds the whole list of favours. A missing or
// empty table, a row of another type and an NPC that is not in the list all end at level 1.
int SceneModule::GetNpcFavourLevel(int npcId) const {
    const Ptr<XDynamicTable> table = FacadeDTable::GetTable(api::client::PLAYER_NPC_FAVOUR);
    if (const auto row = table && table->getCount() > 0 ? table->getItemAt(0).As<NpcFavourDVO>() : nullptr)
        for (const NpcFavour& favour : row->getNpcFavour())
            if (favour.NpcId == npcId) return favour.Level;
    return 1;
}

// ---- Walls ------------------------------------------------------------------------------------------------

void SceneModule::OnMapFilterFlagsNotify(const MapFilterFlags& filter) {
    // The flags must be stored before the walls are updated, since IsWallOpen reads them back from
    // the path finding.
    PathFindingManager::GetInstance()->SetMapFilter(filter.flags());
    UpdateAirWall();
}

bool SceneModule::IsWallOpen(int wallTag) const {
    // Each tag stands for one bit. With flags 10 (binary 1010), tag 3 gives 10 >> 3 = 1 and is
    // open, while tag 2 gives 2, whose lowest bit is 0, and is closed. The mask keeps the shift
    // below 32, as a longer one is undefined; tag 35 therefore shares the bit of tag 3.
    return unsigned(PathFindingManager::GetInstance()->GetMapFilterFlag()) >> (wallTag & 31) & 1;
}

void SceneModule::AddAirWall(AirwWallComponent& wall) {
    // Removing it first keeps a wall from being listed twice; one that is added again moves to the
    // end.
    RemoveAirWall(wall);
    m_AirWalls.push_back(&wall);
}

void SceneModule::RemoveAirWall(AirwWallComponent& wall) {
    std::erase(m_AirWalls, Ref<AirwWallComponent>(&wall));
}

void SceneModule::UpdateAirWall() {
    // The loop runs over a copy, the latest wall first, so that a wall which leaves or joins the
    // list while it opens or closes does not upset the iteration.
    for (const Ref<AirwWallComponent>& wall : std::vector(m_AirWalls.rbegin(), m_AirWalls.rend())) {
        // A wall that already agrees with its flag is passed over, so Open and Close are called on
        // a change only.
        if (!wall || wall.Get()->IsRelease() || wall.Get()->IsOpen() == IsWallOpen(wall.Get()->GetWallTag()))
            continue;
        wall.Get()->IsOpen() ? wall.Get()->Close() : wall.Get()->Open();
    }
    // Walls are taken away only after all have been switched, as opening may be what makes one
    // ready to go.
    CheckWallRemove();
}

// What is removed is the wall's whole entity, not just its place in the list. That can change
// m_AirWalls, so this loop too runs over a copy.
void SceneModule::CheckWallRemove() {
    for (const Ref<AirwWallComponent>& wall : std::vector(m_AirWalls.rbegin(), m_AirWalls.rend()))
        if (wall && !wall.Get()->IsRelease() && wall.Get()->NeedRemove())
            Entities().RemoveEntity(wall.Get()->GetEntity().GetId());
}

void SceneModule::AddObstacleWall(ObstacleWallComponent& wall) {
    m_ObstacleWalls.push_back(&wall);
}

// Every entry of this wall goes, so one call is enough however often it was added.
void SceneModule::RemoveObstacleWall(ObstacleWallComponent& wall) {
    std::erase(m_ObstacleWalls, Ref<ObstacleWallComponent>(&wall));
}

// The first wall that refuses decides. With no walls, or with no entity, the way is free.
bool SceneModule::CheckObstacleWall(GameEntity* entity, Vector3 start, Vector3 end) const {
    for (const Ref<ObstacleWallComponent>& wall : m_ObstacleWalls)
        if (wall && entity && !wall.Get()->CheckTraversable(*entity, start, end)) return false;
    return true;
}

// Only the references are dropped; the walls themselves are not touched. The areas stay, since
// they belong to a scene id and apply again when that scene is entered.
void SceneModule::OnLeaveScene() {
    m_AirWalls.clear();
    m_ObstacleWalls.clear();
}

HALCYON_DESCRIBE(SceneModule) {
    using Self = SceneModule;
    // The message handlers need no entry here, because OnInit binds them by pointer.
    type.Method("AddAirWall", &Self::AddAirWall)
        .Method("AddObstacleWall", &Self::AddObstacleWall)
        .Method("RemoveObstacleWall", &Self::RemoveObstacleWall);
    type.Method("OnLeaveScene", &Self::OnLeaveScene)
        .Method("OnLanguageChange", &Self::OnLanguageChange)
        .Method("IsWallOpen", &Self::IsWallOpen)
        .Method("UpdateAirWall", &Self::UpdateAirWall)
        .Method("CheckWallRemove", &Self::CheckWallRemove)
        .Method("CheckObstacleWall", &Self::CheckObstacleWall)
        .Method("SetCheckPosAndRange", &Self::SetCheckPosAndRange)
        .Method("AddTmpNpc", &Self::AddTmpNpc)
        .Method("RemoveTmpNpcById", &Self::RemoveTmpNpcById)
        .Method("RemoveTmpNpc", &Self::RemoveTmpNpc)
        .Method("SwitchNpcAnimatorState", &Self::SwitchNpcAnimatorState)
        .Method("GetNpcFavourLevel", &Self::GetNpcFavourLevel);
}

}  // namespace halcyon
