/*
 * Decides on each tick whether the player must walk after a leader, and leaves the walking to
 * AutoPathModule. LookForLeader refreshes the FollowInfo from the entity in view or asks the
 * server, whose answer arrives in OnFollowInfo. OnTick then measures the distance and calls
 * WalkToLeader when it is too great. m_IsFollowing marks a walk under way; it is cleared near the
 * leader or when the move ends, after which a later tick may start the next walk.
 */
#include "game/play/entity/FollowComponent.h"

#include <limits>

#include "api/client/client_message.pb.h"
#include "api/client/team.pb.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/SceneTables.h"
#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "framework/modules/ModuleManager.h"
#include "game/play/entity/AutoPathComponent.h"
#include "game/play/entity/EntityModule.h"
#include "game/play/entity/Ground.h"
#include "game/play/entity/MasterMoveComponent.h"
#include "game/play/world/AutoPathModule.h"
#include "game/play/world/WorldManager.h"
#include "scripted/messages/ConvertMessage.h"

namespace halcyon {

namespace {

// The gap keeps the player from starting and stopping in turns: at a distance of 4 a walk goes on,
// but a standing player stays.
constexpr float kStartDistance = 5, kStopDistance = 3;
constexpr float kNewSearchDistance = 1;  // that the leader has moved away from the walk's goal
constexpr double kRequestInterval = 2;

}  // namespace

void FollowInfo::setLeader(GameEntity* leader, int sceneId) {
    m_Leader = leader;
    m_SceneId = sceneId;
    // Copies the position while the leader is at hand, for use once m_Leader is empty. With a null
    // leader the old position is kept.
    m_Position = GetLeaderPosition();
}

void FollowInfo::setLeaderInfo(const api::team::TeamFollowInfoResponse& response) {
    // An entity left here would take precedence over the server's position.
    m_Leader = nullptr;
    m_SceneId = response.sceneid();
    // The server's posy is the third coordinate: 12 and 7 become {12, 0, 7}.
    m_Position = {response.posx(), 0, response.posy()};
}

void FollowComponent::OnAdd() {
    m_CurrentSceneId = WorldManager::GetInstance()->GetSceneId();
    Listen(FacadeNet::Messages(), api::client::TEAM_GET_FOLLOW_INFO_RESPONSE,
           {this, &FollowComponent::OnFollowInfo});
}

void FollowComponent::OnFollowInfo(const Value& bytes) {
    m_LeaderInfo->setLeaderInfo(Protocol::Parse<api::team::TeamFollowInfoResponse>(bytes.ToText()));
}

void FollowComponent::startFollow(EntityId leader) {
    // For a new leader the old one's place is forgotten. The unknown scene makes IsValid false, so
    // OnTick starts no walk until the new leader is found.
    if (leader != m_LeaderEntityId) m_LeaderInfo->setLeader(nullptr, FollowInfo::kUnknownScene);
    m_IsAutoFollow = true;
    m_IsFollowing = false;
    m_LeaderEntityId = leader;
}

void FollowComponent::OnTick(float) {
    // Uses what the previous tick or the last answer left, as LookForLeader runs later. In another
    // scene the distance is infinite, so such a walk is not cut short.
    if (m_IsFollowing && GetSquaredDistance() < kStopDistance * kStopDistance) {
        m_IsFollowing = false;
        if (auto* move = GetEntity().Get<MasterMoveComponent>()) move->StopMove(false);
    }
    if (!m_IsAutoFollow) return;
    LookForLeader();
    if (!m_LeaderInfo->IsValid()) return;
    // A walk is kept while its goal is within 1 of the leader. If the leader is 1.5 from it, 2.25
    // exceeds 1 and a new search follows, provided the player is more than 5 away.
    const bool isOnTheWay = m_IsFollowing && m_LeaderInfo->GetSceneId() == m_MoveToSceneId &&
                            SquaredDistance(m_LeaderInfo->GetLeaderPosition(), m_MoveToPosition) <=
                                kNewSearchDistance * kNewSearchDistance;
    if (!isOnTheWay && GetSquaredDistance() > kStartDistance * kStartDistance) WalkToLeader();
}

void FollowComponent::LookForLeader() {
    if (GameEntity* leader = Entities().GetEntity(m_LeaderEntityId)) {
        // Repeated on each tick in view, so the stored position stays fresh for the moment when
        // the leader is lost.
        m_LeaderInfo->setLeader(leader, m_CurrentSceneId);
    } else if (Clock::Time() - m_LastRequestTime > kRequestInterval) {
        // Noted at sending, not at the answer, so a lost answer delays the next request by no more
        // than the usual interval.
        m_LastRequestTime = Clock::Time();
        WorldManager::GetInstance()->Send(api::client::TEAM_GET_FOLLOW_INFO_REQUEST, api::client::EmptyMsg());
    }
}

/// To the leader; endless when that is in another scene.
float FollowComponent::GetSquaredDistance() const {
    if (IsCrossScene(m_LeaderInfo->GetSceneId())) return std::numeric_limits<float>::infinity();
    return SquaredDistance(m_LeaderInfo->GetLeaderPosition(), GetEntity().GetDisplayPosition());
}

void FollowComponent::WalkToLeader() {
    // OnTick compares the leader with this goal to decide whether the walk still serves.
    m_MoveToSceneId = m_LeaderInfo->GetSceneId();
    m_MoveToPosition = m_LeaderInfo->GetLeaderPosition();
    // Set before the search begins, so that a stop reported during the calls below is not
    // overwritten.
    m_IsFollowing = true;
    AutoPathModule& paths = NeedModule<AutoPathModule>();
    const AutoPathCallback onComplete = [](int code) {
        if (code == AutoPathCode::NotFind) NeedModule<AutoPathModule>().StopFollow();
    };
    // Another scene needs its table row for the scene and line to travel to. Without a row no walk
    // can be asked for, and following is given up.
    if (!IsCrossScene(m_MoveToSceneId))
        paths.SearchPath(m_MoveToPosition, 0, onComplete, false);
    else if (const SceneCVO* scene = GetTable<SceneCTable>().getByID(m_MoveToSceneId))
        paths.SearchPath(scene->SceneID, m_MoveToPosition, scene->LineId, onComplete, false);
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
