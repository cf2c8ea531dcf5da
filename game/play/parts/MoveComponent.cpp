/*
 * Moves an entity toward a target, a flight height and a centre of attraction, and reconciles it
 * with the server. Targets enter through HeadFor(); OnTick() then advances by elapsed time and on
 * arrival asks the path or the next-point callback for more. Announcements can lead back into this
 * class, so m_Orders counts orders, and a method compares it before and after to see whether its
 * own still holds. A path ends through LeavePath(), which reports the reason once to whoever began
 * it.
 */
#include "game/play/parts/MoveComponent.h"

#include <utility>

#include "api/client/scene_aoi.pb.h"
#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/log/XLogger.h"
#include "framework/modules/ModuleManager.h"
#include "framework/time/TimeFacade.h"
#include "game/play/battle/ActorSkillComponent.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/battle/FightUtil.h"
#include "game/play/entity/Ground.h"
#include "game/play/kinds/PlayerRoleEntity.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/MasterMoveComponent.h"
#include "game/play/parts/Movement.h"
#include "game/play/parts/RideComponent.h"
#include "game/play/world/GameInputManager.h"
#include "game/play/world/SceneModule.h"
#include "game/stage/navigation/PathFindingManager.h"
#include "game/stage/navigation/PathSeeker.h"
#include "scripted/messages/ConvertMessage.h"

