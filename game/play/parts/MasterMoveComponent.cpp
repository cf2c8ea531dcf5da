/*
 * Turns steering input into targets for MoveComponent and into numbered requests to the server.
 * Input passes from Steer() through MoveRelative(), which limits its rate, and MoveAlongWalls(),
 * which bends it along walls, to moveToTarget(), which moves first and sends afterwards. Each
 * request is queued with the position of its moment, and GetPositionDifference() later matches the
 * server's echo with it. Walks along a path send their points through SendMoveToServer() and so
 * share the same queue.
 */
#include "game/play/parts/MasterMoveComponent.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "api/client/message_id.pb.h"
#include "api/client/scene.pb.h"
#include "api/client/scene_aoi.pb.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"
#include "framework/constants/GmSwitch.h"
#include "framework/log/FacadeProfiler.h"
#include "framework/log/XLogger.h"
#include "framework/modules/ModuleManager.h"
#include "framework/time/TimeUtil.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/entity/Ground.h"
#include "game/play/parts/AutoPathComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/world/AutoPathModule.h"
#include "game/play/world/Errand.h"
#include "game/play/world/WorldManager.h"
#include "game/stage/navigation/PathFindingManager.h"
#include "scripted/messages/ConvertMessage.h"

namespace halcyon {

namespace {

constexpr std::uint64_t kRequestIntervalMs = 50;
constexpr float kLead = 2;  ///< a target lies so far ahead that the walk never runs dry between two requests
constexpr float kProbeSeconds = 0.1f;
constexpr float kSquare = 0.17f;  // the sine of 10°
constexpr float kFreeWayTolerance = 0.001f, kOffGround = 0.00001f;

}  // namespace

bool MasterMoveComponent::Steer(Vector3 direction, bool isJoyStickControl) {
    const GameEntity& entity = GetEntity();
    if (!entity.Get<MoveComponent>()->IsFree()) {
        // One whom a buff forbids to move can still turn toward the input; the answer stays false.
        if (entity.Get<BuffComponent>()->isForbidMove())
            entity.Get<DisplayComponent>()->TryChangeFaceTo(direction);
        return false;
    }
    if (!entity.Get<AutoPathComponent>()->CanInterrupt()) return false;
    if (!Refuses(isJoyStickControl)) Errand::Present().End(WalkEnd::Stopped);
    // Who heard of it may hold him.
    if (IsRelease() || !entity.Get<MoveComponent>()->IsFree()) return false;
    MoveRelative(direction, isJoyStickControl);
    return true;
}

void MasterMoveComponent::BeginSteering(Vector3 direction, bool isJoyStickControl) {
    // Following ends first, or FollowComponent would soon send him back to the leader.
    if (isJoyStickControl && m_JoyStickControlAllowed) NeedModule<AutoPathModule>().StopFollow();
    Steer(direction, isJoyStickControl);
}

void MasterMoveComponent::RequestStop(bool isJoyStickControl) {
    if (GetEntity().Get<AutoPathComponent>()->CanInterrupt()) StopMove(isJoyStickControl);
}

// A call 30 ms after a sent move is dropped, as 50 must have passed. A stop sets m_LastSendTime to
// 0, so the next call need not wait.
void MasterMoveComponent::MoveRelative(Vector3 offset, bool isJoyStickControl) {
    // Unsigned: a clock that was set back does not block the stick.
    if (Refuses(isJoyStickControl) || TimeUtil::GetServerTms() - m_LastSendTime < kRequestIntervalMs) return;
    const GameEntity& entity = GetEntity();
    if (const BuffComponent* buffs = entity.Get<BuffComponent>(); buffs && buffs->isConfusion())
        offset = -offset;
    // With the switch on, the offset is used at its full length and no wall is looked for here.
    if (GmSwitch::IsOn(GmSwitch::moveIgnoreDetection))
        moveToTarget(entity.GetDisplayPosition() + offset, isJoyStickControl);
    else
        MoveAlongWalls(offset.Normalized(), isJoyStickControl);
}

void MasterMoveComponent::MoveAlongWalls(Vector3 direction, bool isJoyStickControl) {
    const MoveComponent& move = *GetEntity().Get<MoveComponent>();
    const PathFindingManager& ground = *PathFindingManager::GetInstance();
    const Vector3 position = move.GetDisplayPosition();
    // Where a tenth of a second's walk would lead: 0.5 ahead at speed 5.
    const Vector3 probe = position + direction * (move.GetSpeed() * kProbeSeconds);
    const Vector3 reached = ground.GetMoveNearestPosition(probe, position);
    const Vector3 denied = probe - reached;
    if (std::abs(denied.x) < kFreeWayTolerance && std::abs(denied.z) < kFreeWayTolerance)
        return moveToTarget(position + OnGround(reached - position).Normalized() * kLead, isJoyStickControl);

    // The denied part turned by 90° on the ground lies along the wall, and the sign is chosen to
    // suit the part that was reached. Direction (0.6, 0, 0.8) at speed 10 probes (0.6, 0, 0.8)
    // from the origin; stopped at (0.6, 0, 0.5), it is denied (0, 0, 0.3), so along is (1, 0, 0).
    // Its product with the direction is 0.6, above 0.17, and he slides.
    const Vector3 wall{denied.z, denied.y, -denied.x};
    const Vector3 along = Dot(wall, reached - position) > 0 ? wall.Normalized() : -wall.Normalized();
    if (Dot(along, direction) < kSquare)  // against the wall, not along it
        return Near(reached, position) ? StopMove(false) : moveToTarget(reached, isJoyStickControl);
    // Tries one step farther along the wall before the distant target is set, which itself is not
    // checked here.
    const Vector3 nextStep = reached + along * (move.GetSpeed() * float(Clock::Step()));
    if (SquaredDistance(nextStep, ground.GetNearestPosition(nextStep)) >= kOffGround * kOffGround)
        return StopMove(false);  // a corner
    moveToTarget(reached + along * kLead, isJoyStickControl);
}

void MasterMoveComponent::moveToTarget(Vector3 target, bool isJoyStickControl) {
    // False means that a listener has given a newer order meanwhile; sending this target would
    // tell the server of a move that no longer holds.
    if (GetEntity().Get<MoveComponent>()->MoveToTargetPosition(target, isJoyStickControl))
        SendMoveToServer(target);
}

void MasterMoveComponent::StopMove(bool isJoyStickControl) {
    if (Refuses(isJoyStickControl)) return;
    // The stop request goes out before LeavePath(), so a move ordered by a listener gets a later
    // number.
    Stand();
    GetEntity().Get<MoveComponent>()->LeavePath(WalkEnd::Stopped);  // who hears of it may send him on
}

void MasterMoveComponent::Stand() {
    MoveComponent& move = *GetEntity().Get<MoveComponent>();
    if (!move.HasTarget()) return;
    move.Stand();
    SendStopToServer();
}

// ---- Requests and their echoes ----------------------------------------------------------------------------

void MasterMoveComponent::SendMoveToServer(Vector3 target) {
    if (GmSwitch::IsOn(GmSwitch::showServerPos)) {
        // Comes before RecordRequest(), as it logs the number that is about to be given, and
        // before the watch restarts, to show the time since the last request.
        LogDrift();
        FacadeProfiler::RestartWatch();
    }
    m_LastSendTime = TimeUtil::GetServerTms();
    api::scene::StartMoveReq request;
    request.mutable_targetpos()->set_x(target.x);
    // The request is flat: its y is our z.
    request.mutable_targetpos()->set_y(target.z);
    request.set_clienttimestamp(std::int64_t(m_LastSendTime));
    request.set_movesequence(RecordRequest());
    WorldManager::GetInstance()->Send(api::client::CLIENT_START_MOVE, request);
}

void MasterMoveComponent::SendStopToServer() {
    if (GmSwitch::IsOn(GmSwitch::showServerPos)) {
        LogDrift();
        FacadeProfiler::StopWatch();
    }
    m_LastSendTime = 0;
    api::scene::InterruptMoveReq request;
    request.set_clienttimestamp(std::int64_t(TimeUtil::GetServerTms()));
    request.set_movesequence(RecordRequest());
    WorldManager::GetInstance()->Send(api::client::CLIENT_INTERRUPT_MOVE, request);
}

/// Answers with its number, which is never 0: that is the server's "no echo".
int MasterMoveComponent::RecordRequest() {
    const int sequence = m_MoveSequence + 1;
    // Kept below the maximum, so that adding 1 cannot overflow: after max - 1 the request gets
    // max, 0 is stored and the next gets 1.
    m_MoveSequence = sequence % std::numeric_limits<int>::max();
    m_MoveQueue.push_back({sequence, GetEntity().GetDisplayPosition()});
    return sequence;
}

Vector3 MasterMoveComponent::GetPositionDifference(const api::scene::AOIMoveNotify& notify) {
    const auto sent = std::ranges::find(m_MoveQueue, notify.movesequence(), &MoveData::sequence);
    if (sent == m_MoveQueue.end()) return {};  // of a request from before a jump: later ones still wait
    // Copied before the erase, which invalidates the iterator. With 4, 5 and 6 waiting, an echo of
    // 5 removes 4 and 5 and leaves 6.
    const Vector3 position = sent->position;
    m_MoveQueue.erase(m_MoveQueue.begin(), sent + 1);
    return OnGround(FromServer(notify.current_pos()) - position);
}

void MasterMoveComponent::LogDrift() const {
    const MoveComponent& move = *GetEntity().Get<MoveComponent>();
    const Vector3 client = move.GetDisplayPosition(), server = move.GetServerPosition();
    const float drift = (client - server).Length();
    // A lag of up to one second's walk is not logged.
    if (drift <= move.GetSpeed()) return;
    XLogger::LogError(Format("sequence: {0}, client: {1}, server: {2}, time: {3}, speed: {4}, diff: {5}",
                             m_MoveSequence + 1, client, server, FacadeProfiler::GetElapsedMs(),
                             move.GetSpeed(), drift));
}

HALCYON_DESCRIBE(MasterMoveComponent) {
    using Self = MasterMoveComponent;
    type.Constructor<GameEntity&>()
        .Property("JoyStickControlAllowed", &Self::IsJoyStickControlAllowed)
        .Method("SetJoyStickControlAllowed", &Self::SetJoyStickControlAllowed)
        .Method("MoveRelative", &Self::MoveRelative)
        .Method("moveToTarget", &Self::moveToTarget)
        .Method("StopMove", &Self::StopMove)
        .Method("SendMoveToServer", &Self::SendMoveToServer)
        .Method("SendStopToServer", &Self::SendStopToServer)
        .Method("GetPositionDifference", &Self::GetPositionDifference);
}

}  // namespace halcyon
