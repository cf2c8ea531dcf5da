/*
 * Turns an entity's movement, facing and state into what its actor shows. Move events copy the
 * entity's position onto the actor while m_IsSyncDisplay holds. Directions are reduced to left or
 * right as the camera sees them and kept in m_DisplayDirection, which outlasts a spin. PlayLoop
 * picks the looping animation from death, movement and the active state, and the timer of
 * gotoIdleAfter leads back to it once a single animation is over.
 */
#include <utility>

#include "config/table/ConfigUtil.h"
#include "framework/math/CoordinateUtil.h"
#include "framework/transform/GameView.h"
#include "game/play/battle/ActorSkillComponent.h"
#include "game/play/battle/FightUtil.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/parts/states/BasicStates.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/stage/avatar/AvatarObject.h"
#include "game/stage/avatar/MotionAnim.h"
#include "game/stage/avatar/Mount.h"
#include "game/stage/avatar/RotateAnimation.h"
#include "game/stage/camera/CameraManager.h"

namespace halcyon {

static constexpr int kBodyTrack = 0;

// ---- Movement ----

void DisplayComponent::OnStartMove() {
    if (ActorStateComponent* states = GetEntity().Get<ActorStateComponent>()) states->OnStartMove();
}

void DisplayComponent::OnEndMove() {
    if (ActorStateComponent* states = GetEntity().Get<ActorStateComponent>()) states->OnEndMove();
}

void DisplayComponent::OnMoving() {
    UpdatePosition(GetPosition());
}

// The camera jumps after the actor has been placed. It does so for a followed entity even when
// UpdatePosition returned early.
void DisplayComponent::OnSyncDisplayPos() {
    UpdatePosition(GetPosition());
    if (IsCameraFollow) CameraManager::GetInstance()->JumpWith(FindEntity());
}

void DisplayComponent::OnChangeDisplayDir() {
    if (m_IsSyncDisplay) TryChangeFaceTo(GetEntity().GetForward());
}

// An entity that has an actor and is synced must own a MoveComponent, since its fly height is read
// without a test.
void DisplayComponent::UpdatePosition(Vector3 position) {
    const Ref<Actor> actor = m_Actor.Get();
    if (!actor || !m_IsSyncDisplay) return;
    actor->SetPosition(position);
    actor->SetFlyHeight(GetEntity().Get<MoveComponent>()->GetFlyHeight());
}

// ---- Facing ----

void DisplayComponent::TryChangeFaceTo(Vector3 direction) {
    const GameEntity& entity = GetEntity();
    const ActorSkillComponent* skills = entity.Get<ActorSkillComponent>();
    // While a skill locks the direction, walking must not turn the actor. The state component gets
    // the direction instead, to settle whether it runs backwards, and m_DisplayDirection stays as
    // it was.
    if (skills && skills->IsLockDirection() && entity.Get<MoveComponent>()->IsChangeDirByMove())
        return entity.Get<ActorStateComponent>()->SetRunBackwords(direction.x, direction.z);
    ChangeFaceTo(direction);
    // Once the actor may turn freely again, it no longer has to run backwards; the flag spares the
    // avatar a call on each turn.
    if (m_IsAnimationBackwards) SetActionBackwards(false);
}

void DisplayComponent::ChangeFaceTo(Vector3 direction) {
    // A zero direction has no side, so the facing stays.
    if (Near(direction, {})) return;
    const Ref<Camera> camera = GameView::GetWorldCamera();
    const float toRight =
        (camera ? CoordinateUtil::DirectionFromWorldToCameraY(camera, direction) : direction).x;
    // Just the sideways part counts. Without a camera the world's x is taken: (-0.3, 0, 5) gives
    // -0.3 and so Left. Exactly 0, straight towards or away from the view, keeps the old facing
    // instead of flipping it.
    if (toRight != 0) ChangeFaceTo(toRight > 0 ? FacingDir::Right : FacingDir::Left);
}

void DisplayComponent::ChangeFaceTo(FacingDir dir) {
    m_DisplayDirection = dir;
    // A playing spin turns the actor itself, so it is told where to finish, and neither actor nor
    // mount is turned here. The direction is stored before this return because StopSpin needs it
    // to catch up.
    if (m_Spin && m_Spin->isPlaying()) return m_Spin->ChangeFinaleDirection(dir);
    if (m_Actor) m_Actor->FaceTo(dir);
    m_Mount->ChangeDirection(dir);
}

void DisplayComponent::SetActionBackwards(bool isBackwards) {
    // The flag changes together with the avatar; without an actor it must not claim a reversal
    // that nobody shows.
    if (!m_Actor) return;
    m_IsAnimationBackwards = isBackwards;
    m_Actor->Avatar().SetActionBackwards(kBodyTrack, isBackwards);
}

void DisplayComponent::SetAimBoneAt(Vector3 position) {
    if (m_Actor && m_Actor->actorType() == ActorType::Player)
        m_Actor->Avatar().SetBonePosition(BoneEnum::Aim, position);
}

// ---- Animation ----

bool DisplayComponent::PlayBody(const AnimationParam& request, bool isForced) {
    if (!m_Actor) return false;
    // A return to idle still pending from an earlier animation would cut the new one short.
    stopGotoIdleTimer();
    return isForced ? m_Actor->PlayAnimationForce(request) : m_Actor->PlayAnimationWeak(request);
}

void DisplayComponent::PlayUpperAnimation(const AnimationParam& request) {
    m_IsAiming = false;  // and who stops that does not stop this
    if (m_Actor) m_Actor->PlayUpperAnimation(request);
}

void DisplayComponent::PlayFaceAnimation(const AnimationParam& request) {
    if (m_Actor) m_Actor->Avatar().PlayFaceAnimation(request);
}

void DisplayComponent::ClearSpecialAnimation() {
    if (m_Actor) m_Actor->ClearUpperAnimation();
    StopSpin();
}

void DisplayComponent::StopSpin() {
    if (!m_Spin || !m_Spin->isPlaying()) return;
    m_Spin->stopAnimation();
    m_Mount->ChangeDirection(m_DisplayDirection);  // it has missed the turns meanwhile
}

std::string DisplayComponent::GetCurrentAnimName() const {
    return m_Actor ? m_Actor->GetAnimationName() : std::string();
}

float DisplayComponent::GetAnimationSeconds(const std::string& name) const {
    return m_Actor ? m_Actor->GetAnimationSeconds(name) : 0;
}

std::string DisplayComponent::GetIdleName() const {
    return MotionAnim::getIdle();
}

// The order decides: the dead get an empty name, for which PlayLoop plays nothing and so leaves
// the last pose alone. Then comes running, then the loop of the active state, then idle.
std::string DisplayComponent::GetLoopName() const {
    const GameEntity* entity = FindEntity();
    if (!entity || IsLyingDead()) return {};
    const ActorStateComponent* states = entity->Get<ActorStateComponent>();
    if (!states) return GetIdleName();
    // An active BuffAnimationState keeps its own loop even while the entity moves.
    if (entity->Get<MoveComponent>()->IsMoving() && !states->FindActive<BuffAnimationState>())
        return GetRunName();
    // A rider ignores the loop of its state and falls through to idle.
    const EntityState* state = IsMounting() ? nullptr : states->FindActive<EntityState>();
    const std::string task = state ? state->GetLoopName() : std::string();
    // GetIdleName is virtual, so here each kind's own idle, such as a monster's mood, comes in.
    return CanPlay(task) ? task : GetIdleName();
}

bool DisplayComponent::IsLyingDead() const {
    return IsDead(GetEntity());
}

bool DisplayComponent::CanPlay(const std::string& animation) const {
    return !TableUtil::isEmptyString(animation);
}

std::string DisplayComponent::GetRunName() const {
    return MotionAnim::getRun();
}

int DisplayComponent::GetDisplayJobId() const {
    const GameEntity* entity = FindEntity();
    return entity ? entity->jobId : 0;
}

void DisplayComponent::PlayLoop() {
    if (const std::string name = GetLoopName(); !name.empty()) PlayAnimationWeak({name, true});
}

// ---- The return to idle ----

void DisplayComponent::gotoIdleAfterAnim(const std::string& name) {
    // Without an actor the length would come out as 0 and the loop would be asked for at once, so
    // no timer is started.
    if (m_Actor) gotoIdleAfter(GetAnimationSeconds(name));
}

void DisplayComponent::gotoIdleAfter(float seconds) {
    // At most one return is pending: the newest request replaces the one before.
    stopGotoIdleTimer();
    m_GoingToIdle = CallLater(seconds, {this, &DisplayComponent::PlayLoop});
}

}  // namespace halcyon