namespace halcyon {

namespace {

using api::scene::AOIMoveNotify;

// A correction of 1.0 is thus spread as 0.05 over each of twenty steps.
constexpr int kCorrectionSteps = 20;
// Per update, not per second: from 0 to 1 takes five updates.
constexpr float kHeightStep = 0.2f;
constexpr float kPatienceSeconds = 1;  // before a wall
/// When the server has it standing farther ahead than this, it still walks there.
constexpr float kWalkUpDistance = 0.5f;

bool IsLongerThan(float length, Vector3 way) {
    return way.SquaredLength() > length * length;
}

bool IsWayFree(GameEntity* walker, Vector3 from, Vector3 to) {
    const Ptr<SceneModule> scene = Module<SceneModule>();
    return !scene || scene->CheckObstacleWall(walker, from, to);
}

}  // namespace

MoveComponent::MoveComponent(GameEntity& entity)
    : PlacePart(entity), m_IsOwnPlayer(entity.As<PlayerRoleEntity>()) {
    m_Position = DefaultPos;
}

// ---- The server's word ------------------------------------------------------------------------------------

void MoveComponent::CopyServerState(const AOIMoveNotify& notify) {
    // Only the server's side is stored; the shown position changes in SyncServerData() or by
    // walking. Wake() is needed because OnTick() may be resting, and a new attraction alone is
    // reason to move.
    m_ServerPosition = FromServer(notify.current_pos());
    m_ServerDirection = FromServer(notify.dir());
    m_Speed = notify.speed();
    m_AttractionSpeed = notify.attraction_speed();
    m_AttractionPos = FromServer(notify.attraction_center());
    Wake();
}

void MoveComponent::InitMoveData(const AOIMoveNotify& notify) {
    if (!notify.has_current_pos()) return;
    CopyServerState(notify);
    SyncServerData();
    if (notify.is_moving() && notify.has_target_pos()) MoveToTargetPosition(FromServer(notify.target_pos()));
}

void MoveComponent::InitMoveData(Vector3 position, Vector3 direction, float speed) {
    m_ServerPosition = OnGround(position);
    m_ServerDirection = OnGround(direction);
    m_Speed = speed;
    // No notify means no centre of attraction; an older pull would otherwise go on.
    m_AttractionSpeed = 0;
    SyncServerData();
}

void MoveComponent::SyncMoveData(const AOIMoveNotify& notify) {
    if (!notify.has_current_pos()) return;
    const bool isEcho = m_IsOwnPlayer && notify.movesequence() >= 1;
    // While it is carried somewhere, an order waits. An echo tells of the time before.
    auto* skills = GetEntity().Get<ActorSkillComponent>();
    if (skills && (isEcho ? skills->IsPosTransfering() : skills->Postpone(notify))) return;
    CopyServerState(notify);
    if (isEcho) {
        MasterMoveComponent& requests = *GetEntity().As<PlayerRoleEntity>()->Get<MasterMoveComponent>();
        // The difference belongs to the position at the time of the request, not to the present
        // one. At speed 5 a difference of 3 is worked off in twenty steps, while one of 6 causes a
        // jump, which clears it.
        m_ServerPositionDifference = requests.GetPositionDifference(notify);
        m_CorrectCount = 0;
        // On a slow line he has walked on since he asked, which is no error.
        if (IsLongerThan(GetSpeed(), m_ServerPositionDifference)) SyncServerData();
    } else if (IsNeedSyncServerData()) {
        SyncServerData();
    }
    // On a path he chooses the next point himself, and an echo must not replace it with an older
    // target.
    const bool leads = isEcho && IsOnPath();
    if (!m_SyncServerMoveData || leads || IsDead(GetEntity())) return;

    // Moving without a target changes nothing. For one who stands on the server, the lead is
    // measured along its direction: 2 ahead it walks up, 0.3 ahead or 1 behind it stops where it
    // is.
    if (notify.is_moving()) {
        if (notify.has_target_pos()) MoveToTargetPosition(FromServer(notify.target_pos()));
    } else if (Dot(m_ServerPosition - m_Position, m_ServerDirection) > kWalkUpDistance) {
        MoveToTargetPosition(m_ServerPosition);
    } else {
        StopMove();
    }
}

bool MoveComponent::IsNeedSyncServerData() const {
    return IsLongerThan(GetSpeed(), OnGround(m_ServerPosition - m_Position));
}

void MoveComponent::SyncServerData() {
    UpdatePositionInfo(m_ServerPosition);
    changeDisplayDirection(m_ServerDirection);
    AnnounceJump();
}

/// What there was to make up for lies behind it.
void MoveComponent::AnnounceJump() {
    m_ServerPositionDifference = {};
    Announce(GetEntity(), Movement::Jump);
}

// ---- Orders -----------------------------------------------------------------------------------------------

bool MoveComponent::MoveToTargetPosition(Vector3 target, bool isJoyStickControl) {
    // HeadFor() sets the new target before the old path is left, so that an order from the path's
    // end callback is the later one. The answer is then false, and the caller sends nothing for
    // this one.
    if (!HeadFor(target, isJoyStickControl)) return false;
    const unsigned orders = m_Orders;
    LeavePath(WalkEnd::Stopped);  // who hears of it may give the next order
    return orders == m_Orders;
}

// Sets a target without leaving the path, which is why path points come through here as well.
bool MoveComponent::HeadFor(Vector3 target, bool isJoyStickControl) {
    const Vector3 direction = target - m_Position;
    m_IsJoyStickControl = isJoyStickControl;
    const unsigned orders = m_Orders;
    // Also before the first step, or one who is sent on in every frame would never take it.
    if (m_IsMoving || HasTarget()) UpdateMovePosition();
    // A listener to that last step has ordered something newer, which this one must not override.
    if (orders != m_Orders) return false;
    ++m_Orders;
    // Time spent standing must not count: after 10 seconds at speed 5 the first step would be 50
    // long.
    m_LastMoveTime = Clock::UnscaledTime();
    m_TargetPosition = target;
    m_TargetReached = false;
    Wake();
    // Set before the turn, so its listeners can tell it from other turns; changeDisplayDirection()
    // takes it back.
    m_IsChangeDirByMove = true;
    changeDisplayDirection(direction);
    return true;
}

void MoveComponent::StopMove() {
    Stand();
    LeavePath(WalkEnd::Stopped);
}

void MoveComponent::Stand() {
    if (m_IsMoving) UpdateMovePosition();
    // Counts as an order, so a Walk() or HeadFor() in progress sees that its target is void.
    ++m_Orders;
    m_TargetReached = true;
    UpdateMoveStatus(false);
}

void MoveComponent::SetMoveToNextPointFunc(Callback<bool()> next) {
    if (!IsRelease()) m_MoveToNextPointFunc = std::move(next);
}

void MoveComponent::TransferToPosition(Vector3 position) {
    Stand();
    // The height is taken over separately, as UpdatePositionInfo() stores the ground position. The
    // path is left last: an order from its callback then starts at the new place and is not
    // undone.
    m_CurrentHeight = position.y;
    UpdatePositionInfo(position);
    AnnounceJump();
    LeavePath(WalkEnd::Stopped);
}

void MoveComponent::changeDisplayDirection(Vector3 direction) {
    m_DisplayDirection = OnGround(direction);
    Announce(GetEntity(), Movement::Turn);
    m_IsChangeDirByMove = false;
}

void MoveComponent::ChangeSpeed(float speed) {
    if (speed <= 0) XLogger::LogError("can not ChangeSpeed<=0");
    m_Speed = speed;
}

void MoveComponent::FlyToHeight(float height) {
    m_FlyHeight = height;
    m_HeightReached = false;
    Wake();
}

void MoveComponent::ReturnTo(Height before) {
    // If the height told is still the same, it returns to where it rested: told 3 and rest 2.4
    // give 2.4. If 5 has been told since, it goes to 5.
    TransferToPosition({m_Position.x, before.told == m_FlyHeight ? before.rest : m_FlyHeight, m_Position.z});
}

void MoveComponent::UpdatePositionInfo(Vector3 position) {
    m_Position = OnGround(position);
}

void MoveComponent::UpdateMoveStatus(bool isMoving) {
    if (std::exchange(m_IsMoving, isMoving) == isMoving) return;
    Announce(GetEntity(), isMoving ? Movement::Start : Movement::End);
}

Vector3 MoveComponent::getModifyedPosition(Vector3 position) const {
    return OnGround(position);
}

bool MoveComponent::CanMove() const {
    return m_CanMove && !(m_IsOwnPlayer && GameInputManager::GetInstance()->ForbidOperation);
}

bool MoveComponent::IsFree() const {
    const GameEntity& entity = GetEntity();
    const auto* ride = entity.Get<RideComponent>();
    if (!CanMove() || (ride && ride->IsRide())) return false;
    const BuffComponent* buffs = entity.Get<BuffComponent>();
    if (buffs && buffs->IsHeld()) return false;
    const ActorStateComponent* states = entity.Get<ActorStateComponent>();
    if (states && !states->IsStateCanMove()) return false;
    ActorSkillComponent* skills = entity.Get<ActorSkillComponent>();
    return !skills || skills->CanMove();  // last: this may break off a cast
}

// ---- Paths ------------------------------------------------------------------------------------------------

void MoveComponent::WalkPath(Vector3 target, int traversableTags, WhenEnded ended) {
    // Tells the former walk's owner first; should the entity be released by then, the new owner is
    // told Gone at once.
    LeavePath(WalkEnd::Replaced);
    if (IsRelease()) return ended(WalkEnd::Gone);
    // Or the wait of the former path would count against this one.
    m_SecondsHeldUp = 0;
    PathFindingManager& ground = *PathFindingManager::GetInstance();
    m_Path = ground.GetSeeker();
    m_WhenEnded = std::move(ended);
    m_Path->SetTraversableTags(traversableTags >= 1 ? traversableTags : ground.GetMapFilterFlag());
    m_Path->SearchPath(m_Position, target, {this, &MoveComponent::OnPathFound});
}

void MoveComponent::LeavePath(WalkEnd how) {
    if (!m_Path) return;
    // Both members are emptied before the callback runs, so it may begin another path and is
    // called only once.
    PathFindingManager::GetInstance()->ReleaseSeeker(std::exchange(m_Path, nullptr));
    std::exchange(m_WhenEnded, nullptr)(how);
}

void MoveComponent::OnPathFound() {
    HeadForNextPoint();
    if (m_IsOwnPlayer)
        GlobalEventListener::DispatchEvent(GlobalEventDefine::OnMasterAutoPathComplete, FindEntity());
}

bool MoveComponent::HeadForNextPoint() {
    if (!m_Path->IsValid()) return false;  // still being searched
    if (m_Path->CompletedAllPoints()) {
        // Left to the end of the frame; until then m_Path stays, and OnPathEnd() checks it again.
        TimeFacade::CallEndOfFrame({this, &MoveComponent::OnPathEnd});
        return false;
    }
    m_Path->ChangeToNextPoint();
    const Vector3 point = m_Path->GetCurrentPoint();
    // HeadFor() and not MoveToTargetPosition(), which would leave the path. If a newer order came,
    // this point is not sent.
    if (HeadFor(point, false) && m_IsOwnPlayer)
        GetEntity().As<PlayerRoleEntity>()->Get<MasterMoveComponent>()->SendMoveToServer(point);
    return true;
}

/// Unless another one has begun since.
void MoveComponent::OnPathEnd() {
    // A search without result also gets here as valid with all points done; IsGetPath() tells it
    // from an arrival.
    if (m_Path && m_Path->IsValid() && m_Path->CompletedAllPoints())
        LeavePath(m_Path->IsGetPath() ? WalkEnd::Arrived : WalkEnd::NoWay);
}

std::optional<std::vector<Vector3>> MoveComponent::GetPath() const {
    if (!m_Path) return std::nullopt;
    return m_Path->GetPath();
}

void MoveComponent::OnRelease() {
    m_MoveToNextPointFunc = nullptr;
    LeavePath(WalkEnd::Gone);
}

// ---- Advancing --------------------------------------------------------------------------------------------

void MoveComponent::OnTick(float) {
    if (m_TargetReached && m_HeightReached && m_AttractionSpeed <= 0) return Rest();
    const bool arrives = UpdateMovePosition();
    // CalcMovePosition() tests only the own player against walls, so only his paths are given up.
    if (m_Path && m_SecondsHeldUp > kPatienceSeconds) return GiveUpPath();
    if (!arrives) return;
    // Set before the next point is asked for, so that HeadFor() no longer walks toward the old
    // target and can clear the flag for the new one.
    m_TargetReached = true;
    if (!(m_Path ? HeadForNextPoint() : m_MoveToNextPointFunc())) Stand();
}

/// A wall that the server has put up may stand for long.
void MoveComponent::GiveUpPath() {
    Stand();
    LeavePath(WalkEnd::NoWay);
}

/// True when it has arrived at its target.
bool MoveComponent::UpdateMovePosition() {
    const bool hasRisen = UpdateHeight();
    if (!m_TargetReached) return Walk();
    // A walk announces its step itself, and the new height goes with it.
    if (hasRisen) Announce(GetEntity(), Movement::Step);
    if (m_AttractionSpeed > 0) FollowAttraction();
    return false;
}

bool MoveComponent::UpdateHeight() {
    if (m_HeightReached) return false;
    m_CurrentHeight = MoveToward(m_CurrentHeight, m_FlyHeight, kHeightStep);
    m_HeightReached = Near(m_CurrentHeight, m_FlyHeight);
    return true;
}

/// One that stands is drawn in at its own speed.
void MoveComponent::FollowAttraction() {
    const Vector3 way = OnGround(m_AttractionPos - m_Position);
    const Vector3 step = way.Normalized() * (GetSpeed() * float(Clock::Step()));
    const Vector3 end = way.SquaredLength() <= step.SquaredLength() ? m_AttractionPos : m_Position + step;
    if (IsWayFree(FindEntity(), m_Position, end)) StepTo(end);
}

bool MoveComponent::Walk() {
    const double now = Clock::UnscaledTime();
    const float elapsed = float(now - std::exchange(m_LastMoveTime, now));
    // A second call at the same time moves nothing; orders can cause such calls.
    if (elapsed <= 0) return false;
    Vector3 position;
    const bool arrives = CalcMovePosition(elapsed, position);
    const unsigned orders = m_Orders;
    StepTo(arrives ? m_TargetPosition : position);
    if (orders != m_Orders) return false;
    if (!arrives) UpdateMoveStatus(true);
    return arrives;
}

/// True when the step reaches the target.
bool MoveComponent::CalcMovePosition(float elapsed, Vector3& position) {
    const Vector3 way = OnGround(m_TargetPosition - m_Position);
    const Vector3 step = way.Normalized() * (GetSpeed() * elapsed);
    // At speed 5 a tenth of a second covers 0.5: 0.3 left is an arrival, 2 left is not. A way too
    // short to have a direction counts as arrived, or the walk could go on without end.
    const bool arrives = step.SquaredLength() >= way.SquaredLength() || way.Normalized() == Vector3();
    const bool isPulled = m_AttractionSpeed > 0;

    position = arrives && !isPulled ? m_TargetPosition : m_Position + step;
    if (isPulled)
        position += OnGround(m_AttractionPos - m_Position).Normalized() * (m_AttractionSpeed * elapsed);
    // Others follow the server's word, so neither correction nor walls apply to them.
    if (!m_IsOwnPlayer) return arrives;

    // An arrival without pull takes no correction, to end exactly on the target.
    if ((isPulled || !arrives) && m_CorrectCount < kCorrectionSteps) {
        position += m_ServerPositionDifference / kCorrectionSteps;
        ++m_CorrectCount;
    }
    // Tested after pull and correction, as these can lead into a wall too.
    if (IsWayFree(FindEntity(), m_Position, position)) {
        m_SecondsHeldUp = 0;
        return arrives;
    }
    // He stays and has not arrived; the time adds up until OnTick() gives up a path after one
    // second.
    m_SecondsHeldUp += elapsed;
    position = m_Position;
    return false;
}

void MoveComponent::StepTo(Vector3 position) {
    UpdatePositionInfo(position);
    Announce(GetEntity(), Movement::Step);
}

HALCYON_DESCRIBE(MoveComponent) {
    using Self = MoveComponent;
    type.Constructor<GameEntity&>()
        .Constant("DefaultPos", DefaultPos)
        .Property("displayPosition", &Self::GetDisplayPosition)
        .Property("displayDirection", &Self::GetDisplayDirection)
        .Property("serverPosition", &Self::GetServerPosition)
        .Property("Speed", &Self::GetSpeed)
        .Property("FlyHeight", &Self::GetFlyHeight)
        .Property("IsMoving", &Self::IsMoving)
        .Property("IsJoyStickControl", &Self::IsJoyStickControl)
        .Property("IsChangeDirByMove", &Self::IsChangeDirByMove)
        .Property("NavTagId", &Self::GetNavTagId)
        .Property("NavAreaID", &Self::GetNavAreaID)
        .Property("CanMove", &Self::CanMove)
        .Method("InitMoveData", Overload<const AOIMoveNotify&>(&Self::InitMoveData))
        .Method("MoveToTargetPosition", &Self::MoveToTargetPosition, false)
        .Method("SyncMoveData", &Self::SyncMoveData)
        .Method("SyncServerData", &Self::SyncServerData)
        .Method("IsNeedSyncServerData", &Self::IsNeedSyncServerData)
        .Method("SetServerPosition", &Self::SetServerPosition)
        .Method("SetSyncServerMoveData", &Self::SetSyncServerMoveData)
        .Method("MoveRelative", &Self::MoveRelative)
        .Method("StopMove", &Self::StopMove)
        .Method("SetMoveToNextPointFunc", &Self::SetMoveToNextPointFunc)
        .Method("TransferToPosition", &Self::TransferToPosition)
        .Method("changeDisplayDirection", &Self::changeDisplayDirection)
        .Method("ChangeSpeed", &Self::ChangeSpeed)
        .Method("FlyToHeight", &Self::FlyToHeight)
        .Method("UpdatePositionInfo", &Self::UpdatePositionInfo)
        .Method("UpdateMoveStatus", &Self::UpdateMoveStatus)
        .Method("getModifyedPosition", &Self::getModifyedPosition)
        .Method("ForbidMove", &Self::ForbidMove)
        .Method("ResumeMove", &Self::ResumeMove);
}

}  // namespace halcyon
