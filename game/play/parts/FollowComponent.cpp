/*
 * Each tick asks AutoPathModule whom to follow, refreshes what is known of that leader, and then
 * halts the current walk, leaves it alone or starts a new one. The leader's position comes from
 * the entity when it can be found, else from replies to a throttled request. Whether and whom to
 * follow is kept in AutoPathModule; here only the goal of the last walk is remembered, so that a
 * leader who has moved on can be told from one who has not.
 */
#include "game/play/parts/FollowComponent.h"

#include <limits>

#include "api/client/client_message.pb.h"
#include "api/client/team.pb.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/SceneTables.h"
#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "framework/modules/ModuleManager.h"
#include "game/play/entity/Ground.h"
#include "game/play/parts/MasterMoveComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/world/AutoPathModule.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/Errand.h"
#include "game/play/world/WorldManager.h"
#include "scripted/messages/ConvertMessage.h"

namespace halcyon {

namespace {

// Two limits keep him from stopping and starting over and over: at distance 4 a walk under way
// goes on, but one who stands does not set out.
constexpr float kStartDistance = 5, kStopDistance = 3;
constexpr float kNewSearchDistance = 1;  // that the leader has moved away from the walk's goal
constexpr double kRequestInterval = 2;

}  // namespace

void FollowInfo::setLeader(GameEntity* leader, int sceneId) {
    m_Leader = leader;
    m_SceneId = sceneId;
    // Read after m_Leader is set, so a present leader's position is stored for later; with nullptr
    // the stored one is kept.
    m_Position = GetLeaderPosition();
}

void FollowInfo::setLeaderInfo(const api::team::TeamFollowInfoResponse& response) {
    m_Leader = nullptr;
    m_SceneId = response.sceneid();
    m_Position = {response.posx(), 0, response.posy()};
}

void FollowComponent::OnAdd() {
    Listen(FacadeNet::Messages(), api::client::TEAM_GET_FOLLOW_INFO_RESPONSE,
           {this, &FollowComponent::OnFollowInfo});
}

void FollowComponent::OnFollowInfo(const Value& bytes) {
    m_LeaderInfo->setLeaderInfo(Protocol::Parse<api::team::TeamFollowInfoResponse>(bytes.ToText()));
}

void FollowComponent::startFollow(EntityId leader) {
    NeedModule<AutoPathModule>().FollowTarget(leader);
}
void FollowComponent::stopFollow() {
    NeedModule<AutoPathModule>().StopFollow();
}
bool FollowComponent::IsAutoFollow() const {
    return NeedModule<AutoPathModule>().GetFollowTarget();
}

void FollowComponent::OnTick(float) {
    const Ptr<AutoPathModule> paths = Module<AutoPathModule>();
    if (!paths || paths->GetFollowTarget() == 0) return;
    // Comes before any use of m_LeaderInfo in this tick, so a late reply cannot outweigh a leader
    // who is in view.
    LookForLeader(paths->GetFollowTarget());
    if (!m_LeaderInfo->IsValid()) return;

    const bool isOnTheWay = paths->IsWalkingToLeader();
    const float distance = GetSquaredDistance();
    if (isOnTheWay && distance < kStopDistance * kStopDistance) return Errand::Present().Halt();
    const bool isExpected = m_LeaderInfo->GetSceneId() == m_MoveToSceneId &&
                            SquaredDistance(m_LeaderInfo->GetLeaderPosition(), m_MoveToPosition) <=
                                kNewSearchDistance * kNewSearchDistance;
    // A walk to the leader counts as busy while its goal still holds: if he is 1.5 away from it,
    // 2.25 > 1 and a new search may follow. Any other auto path is left alone.
    const bool isBusy = isOnTheWay ? isExpected : paths->IsAutoPath();
    if (isBusy || distance <= kStartDistance * kStartDistance) return;
    const GameEntity& follower = GetEntity();
    const auto* legs = follower.Get<MasterMoveComponent>();
    // IsFree() is asked last, as it may break off a cast, which must not happen when no walk is
    // due.
    if (legs && legs->IsJoyStickControlAllowed() && follower.Get<MoveComponent>()->IsFree()) WalkToLeader();
}

void FollowComponent::LookForLeader(EntityId id) {
    if (GameEntity* leader = Entities().GetEntity(id)) {
        m_LeaderInfo->setLeader(leader, WorldManager::GetInstance()->GetSceneId());
    } else if (Clock::Time() - m_LastRequestTime > kRequestInterval) {
        m_LastRequestTime = Clock::Time();
        WorldManager::GetInstance()->Send(api::client::TEAM_GET_FOLLOW_INFO_REQUEST, api::client::EmptyMsg());
    }
}

bool FollowComponent::IsCrossScene(int targetSceneId) const {
    return targetSceneId != WorldManager::GetInstance()->GetSceneId();
}

/// To the leader; endless when that is in another scene.
float FollowComponent::GetSquaredDistance() const {
    // Infinity passes the start test and fails the halt test, so OnTick() needs no case for other
    // scenes.
    if (IsCrossScene(m_LeaderInfo->GetSceneId())) return std::numeric_limits<float>::infinity();
    return SquaredDistance(m_LeaderInfo->GetLeaderPosition(), GetEntity().GetDisplayPosition());
}

void FollowComponent::WalkToLeader() {
    // Noted before the order, for OnTick() to compare the leader with on later ticks.
    m_MoveToSceneId = m_LeaderInfo->GetSceneId();
    m_MoveToPosition = m_LeaderInfo->GetLeaderPosition();
    AutoPathModule& paths = NeedModule<AutoPathModule>();
    // Another scene needs its table row to be walked to. Without one the following ends, or the
    // attempt would be repeated on later ticks.
    if (!IsCrossScene(m_MoveToSceneId))
        paths.WalkToLeader(WorldManager::GetInstance()->GetSceneGroupId(), m_MoveToPosition, 0);
    else if (const SceneCVO* scene = GetTable<SceneCTable>().getByID(m_MoveToSceneId))
        paths.WalkToLeader(scene->SceneID, m_MoveToPosition, scene->LineId);
    else
        paths.StopFollow();
}

HALCYON_DESCRIBE(FollowInfo) {
    type.Constructor<>()
        .Property("isValid", &FollowInfo::IsValid)
        .Property("sceneId", &FollowInfo::GetSceneId)
        .Property("leaderPosition", &FollowInfo::GetLeaderPosition)
        .Method("setLeader", &FollowInfo::setLeader)
        .Method("setLeaderInfo", &FollowInfo::setLeaderInfo);
}

HALCYON_DESCRIBE(FollowComponent) {
    using Self = FollowComponent;
    type.Constructor<GameEntity&>()
        .Property("isAutoFollow", &Self::IsAutoFollow)
        .Method("startFollow", &Self::startFollow)
        .Method("stopFollow", &Self::stopFollow)
        .Method("MoveStopped", &Self::MoveStopped)
        .Method("IsCrossScene", &Self::IsCrossScene);
}

}  // namespace halcyon
