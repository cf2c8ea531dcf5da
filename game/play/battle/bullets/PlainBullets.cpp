/*
 * Moves three simple kinds of bullet: one stands still, one copies an entity's display position,
 * one flies straight. The factories fill in their fields before Launch, because for the own player
 * loading finishes inside that call and OnLoadComplete already reads them. From then on the base
 * class's Tick counts the time and calls OnTick.
 */
#include "game/play/battle/bullets/PlainBullets.h"

#include "engine/object/ClassBuilder.h"
#include "game/play/entity/Ground.h"
#include "game/play/fx/XEffect.h"

namespace halcyon {

static constexpr float kOvershoot = 0.5f;

Ptr<SimpleEffectBullet> SimpleEffectBullet::New(Vector3 bornPos, float totalTime,
                                                const std::string& effectName,
                                                const std::string& disappearName, EntityId ownerId) {
    return Launch(new SimpleEffectBullet(bornPos, {}, totalTime, effectName, disappearName, ownerId));
}

// ---- FollowTargetBullet ----

Ptr<FollowTargetBullet> FollowTargetBullet::New(GameEntity* target, float totalTime,
                                                const std::string& effectName,
                                                const std::string& disappearName, EntityId ownerId) {
    const Vector3 position = target ? target->GetDisplayPosition() : Vector3();
    auto* bullet = new FollowTargetBullet(position, {}, totalTime, effectName, disappearName, ownerId);
    bullet->m_Target = target;
    return Launch(bullet);
}

void FollowTargetBullet::OnLoadComplete() {
    Super::OnLoadComplete();
    // Loading may end well after New took the position, so it moves to where the target is now.
    OnTick();
}

void FollowTargetBullet::OnTick() {
    if (const GameEntity* target = FindLiving(m_Target)) m_Effect->SetPosition(target->GetDisplayPosition());
}

// ---- DirectionMoveBullet ----

Ptr<DirectionMoveBullet> DirectionMoveBullet::New(GameEntity* caster, Vector3 bornOffset, Vector3 targetPos,
                                                  float speed, float totalTime, const std::string& effectName,
                                                  const std::string& disappearName, EntityId ownerId,
                                                  Vector3 startPos) {
    auto* bullet =
        new DirectionMoveBullet(startPos, bornOffset, totalTime, effectName, disappearName, ownerId);
    bullet->m_Caster = caster;
    bullet->m_TargetPos = targetPos;
    // A speed of 0 or less leaves the default of 1, as it would never reach its end otherwise.
    if (speed > 0) bullet->m_Speed = speed;
    return Launch(bullet);
}

void DirectionMoveBullet::OnLoadComplete() {
    // The hang bone comes from the loaded effect, and the base class places that effect at
    // m_BornPos, so this stands between the two.
    m_BornPos = getBonePos(m_Caster.Get(), m_TargetPos, m_BornPos);
    m_Direction = OnGround(m_TargetPos - m_BornPos).Normalized();
    if (m_Direction == Vector3()) m_Direction = {0, 0, 1};
    Super::OnLoadComplete();
    m_Effect->SetDirection(m_Direction);
    m_Effect->setActive(false);  // one that is late must not flash up at its start
}

void DirectionMoveBullet::OnTick() {
    if (m_IsMoveEnd) return;
    // Reckoned from the whole time, loading included: at speed 10, one that is 0.3 s late first
    // shows 3 units out.
    const Vector3 position = m_BornPos + m_Direction * (m_Speed * m_PassTime);
    m_Effect->SetPosition(position);
    m_Effect->setActive(true);
    // The product is the way still to go, negative past the target: with the target 5 ahead, it
    // ends after 5.5.
    m_IsMoveEnd = Dot(m_TargetPos - position, m_Direction) <= -kOvershoot;
    if (m_IsMoveEnd && m_AutoComplete) Complete();
}

HALCYON_DESCRIBE(SimpleEffectBullet) {
    type.Factory(&New);
}
HALCYON_DESCRIBE(FollowTargetBullet) {
    type.Factory(&New);
}
HALCYON_DESCRIBE(DirectionMoveBullet) {
    type.Factory(&New).Method("SetAutoComplete", &DirectionMoveBullet::SetAutoComplete);
}

}  // namespace halcyon
