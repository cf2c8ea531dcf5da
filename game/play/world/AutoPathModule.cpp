#include "game/play/world/AutoPathModule.h"

#include <utility>

#include "engine/object/ClassBuilder.h"
#include "engine/object/ValueList.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/log/XLogger.h"
#include "framework/modules/ModuleManager.h"
#include "framework/time/TimeFacade.h"
#include "game/play/entity/EntityAPI.h"
#include "game/play/entity/FollowComponent.h"
#include "game/play/entity/MoveComponent.h"
#include "game/play/kinds/PlayerRoleEntity.h"
#include "game/play/world/IHome.h"
#include "game/play/world/IPlotPlayer.h"
#include "game/play/world/InteractiveModule.h"
#include "game/play/world/SceneModule.h"
#include "game/play/world/WorldManager.h"
#include "game/stage/navigation/PathFindingManager.h"

namespace halcyon {

namespace {

constexpr float kCheckSeconds = 0.1f;

int CurrentGroup() {
    return WorldManager::GetInstance()->GetSceneGroupId();
}

bool SearchFromHere(PathFindingManager& paths, int sceneGroupId, Transports& route) {
    route.clear();
    return paths.SearchPathInWorld(CurrentGroup(), sceneGroupId, route);
}

bool SearchFromHere(PathFindingManager& paths, Vector3 position, Transports& route) {
    route.clear();
    const GameEntity* master = EntityAPI::GetMaster();
    return master && paths.SearchPathInScene(CurrentGroup(), master->GetDisplayPosition(), position, route);
}

/// The same into a script's list.
template <class Goal>
bool SearchIntoList(PathFindingManager& paths, Goal goal, ValueList& list) {
    Transports route;
    const bool isFound = SearchFromHere(paths, goal, route);
    list.Clear();
    for (const Ptr<TransportInfo>& transport : route)
        list.Add(transport);
    return isFound;
}

bool IsMasterFree() {
    const GameEntity* master = EntityAPI::GetMaster();
    return master && master->Get<MoveComponent>()->CanMove();
}

}  // namespace

void AutoPathModule::OnDestroy() {
    Listen(false);
    OnLeaveScene({});
    m_IsAutoPath = false;
    m_OnComplete = nullptr;
}

void AutoPathModule::Listen(bool listens) {
    constexpr std::pair<int, void (AutoPathModule::*)(const Value&)> kHandlers[] = {
        {GlobalEventDefine::On_Scene_Prepared, &AutoPathModule::OnScenePrepared},
        {GlobalEventDefine::On_Leave_Scene, &AutoPathModule::OnLeaveScene},
        {GlobalEventDefine::OnMasterAutoPathComplete, &AutoPathModule::OnPathFound},
        {GlobalEventDefine::OnMasterMoving, &AutoPathModule::OnMasterMoving},
        {GlobalEventDefine::OnMasterMoveEnd, &AutoPathModule::OnMasterMoveEnd},
    };
    const auto global = listens ? GlobalEventListener::AddListener : GlobalEventListener::RemoveListener;
    for (const auto& [event, handler] : kHandlers)
        global(event, {this, handler});
    const auto local = listens ? &SceneModule::addListener : &SceneModule::removeListener;
    if (const Ptr<SceneModule> scene = Module<SceneModule>())
        (*scene.*local)(SceneEventDefine::On_Transport_Notify, {this, &AutoPathModule::OnTeleported});
}

// ---- Start and end ----------------------------------------------------------------------------------------

void AutoPathModule::SearchPath(Vector3 position, int lineId, AutoPathCallback onComplete,
                                bool callInterrupt) {
    Start({CurrentGroup(), position, lineId}, std::move(onComplete), callInterrupt);
}
void AutoPathModule::SearchPath(int sceneGroupId, Vector3 position, int lineId, AutoPathCallback onComplete,
                                bool callInterrupt) {
    Start({sceneGroupId, position, lineId}, std::move(onComplete), callInterrupt);
}
void AutoPathModule::SearchPath(int sceneGroupId, int buildingId, AutoPathCallback onComplete,
                                bool callInterrupt) {
    Start({sceneGroupId, {}, 0, buildingId}, std::move(onComplete), callInterrupt);
}
void AutoPathModule::SearchPath(bool callInterrupt) {
    Start(m_Target, callInterrupt ? nullptr : m_OnComplete, callInterrupt);
}

void AutoPathModule::Start(Target target, AutoPathCallback onComplete, bool callInterrupt) {
    // The second round is for a path that the interrupted caller has started.
    for (const bool tells : {callInterrupt, false})
        if (m_IsAutoPath) EntityAPI::FindOwnPlayer() ? EntityAPI::StopAutoPath(tells) : StopSearchPath(tells);
    StopWaiting();
    m_Target = target;
    m_OnComplete = std::move(onComplete);
    m_IsAutoPath = true;
    m_IsChangeLine = false;

    GameEntity* master = EntityAPI::GetMaster();
    if (!master || !EntityAPI::CanMove(master)) return Finish(AutoPathCode::CanNotMove);
    m_WorldIndex = 0;
    if (!SearchPathInWorld(target.sceneGroupId)) return Finish(AutoPathCode::NotFind);
    const Ref<WorldManager> world = WorldManager::GetInstance();
    m_IsChangeLine = m_WorldRoute.empty() && target.lineId > 0 && target.lineId != world->LineId;
    if (m_IsChangeLine) return world->ChangeLine(target.lineId);
    m_WorldRoute.empty() ? HeadForTarget() : HeadForNextScene();
    if (m_IsAutoPath) dispatchEvent(AutoPathEventDefine::On_Auto_Path_Search);
}

void AutoPathModule::StopSearchPath(bool callInterrupt) {
    if (callInterrupt) Finish(AutoPathCode::Interrupt);
}

void AutoPathModule::Finish(int code) {
    if (!std::exchange(m_IsAutoPath, false)) return;
    StopWaiting();
    if (const AutoPathCallback onComplete = std::exchange(m_OnComplete, nullptr))
        onComplete(code);
    else if (const auto triggers = Module<InteractiveModule>(); triggers && code == AutoPathCode::Success)
        triggers->ReTriggerEntity();
    dispatchEvent(AutoPathEventDefine::On_Auto_Path_Finished, code);
}

// ---- The way ----------------------------------------------------------------------------------------------

bool AutoPathModule::SearchPathInWorld(int sceneGroupId) {
    return SearchFromHere(*PathFindingManager::GetInstance(), sceneGroupId, m_WorldRoute);
}

bool AutoPathModule::SearchPathInScene(Vector3 position) {
    return SearchFromHere(*PathFindingManager::GetInstance(), position, m_SceneRoute);
}

void AutoPathModule::HeadForTarget() {
    if (m_Target.buildingId > 0) {
        const auto front = IHome::Get() ? IHome::Get()->FindBuildingFront(m_Target.buildingId) : std::nullopt;
        if (!front) return Finish(AutoPathCode::NotFind);
        m_Target.position = *front;
    }
    SearchPathInScene(m_Target.position) ? SetOut() : Finish(AutoPathCode::NotFind);
}

void AutoPathModule::HeadForNextScene() {
    if (m_WorldIndex >= m_WorldRoute.size() || m_WorldRoute[m_WorldIndex]->sceneGroupId != CurrentGroup()) {
        Finish(AutoPathCode::Interrupt);
        return XLogger::LogError("Auto path error");
    }
    const Ptr<TransportInfo> exit = m_WorldRoute[m_WorldIndex];
    if (!SearchPathInScene(exit->GetPosition())) XLogger::LogError("SearchPathInScene error");
    m_SceneRoute.push_back(exit);
    SetOut();
}

void AutoPathModule::SetOut() {
    m_SceneIndex = 0;
    IsMasterFree() ? Walk() : WaitUntilFree();
}

void AutoPathModule::WaitUntilFree() {
    StopWaiting();
    m_CheckTimer = TimeFacade::CallRepeat(kCheckSeconds, {this, [this](int) {
                                                              if (IsMasterFree()) Walk();
                                                          }});
}

void AutoPathModule::StopWaiting() {
    if (m_CheckTimer) TimeFacade::StopTimer(std::exchange(m_CheckTimer, 0));
}

void AutoPathModule::Walk() {
    StopWaiting();
    const Vector3 next =
        m_SceneIndex < m_SceneRoute.size() ? m_SceneRoute[m_SceneIndex]->GetPosition() : m_Target.position;
    EntityAPI::MasterAutoPathToTarget(next, {this, &AutoPathModule::OnWalkEnded}, false);
}

void AutoPathModule::OnWalkEnded(int result) {
    if (!m_IsAutoPath) return;
    if (result != AutoPathResult::Arrived || m_SceneIndex >= m_SceneRoute.size()) return Finish(result);
    const EntityId transport = EntityId(m_SceneRoute[m_SceneIndex++]->sceneObjectId);
    if (const auto triggers = Module<InteractiveModule>())
        triggers->TriggerEntity(EntityAPI::GetEntity(transport));
}

void AutoPathModule::OnTeleported(const Value&) {
    if (m_IsAutoPath) WaitUntilFree();
}

void AutoPathModule::OnLeaveScene(const Value&) {
    StopWaiting();
    m_Markers.Clear();
}

void AutoPathModule::OnScenePrepared(const Value&) {
    if (m_FollowTarget) return FollowTarget(m_FollowTarget);
    if (!m_IsAutoPath) return;
    if (m_IsChangeLine) {
        if (WorldManager::GetInstance()->LineId == m_Target.lineId) return SearchPath(false);
        XLogger::LogError("change line faild");
        return Finish(AutoPathCode::Interrupt);
    }
    if (CurrentGroup() == m_Target.sceneGroupId) return HeadForTarget();
    ++m_WorldIndex;
    HeadForNextScene();
}

// ---- Following --------------------------------------------------------------------------------------------

void AutoPathModule::FollowTarget(EntityId member) {
    m_FollowTarget = member;
    if (const PlayerRoleEntity* master = EntityAPI::FindOwnPlayer())
        master->Get<FollowComponent>()->startFollow(member);
}

void AutoPathModule::StopFollow() {
    m_FollowTarget = 0;
    if (const PlayerRoleEntity* master = EntityAPI::FindOwnPlayer())
        master->Get<FollowComponent>()->stopFollow();
}

// ---- Markers ----------------------------------------------------------------------------------------------

void AutoPathModule::OnPathFound(const Value&) {
    const GameEntity* master = EntityAPI::GetMaster();
    const AutoPathComponent* walk = master ? master->Get<AutoPathComponent>() : nullptr;
    const auto path = walk ? walk->GetPath() : std::nullopt;
    if (!path || IPlotPlayer::IsAnyPlaying()) return m_Markers.Clear();
    m_Markers.Lay(*path);
    GlobalEventListener::DispatchEvent(GlobalEventDefine::On_AutoPath_Start);
}

void AutoPathModule::OnMasterMoving(const Value&) {
    const GameEntity* master = EntityAPI::GetMaster();
    if (!master || GetAutoPaths().empty()) return;
    m_Markers.Advance(master->GetDisplayPosition());
    GlobalEventListener::DispatchEvent(GlobalEventDefine::On_AutoPath_Moving);
}

void AutoPathModule::OnMasterMoveEnd(const Value&) {
    m_Markers.Clear();
    GlobalEventListener::DispatchEvent(GlobalEventDefine::On_AutoPath_End);
}

Vector3 AutoPathModule::GetAutoPathPosition(int index) const {
    return index >= 0 && index < GetAutoPathCount() ? GetAutoPaths()[index] : Vector3();
}

HALCYON_DESCRIBE(AutoPathModule) {
    using Self = AutoPathModule;
    type.Constructor<>()
        .Property("IsAutoPath", &Self::IsAutoPath)
        .Property("TargetLineId", &Self::GetTargetLineId)
        .Property("AutoPaths", &Self::GetAutoPaths)
        .Method("SearchPath", Overload<int, int, AutoPathCallback, bool>(&AutoPathModule::SearchPath))
        .Method("SearchPath", Overload<Vector3, int, AutoPathCallback, bool>(&Self::SearchPath))
        .Method("SearchPath", Overload<int, Vector3, int, AutoPathCallback, bool>(&Self::SearchPath))
        .Method("SearchPath", Overload<bool>(&Self::SearchPath))
        .Method("StopSearchPath", &Self::StopSearchPath)
        .Method("SearchPathInWorld", &Self::SearchPathInWorld)
        .Method("SearchPathInScene", &Self::SearchPathInScene)
        .Method("FollowTarget", &Self::FollowTarget)
        .Method("StopFollow", &Self::StopFollow)
        .Method("GetFollowTarget", &Self::GetFollowTarget)
        .Method("GetAutoPathCount", &Self::GetAutoPathCount)
        .Method("GetAutoPathPosition", &Self::GetAutoPathPosition)
        .Method("GetCurrentPathIndex", &Self::GetCurrentPathIndex);
    // For PathFindingManager, which knows neither the own player nor the current scene.
    type.Extension("SearchPathInWorld", &SearchIntoList<int>)
        .Extension("SearchPathInScene", &SearchIntoList<Vector3>);
}

}  // namespace halcyon
