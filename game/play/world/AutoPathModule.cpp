/*
 * Leads the own player to a place, a building or a leader, across scenes if need be. Every search
 * goes through Start, which begins a new journey on the shared Errand, keeps its number and plans
 * a route over the scene groups. GoOn picks the next stop from where he stands; OnWalked sets off
 * the transport there, and the next scene or teleport leads to GoOn again until the target itself
 * is reached. A change of line may come in between, and refusals by the server arrive through
 * listeners. The markers follow the player's move events, apart from the journey's state.
 */
#include "game/play/world/AutoPathModule.h"

#include <algorithm>
#include <utility>

#include "api/client/message_id.pb.h"
#include "api/client/scene_battle.pb.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/SettingTables.h"
#include "engine/object/ClassBuilder.h"
#include "engine/object/ValueList.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/log/XLogger.h"
#include "framework/modules/ModuleManager.h"
#include "game/play/parts/FollowComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/Errand.h"
#include "game/play/world/IHome.h"
#include "game/play/world/IPlotPlayer.h"
#include "game/play/world/InteractiveModule.h"
#include "game/play/world/NormalScene.h"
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
    const GameEntity* master = Entities().GetMaster();
    return master && paths.SearchPathInScene(CurrentGroup(), master->GetDisplayPosition(), position, route);
}

/// The same into a script's list.
template <class Goal>
bool SearchIntoList(PathFindingManager& paths, Goal goal, ItemList& list) {
    Transports route;
    const bool isFound = SearchFromHere(paths, goal, route);
    list.Clear();
    for (const Ptr<TransportInfo>& transport : route)
        list.Add(transport);
    return isFound;
}

// Only answers whether there is a way. The route is dropped, and the unused module is there so
// that scripts can call this as one of its methods.
template <class Goal>
bool HasWay(AutoPathModule&, Goal goal) {
    Transports route;
    return SearchFromHere(*PathFindingManager::GetInstance(), goal, route);
}

bool IsMasterFree() {
    const GameEntity* master = Entities().GetMaster();
    return master && master->Get<MoveComponent>()->IsFree();
}

}  // namespace

void AutoPathModule::OnInit() {
    using Event = GlobalEventDefine;
    using Self = AutoPathModule;
    Listen(Event::On_Scene_Prepared, {this, &Self::OnScenePrepared});
    Listen(Event::On_Leave_Scene, {this, &Self::OnLeaveScene});
    Listen(Event::On_ErrorCode, {this, &Self::OnServerError});
    RegistMessage(api::client::TO_CLIENT_CAST_SKILL_FAILED_RESPONSE, &Self::OnCastRefused);
    for (const int event : {Event::OnMasterAutoPathComplete, Event::OnMasterMoveStart})
        Listen(event, {this, &Self::LayMarkers});
    Listen(Event::On_Master_Enter_Scene, {this, &Self::LayMarkers});  // none for a new body
    Listen(Event::OnMasterMoving, {this, &Self::OnMasterMoving});
    Listen(Event::OnMasterMoveEnd, {this, &Self::OnMasterMoveEnd});
    if (const Ptr<SceneModule> scene = Module<SceneModule>())
        Listen(scene->GetEvents(), SceneEventDefine::On_Transport_Notify, {this, &Self::OnTeleported});
}

void AutoPathModule::OnDestroy() {
    // Dropped first, so that the end of the journey below calls back to no one.
    m_OnComplete = nullptr;
    if (IsTravelling()) Errand::Present().End(WalkEnd::Gone);
    m_Markers.Clear();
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
    // If the old search is to hear of its interruption, its callback is used up by that; otherwise
    // the new search inherits it.
    Start(m_Target, callInterrupt ? nullptr : m_OnComplete, callInterrupt);
}

void AutoPathModule::Start(Target target, AutoPathCallback onComplete, bool callInterrupt) {
    Errand& errand = Errand::Present();
    if (callInterrupt) errand.End(WalkEnd::Stopped);
    const int journey = errand.Begin({this, &AutoPathModule::OnEnded}, {this, &AutoPathModule::OnWalked});
    if (!errand.IsUnderWay(journey)) return;  // whoever heard the last one end has sent him elsewhere
    // The fields may change only now: when the last journey ends, OnEnded still reads its target
    // and its callback from them.
    m_Journey = journey;
    m_Target = target;
    m_OnComplete = std::move(onComplete);
    m_IsChangeLine = false;

    if (!IsMasterFree()) return errand.End(WalkEnd::Refused);
    if (!SearchFromHere(*PathFindingManager::GetInstance(), target.sceneGroupId, m_WorldRoute))
        return errand.End(WalkEnd::NoWay);
    if (!ChangeLine()) SetOut();
}

