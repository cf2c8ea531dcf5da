/*
 * Moves bullets towards a target that may itself move, optionally swung aside by a curve. Aim
 * stores target, speed and start points before the flight; the load hooks then fix m_BornPos and
 * put the bullet on its way. While it flies, Track refreshes the goal, the straight position
 * m_CurrentPos is advanced and Place draws the effect on it or beside it. An ElementBullet first
 * floats near its caster and gets its target only with Shoot, after which Fly works out its
 * position.
 */
#include "game/play/battle/bullets/HomingBullets.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/battle/BuffEffect.h"
#include "game/play/battle/bullets/BulletFactory.h"
#include "game/play/entity/Ground.h"
#include "game/play/fx/XEffect.h"
#include "game/play/presentation/DisplayComponent.h"

namespace halcyon {
namespace {

constexpr float kLeastDistance = 0.1f, kNoDistance = 0.001f;
constexpr float kTurnShare = 0.7f, kDriftShare = 0.3f;  // of what is left, in a frame

Vector3 GetAimPoint(const GameEntity& entity) {
    return entity.Get<DisplayComponent>() ? entity.GetFightPosition() : entity.GetDisplayPosition();
}

}  // namespace

void HomingBullet::Aim(GameEntity* caster, GameEntity* target, Vector3 start, Vector3 targetPos, float speed,
                       int curve) {
    m_Caster = caster;
    m_Target = target;
    m_Speed = speed;
    m_Curve = curve;
    m_StartPos = caster ? GetAimPoint(*caster) : start;
    m_TargetPos = m_AimPos = m_LastTarget = target ? target->GetDisplayPosition() : targetPos;
    // Place divides by this, so it is kept at 0.1 or more.
    m_OriginDistance = std::max((m_TargetPos - m_StartPos).Length(), kLeastDistance);
    // The sign mirrors the swing for a target on the other side in x; a target at the same x gives
    // 0 and no swing.
    m_CurveFactor = (m_TargetPos.x - m_StartPos.x) / CurveStandardDistance;
}

void HomingBullet::TakeOff() {
    Super::OnLoadComplete();
    m_CurrentDir = (m_TargetPos - m_BornPos).Normalized();
    // Makes up for time already counted: speed 10 and an m_PassTime of 0.2 start it 2 units along
    // the way.
    m_CurrentPos = m_BornPos + m_CurrentDir * (m_Speed * m_PassTime);
}

// Share of the way from m_StartPos to the present aim point: speed 10 after 0.5 seconds over 20
// units gives 0.25. It may fall again when the target moves off. A way of almost no length counts
// as done, which also avoids dividing by zero.
float HomingBullet::GetPercent() const {
    const float distance = (m_AimPos - m_StartPos).Length();
    return distance < kNoDistance ? 1 : Clamp01(m_Speed * m_PassTime / distance);
}

void HomingBullet::Track() {
    const GameEntity* target = FindLiving(m_Target);
    // Without a living target the last points stay, so the bullet flies on to where the target was
    // last seen.
    if (!target) return;
    m_AimPos = GetAimPoint(*target);
    m_LastTarget = DisplayComponent::Locate(*target, BoneEnum::CenterBody);
}

void HomingBullet::OnTick() {
    Track();
    const float percent = GetPercent();
    // A negative start scale turns this off. From 0.5, the size at half the way is 0.75 of the
    // grown scale.
    if (m_StartShrinkScale >= 0) {
        const float scale = GetGrownScale() * Clamp01(Lerp(m_StartShrinkScale, 1, percent));
        m_Effect->SetScale(scale, scale, scale);
    }

    const Vector3 way = m_LastTarget - m_CurrentPos;
    const float step = m_Speed * float(Clock::Step());
    // Speed 10 and a frame of 0.05 seconds make a step of 0.5; with 0.4 left the bullet is set on
    // the goal and not past it. Comparing squares needs no root.
    const bool arrives = way.SquaredLength() <= step * step;
    m_CurrentDir = way.Normalized();
    m_CurrentPos = arrives ? m_LastTarget : m_CurrentPos + m_CurrentDir * step;
    Place(arrives ? 1 : percent);
    if (arrives) Complete();
}

void HomingBullet::Place(float percent) {
    if (m_Curve < 0) {
        m_Effect->SetDirection(m_CurrentDir);
        return m_Effect->SetPosition(m_CurrentPos);
    }
    const float step = m_Speed * float(Clock::Step());
    const Vector3 side = Vector3(m_CurrentDir.z, m_CurrentDir.y, -m_CurrentDir.x) * m_CurveFactor;
    const float now = BulletFactory::EvaluateBulletCurve(m_Curve, percent);
    const float next =
        BulletFactory::EvaluateBulletCurve(m_Curve, Clamp01(percent + step / m_OriginDistance));
    // The heading is the sideways change expected for the next frame plus the forward step, and
    // the effect turns 0.7 of the way to it.
    m_Effect->SetDirection(
        Lerp(m_Effect->getDirection(), side * (next - now) + m_CurrentDir * step, kTurnShare));
    // Only the effect is moved aside. m_CurrentPos stays free of the swing, which therefore
    // doesn't add up from frame to frame.
    m_Effect->SetPosition(m_CurrentPos + side * now);
}

// ---- TrackTargetBullet ----

Ptr<TrackTargetBullet> TrackTargetBullet::New(GameEntity* caster, Vector3 bornOffset, float startShrinkScale,
                                              GameEntity* target, const std::string& effectName, float speed,
                                              Vector3 startPos, Vector3 targetPos, int curve,
                                              const std::string& disappearName, EntityId ownerId) {
    auto* bullet =
        new TrackTargetBullet(startPos, bornOffset, kNoTimeYet, effectName, disappearName, ownerId);
    bullet->m_StartShrinkScale = startShrinkScale;
    bullet->Aim(caster, target, startPos, targetPos, speed, curve);
    return Launch(bullet);
}

void TrackTargetBullet::OnLoadComplete() {
    m_BornPos = getBonePos(m_Caster.Get(), m_TargetPos, m_StartPos);
    TakeOff();
    m_Effect->SetDirection(m_CurrentDir);
    m_Effect->SetPosition(m_CurrentPos);
}

// ---- BuffBullet ----

Ptr<BuffBullet> BuffBullet::New(GameEntity* caster, GameEntity* target, std::uint64_t buffId,
                                float startShrinkScale, const std::string& effectName, float speed,
                                Vector3 startPos, Vector3 targetPos, int curve,
                                const std::string& disappearName, EntityId ownerId) {
    auto* bullet = new BuffBullet(startPos, {}, kNoTimeYet, effectName, disappearName, ownerId);
    bullet->m_BuffId = buffId;
    bullet->m_StartShrinkScale = startShrinkScale;
    bullet->Aim(caster, target, startPos, targetPos, speed, curve);
    return Launch(bullet);
}

void BuffBullet::OnLoadComplete() {
    const GameEntity* caster = FindLiving(m_Caster);
    m_BornPos = caster ? UseUpOrb(*caster) : m_StartPos;
    TakeOff();
}

// Takes an orb from the ring that shows this buff and returns where it was, so the bullet begins
// there. If the buff, ring or orb is missing, the caster's display position serves.
Vector3 BuffBullet::UseUpOrb(const GameEntity& caster) {
    const BuffComponent* buffs = caster.Get<BuffComponent>();
    const BuffEntity* buff = buffs ? buffs->getBuff(m_BuffId) : nullptr;
    auto* ring = dynamic_cast<BulletBuffEffect*>(buff ? buff->getBuffEffect() : nullptr);
    const Ptr<ElementBullet> orb = ring ? ring->TakeOutBullet() : nullptr;
    if (!orb) return caster.GetDisplayPosition();
    orb->Complete();
    return orb->GetCurrentPos();
}

// ---- ElementBullet ----

Ptr<ElementBullet> ElementBullet::New(GameEntity* caster, Vector3 bornOffset, const std::string& effectName,
                                      const std::string& disappearName, EntityId ownerId) {
    const Vector3 position = (caster ? caster->GetDisplayPosition() : Vector3()) + bornOffset;
    auto* orb = new ElementBullet(position, bornOffset, kNoTimeYet, effectName, disappearName, ownerId);
    orb->m_Caster = caster;
    orb->m_CurrentPos = position;
    return Launch(orb);
}

void ElementBullet::OnLoadComplete() {
    if (m_IsShoot) {  // before it was there
        Super::OnLoadComplete();
        m_TotalTime = kNoTimeYet;
        return;
    }
    if (const GameEntity* caster = FindLiving(m_Caster))
        m_CurrentPos = m_BornPos = GetHangPoint(*caster) + m_BornOffset;
    Super::OnLoadComplete();
}

void ElementBullet::Float() {
    if (const GameEntity* caster = FindLiving(m_Caster)) {
        // Closes 0.3 of the gap each time: 10 units away becomes 7, then 4.9.
        m_CurrentPos = Lerp(m_CurrentPos, GetHangPoint(*caster) + m_BornOffset, kDriftShare);
        const bool isInFront = m_BornOffset.z < 0;
        if (const DisplayComponent* display = caster->Get<DisplayComponent>())
            m_Effect->UpdateSortingOrder(display->GetSortingOrder() + (isInFront ? 1 : -1));
    }
    m_Effect->SetPosition(m_CurrentPos);
}

void ElementBullet::Shoot(GameEntity* target, Vector3 targetPos, float speed, int curve,
                          const std::string& disappearName) {
    if (IsReleased()) return;
    Aim(FindLiving(m_Caster), target, m_CurrentPos, targetPos, speed, curve);
    m_DisappearName = disappearName;
    // Fly starts from where the orb floats now, and m_PassTime from 0 so that the time spent
    // floating doesn't count as flight.
    m_BornPos = m_CurrentPos;
    m_PassTime = 0;
    m_TotalTime = kNoTimeYet;
    m_IsShoot = true;
}

void ElementBullet::Fly() {
    Track();
    const float percent = GetPercent();
    // Interpolated from m_BornPos, not stepped: at 0.25 the orb is a quarter of the way to
    // wherever the target is now.
    m_CurrentPos = Lerp(m_BornPos, m_LastTarget, percent);
    m_CurrentDir = OnGround(m_LastTarget - m_CurrentPos).Normalized();
    if (percent >= 1)
        Complete();
    else if (m_Curve >= 0)
        Place(percent);
    else
        m_Effect->SetPosition(m_CurrentPos);
}

HALCYON_DESCRIBE(HomingBullet) {
    type.Constant("CurveStandardDistance", CurveStandardDistance);
}
HALCYON_DESCRIBE(TrackTargetBullet) {
    type.Factory(&New);
}
HALCYON_DESCRIBE(BuffBullet) {
    type.Factory(&New);
}
HALCYON_DESCRIBE(ElementBullet) {
    type.Factory(&New)
        .Method("SetBornOffset", &ElementBullet::SetBornOffset)
        .Method("GetCurrentPos", &ElementBullet::GetCurrentPos)
        .Method("Shoot", &ElementBullet::Shoot);
}

}  // namespace halcyon
