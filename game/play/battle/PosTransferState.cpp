/*
 * Moves an entity in a straight line at a set speed until it reaches its end point, which may
 * itself move with a followed entity. The StartTransfer overloads turn a notify or a skill element
 * into an end, a speed and perhaps an entity to follow; Start stores these and raises the running
 * flag. Tick then advances the position by server time and calls StopTransfer on arrival. While
 * the flag is up, Postpone keeps the latest walk message, which StopTransfer hands to the
 * MoveComponent.
 */
#include "game/play/battle/PosTransferState.h"

#include <algorithm>
#include <utility>

#include "api/client/scene_aoi.pb.h"
#include "api/client/scene_battle.pb.h"
#include "config/ConfigFacade.h"
#include "config/table/ConfigUtil.h"
#include "engine/object/ClassBuilder.h"
#include "framework/time/TimeUtil.h"
#include "game/play/battle/SkillRows.h"
#include "game/play/battle/bullets/BulletType.h"
#include "game/play/entity/GameEntityType.h"
#include "game/play/entity/Ground.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/stage/camera/CameraManager.h"
#include "scripted/messages/ScriptMessage.h"

namespace halcyon {

namespace {

using namespace api::scene;

constexpr float kBlinkSpeed = 40;
constexpr float kThereAlready = 0.001f;

}  // namespace

// The row is read before anything else, so a missing one throws while a running transfer is still
// untouched.
void PosTransferState::StartTransfer(const PosChangeNotify& notify) {
    const SkillAddShowCVO& row =
        Need(GetTable<SkillAddShowCTable>().getByID(notify.add_show_id()), "the add-show of a transfer");
    GameEntity& owner = GetOwner();
    if (owner.IsRelease()) return;
    const Vector3 end(notify.target_x(), 0, notify.target_y());
    float speed = float(notify.speed());
    switch (row.AddType) {
        case BulletType::MarchForward:
        case BulletType::PushForward:
        case BulletType::Leap:
            PlayContinuousAudio(row.audioContinuou);
            break;
        case BulletType::Blink:
            speed = kBlinkSpeed;
            break;
        case BulletType::Chasing:
            owner.Get<MoveComponent>()->changeDisplayDirection(end - owner.GetDisplayPosition());
            break;
        default:
            // The speed in the notify is not used here: right after a Blink such a kind goes on at
            // 40, and as the very first transfer at 20.
            speed = m_Speed;
    }
    // Id 0 means that nobody is followed and the end stays fixed.
    Start(end, speed, notify.target_id() ? Entities().GetEntity(notify.target_id()) : nullptr);
}

void PosTransferState::StartTransfer(const SkillElement& element) {
    Need(FindElement(element.element_id()), "the element of a transfer");
    const auto change = Protocol::Parse<PosChangeElement>(element.bin());
    Start(FromServer(change.target_pos()), float(change.speed()), nullptr);
}

void PosTransferState::StartFrom(const ScriptMessage& source) {
    if (const auto* notify = dynamic_cast<const PosChangeNotify*>(&source.GetMessage()))
        return StartTransfer(*notify);
    StartTransfer(
        Need(dynamic_cast<const SkillElement*>(&source.GetMessage()), "a PosChangeNotify or a SkillElement"));
}

// A new start replaces a running one, sets out from the position now shown, and drops the walk
// message that waited for the old one.
void PosTransferState::Start(Vector3 end, float speed, GameEntity* followed) {
    GameEntity& owner = GetOwner();
    if (owner.IsRelease()) return;
    if (speed <= 0) XLogger::LogError("PosTransfer Speed Error:" + std::to_string(std::int64_t(speed)));
    m_Speed = speed > 0 ? speed : kUsualSpeed;
    m_LastStepTime = TimeUtil::GetServerTms();
    m_CurrentPos = owner.GetDisplayPosition();
    m_TargetPos = end;
    m_TargetEntity = followed;
    m_Postponed = nullptr;
    SetRunning(true);
    // The component gets the end as its server position at once, while the shown position gets
    // there step by step in Tick.
    owner.Get<MoveComponent>()->SetServerPosition(end);
    owner.Get<MoveComponent>()->StopMove();
}

void PosTransferState::Tick() {
    if (!m_IsPosTransfering) return;
    // If the followed entity is gone, the last point taken from it remains the end.
    if (const GameEntity* followed = m_TargetEntity.Get()) m_TargetPos = followed->GetDisplayPosition();
    // The subtraction below is unsigned: a clock set back by 30 ms wraps, reads as -30 after the
    // cast and is raised to 0. The next step then counts from the new time.
    const std::uint64_t now = TimeUtil::GetServerTms();
    // The answer to a ping may set the clock back.
    const auto elapsed = std::max<std::int64_t>(std::int64_t(now - std::exchange(m_LastStepTime, now)), 0);
    // Milliseconds to seconds: at speed 20, 50 ms give a step of 1.
    const float step = m_Speed * float(elapsed) / 1000;
    const Vector3 way = m_TargetPos - m_CurrentPos;
    // A step that would reach or pass the end lands on it. The small minimum ends a transfer that
    // is already there even when no time has passed, and keeps a way of length zero out of
    // Normalized.
    const bool arrives = way.Length() <= std::max(step, kThereAlready);
    m_CurrentPos = arrives ? m_TargetPos : m_CurrentPos + way.Normalized() * step;
    MoveComponent& move = *GetOwner().Get<MoveComponent>();
    move.TransferToPosition({m_CurrentPos.x, move.GetFlyHeight(), m_CurrentPos.z});
    if (arrives) StopTransfer();
}

void PosTransferState::StopTransfer() {
    if (!m_IsPosTransfering) return;
    // The flag falls first, so a Postpone called during the steps below answers false and keeps
    // nothing.
    SetRunning(false);
    StopContinuousAudio();
    MoveComponent& move = *GetOwner().Get<MoveComponent>();
    move.StopMove();
    const auto next = std::exchange(m_Postponed, nullptr);
    if (next && !GetOwner().IsRelease()) move.SyncMoveData(*next);
}

// Keeps a copy, the newest replacing the one before.
bool PosTransferState::Postpone(const AOIMoveNotify& notify) {
    if (m_IsPosTransfering) m_Postponed = std::make_shared<const AOIMoveNotify>(notify);
    return m_IsPosTransfering;
}

void PosTransferState::SetRunning(bool isRunning) {
    m_IsPosTransfering = isRunning;
    if (GetOwner().GetEntityType() == GameEntityType::PlayerRoleEntity)
        CameraManager::GetInstance()->ChangeMotionBlur(isRunning);
}

// Release is bound to StopTransfer, which is why that method checks for a released owner before it
// hands on the walk.
HALCYON_DESCRIBE(PosTransferState) {
    using Self = PosTransferState;
    type.Constructor<GameEntity&>()
        .Property("isPosTransfering", &Self::isPosTransfering)
        .Method("StartTransfer", &Self::StartFrom)
        .Method("Tick", &Self::Tick)
        .Method("StopTransfer", &Self::StopTransfer)
        .Method("Release", &Self::StopTransfer)
        .Method("PlayContinuousAudio", &Self::PlayContinuousAudio)
        .Method("StopContinuousAudio", &Self::StopContinuousAudio);
}

}  // namespace halcyon