/// Asks for the target's line, where that is another one of this very group.
bool AutoPathModule::ChangeLine() {
    const Ref<WorldManager> world = WorldManager::GetInstance();
    m_IsChangeLine =
        CurrentGroup() == m_Target.sceneGroupId && m_Target.lineId > 0 && m_Target.lineId != world->LineId;
    if (m_IsChangeLine) world->ChangeLine(m_Target.lineId);
    return m_IsChangeLine;
}

void AutoPathModule::StopSearchPath(bool callInterrupt) {
    // Halts whatever errand is under way, not only a journey of this module. Without callInterrupt
    // nothing happens.
    if (callInterrupt && IsAutoPath()) Errand::Present().Halt();
}

bool AutoPathModule::IsAutoPath() const {
    return Errand::Present().IsUnderWay();
}

bool AutoPathModule::IsTravelling() const {
    // The number tells this module's journey from errands that others have begun since.
    return Errand::Present().IsUnderWay(m_Journey);
}

void AutoPathModule::OnEnded(WalkEnd how) {
    m_Wait.Cancel();
    // Taken out before it is called, since the callback may start a new search that stores its
    // own.
    const AutoPathCallback onComplete = std::exchange(m_OnComplete, nullptr);
    if (how == WalkEnd::NoWay && m_Target.isLeader) StopFollow();
    // Ends that come after Refused in the enum pass in silence, with neither callback nor event.
    if (how > WalkEnd::Refused) return;
    if (onComplete)
        onComplete(int(how));
    else if (const auto triggers = Module<InteractiveModule>(); triggers && how == WalkEnd::Arrived)
        triggers->ReTriggerEntity();
    dispatchEvent(AutoPathEventDefine::On_Auto_Path_Finished, int(how));
}

// ---- The way ----------------------------------------------------------------------------------------------

void AutoPathModule::SetOut() {
    GoOn();
    // GoOn can end the journey at once, for want of a way, and then no search is announced.
    if (IsTravelling()) dispatchEvent(AutoPathEventDefine::On_Auto_Path_Search);
}

/// From where the player stands, as soon as he may and all of the scene is there: to the first transport on
/// the way, else to the target.
void AutoPathModule::GoOn() {
    m_Wait.Cancel();
    const NormalScene* scene = WorldManager::GetInstance()->GetCurrentScene();
    if (!IsMasterFree() || (scene && !scene->IsReady())) return WaitUntilFree();
    Errand& errand = Errand::Present();
    PathFindingManager& paths = *PathFindingManager::GetInstance();
    Transports route;
    if (CurrentGroup() != m_Target.sceneGroupId) {
        // Transports are matched by the group they stand in. A route from group 1 to group 3 may
        // hold one in 1 and one in 2: in 1 the first is taken, after the arrival in 2 the second,
        // and in 3 this branch is skipped.
        const auto exit = std::ranges::find_if(m_WorldRoute, [](const Ptr<TransportInfo>& transport) {
            return transport->sceneGroupId == CurrentGroup();
        });
        if (exit == m_WorldRoute.end()) {
            errand.End(WalkEnd::Stopped);
            return XLogger::LogError("Auto path error");
        }
        if (!SearchFromHere(paths, (*exit)->GetPosition(), route))
            XLogger::LogError("SearchPathInScene error");
        // The exit is the last stop in this scene. If the way to it leads over a transport A, the
        // route is A and then the exit, and he walks to A first; otherwise he walks to the exit
        // itself.
        route.push_back(*exit);
    } else {
        // Looked up only in the target's group, and anew each time, because the search for a
        // building starts without a position.
        if (m_Target.buildingId > 0) {
            const auto front =
                IHome::Get() ? IHome::Get()->FindBuildingFront(m_Target.buildingId) : std::nullopt;
            if (!front) return errand.End(WalkEnd::NoWay);
            m_Target.position = *front;
        }
        if (!SearchFromHere(paths, m_Target.position, route)) return errand.End(WalkEnd::NoWay);
    }
    // Only the first stop counts, because the route is searched anew after each transport. Zero
    // says that this leg ends at the target, which OnWalked has to know.
    m_Transport = route.empty() ? 0 : EntityId(route.front()->sceneObjectId);
    errand.WalkTo(m_Journey, route.empty() ? m_Target.position : route.front()->GetPosition());
}

void AutoPathModule::WaitUntilFree() {
    m_Wait = CallLater(kCheckSeconds, {this, &AutoPathModule::GoOn});
}

void AutoPathModule::OnWalked(WalkEnd how) {
    if (how == WalkEnd::Gone) return WaitUntilFree();  // he gets another body
    // A walk that failed, or one to the target itself, ends the journey. Otherwise he stands at a
    // transport, and the journey goes on once it has moved him.
    if (how != WalkEnd::Arrived || m_Transport == 0) return Errand::Present().End(how);
    InteractiveModule& triggers = NeedModule<InteractiveModule>();
    triggers.TriggerEntity(nullptr);  // the transport is still the current one if it has refused him before
    triggers.TriggerEntity(Entities().GetEntity(m_Transport));
}

void AutoPathModule::OnServerError(const Value&) {
    const GameEntity* master = Entities().GetMaster();
    // The error is not looked at, so it counts as a refusal only when the journey has nothing else
    // to wait for: no timer is pending and he is on no path, which leaves the answer to a
    // transport or a change of line.
    const bool waitsForServer = !m_Wait.IsPending() && master && !master->Get<MoveComponent>()->IsOnPath();
    if (IsTravelling() && waitsForServer) OnRefused();
}

/// A line is changed by a cast, and not every refusal of one is an error that the player hears of.
void AutoPathModule::OnCastRefused(const api::scene::CastSkillFailedResponse& refusal) {
    if (IsTravelling() && m_IsChangeLine &&
        refusal.skill_id() == GetTable<SceneBaseCTable>().getChangeSceneSkill())
        OnRefused();
}

/// Who has come from another scene for it walks on, on the line that he is on. A follower would ask again at
/// once, and for ever.
void AutoPathModule::OnRefused() {
    if (std::exchange(m_IsChangeLine, false) && !m_WorldRoute.empty()) return GoOn();
    m_Target.isLeader ? StopFollow() : Errand::Present().End(WalkEnd::Stopped);
}

void AutoPathModule::OnTeleported(const Value&) {
    // A teleport takes him off the path that was planned, so a journey of this module is planned
    // anew from the new place, while another errand is halted.
    IsTravelling() ? GoOn() : Errand::Present().Halt();
}

void AutoPathModule::OnLeaveScene(const Value&) {
    // A pending GoOn must not run between two scenes; OnScenePrepared takes the journey up again.
    m_Wait.Cancel();
    m_Markers.Clear();
}

void AutoPathModule::OnScenePrepared(const Value&) {
    if (!IsTravelling()) return;
    // No change of line was asked for, so this is a stage of the way. If he has now reached the
    // target's group on another line, ChangeLine asks for the right one, and this handler goes on
    // when the scene is prepared again.
    if (!m_IsChangeLine) return ChangeLine() ? void() : GoOn();
    if (WorldManager::GetInstance()->LineId != m_Target.lineId) {
        XLogger::LogError("change line faild");
        return OnRefused();
    }
    m_IsChangeLine = false;
    SetOut();
}

// ---- Following --------------------------------------------------------------------------------------------

void AutoPathModule::FollowTarget(EntityId member) {
    const GameEntity* follower = Entities().GetMaster();
    // The exchange gives the previous leader, so the component forgets him only when another is
    // named; naming the same member twice changes nothing.
    if (std::exchange(m_FollowTarget, member) != member && follower)
        follower->Get<FollowComponent>()->ForgetLeader();
}

void AutoPathModule::WalkToLeader(int sceneGroupId, Vector3 position, int lineId) {
    Start({.sceneGroupId = sceneGroupId, .position = position, .lineId = lineId, .isLeader = true}, {},
          false);
}

void AutoPathModule::StopFollow() {
    m_FollowTarget = 0;
    if (IsWalkingToLeader()) Errand::Present().Halt();
}

// ---- Markers ----------------------------------------------------------------------------------------------

/// Only for one who walks: no end is told of a walk that is called off before its first step.
void AutoPathModule::LayMarkers(const Value&) {
    const GameEntity* master = Entities().GetMaster();
    const MoveComponent* move = master ? master->Get<MoveComponent>() : nullptr;
    const auto path = move && move->IsMoving() ? move->GetPath() : std::nullopt;
    // The start is announced only when markers have been laid; in the other cases old ones are
    // cleared without an event.
    if (!path || path->empty() || IPlotPlayer::IsAnyPlaying()) return m_Markers.Clear();
    m_Markers.Lay(*path);
    GlobalEventListener::DispatchEvent(GlobalEventDefine::On_AutoPath_Start);
}

void AutoPathModule::OnMasterMoving(const Value&) {
    const GameEntity* master = Entities().GetMaster();
    if (!master || GetAutoPaths().empty()) return;
    m_Markers.Advance(master->GetDisplayPosition());
    GlobalEventListener::DispatchEvent(GlobalEventDefine::On_AutoPath_Moving);
}

void AutoPathModule::OnMasterMoveEnd(const Value&) {
    m_Markers.Clear();
    GlobalEventListener::DispatchEvent(GlobalEventDefine::On_AutoPath_End);
}

Vector3 AutoPathModule::GetAutoPathPosition(int index) const {
    // With 3 points, index 2 gives the last one, while 3 and -1 give a default vector.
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
        .Extension("SearchPathInWorld", &HasWay<int>)
        .Extension("SearchPathInScene", &HasWay<Vector3>)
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
