/*
 * Keeps one pooled effect placed in the world, standing free or hanging on a bone of a display.
 * Position, direction and scale are stored first, and Place alone turns them into the node's local
 * transform, so values given before the instance arrives are not lost. OnArrived and hangEffect
 * take the same path: Turn for the yaw, Attach for the parent, then ApplyExtras, which rolls the
 * random parts and ends in Place. Tick ages the effect, takes it off its bearer when due and
 * releases it at the end.
 */
#include "game/play/fx/XEffect.h"

#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Renderer.h"
#include "engine/tween/Tweens.h"
#include "framework/log/XLogger.h"
#include "game/play/entity/Ground.h"
#include "game/play/fx/SceneRoot.h"
#include "game/play/fx/Yaw.h"
#include "game/play/presentation/DisplayComponent.h"

namespace halcyon {

static constexpr float kLongestLifeTime = 100;

XEffect::XEffect(std::string effectPath, Callback<void()> onLoaded)
    : Super(std::move(effectPath), std::move(onLoaded)) {}
XEffect::~XEffect() = default;

// ---- Life ----

void XEffect::OnArrived(SceneObject& instance) {
    Adopt(instance);
    if (const Ref<EffectFx> settings = getResource()) m_UnhangTime = settings->unhangTime;
    Turn(m_Direction);
    Attach();
    ApplyExtras();
    if ((m_AutoDestroy && m_LifeTime <= 0) || m_LifeTime > kLongestLifeTime)
        XLogger::LogError(Format("元素效果时间错误,totalTime:{0} ，{1}", m_LifeTime, getEffectPath()));
}

void XEffect::Tick() {
    // Only an effect that ends by itself gets past this, so the unhang time has no effect on the
    // others.
    if (!Age()) return;
    ShowTimeLeft();
    // This is asked again on each later tick; unHang returns at once when nothing is followed any
    // more.
    if (m_UnhangTime > 0 && m_UnhangTime <= m_Age) unHang();
    if (IsOver()) Release();
}

void XEffect::OnRelease() {
    Unbind();
    m_Attacker = nullptr;
}

// ---- Placement ----

void XEffect::SetPosition(Vector3 position) {
    m_Position = position;
    // Place prefers the spot to the position, so a spot left here would hide the new value.
    m_Spot.reset();
    ApplyExtras();
}

Vector3 XEffect::GetPosition() const {
    const Ref<Transform> node = GetNode();
    return node ? node->GetPosition() : m_Position;
}

void XEffect::SetDirection(Vector3 direction) {
    m_Direction = OnGround(direction);
    if (!GetInstance()) return;
    // The direction is stored in any case, but a template that does not rotate keeps the yaw it
    // has.
    if (const Ref<EffectFx> settings = getResource(); !settings || settings->isRotate) Turn(m_Direction);
    Place();
}

void XEffect::SetScale(Vector3 scale) {
    m_Scale = scale;
    Place();
}

void XEffect::Turn(Vector3 direction) {
    m_Facing = direction;
    m_Yaw = GetYawFor(direction);
}

float XEffect::GetYawFor(Vector3 direction) const {
    if (Near(direction, {})) return 0;
    // A mirrored bone turns the effect the other way round, which the yaw makes up for: along +x
    // it is 0 plain and 180 mirrored, while along +z it is 270 in both cases.
    return IsMirrored() ? WrapAngle(180 - YawFromRight(direction)) : YawFromRight(direction);
}

/// As the bones of one who faces left are. The root and the fight point are no bones of the model, and stay
/// as they are.
bool XEffect::IsMirrored() const {
    if (!m_IsFollowActor) return m_IsTakenMirrored;
    const BoneEnum bone = getHangBone();
    return bone != BoneEnum::Root && bone != BoneEnum::Fight_Calculation && m_Bearer &&
           !m_Bearer->IsRelease() && m_HangedParent->IsFacingLeft();
}

/// Below the bone that it follows, else below its parent.
void XEffect::Attach() {
    const Ref<Transform> node = GetNode();
    if (!node) return;
    // This has to come before the next line, which reads the display. A follower that was given no
    // display has nowhere to be and ends here.
    if (m_IsFollowActor && !m_HangedParent) return Release();
    if (m_IsFollowActor && m_HangedParent->IsRelease()) m_IsFollowActor = false;
    if (m_IsFollowActor) {
        if (const Ref<EffectFx> settings = getResource(); settings && settings->followSortingOrder)
            m_HangedParent->EventOnSortingOrderChange.Add({this, &XEffect::OnSortingOrderChange});
        m_HangedParent->Hang(node, getHangBone());
        // Place runs after this and writes the position to the node, so what Hang chose has to be
        // read back first or it would be overwritten.
        if (getHangBone() == BoneEnum::Root) m_Position = node->GetLocalPosition();  // it says where
        return;
    }
    node->SetParent(m_Parent, false);  // it may hang on somebody else
    // Who has gone meanwhile still tells where that was.
    if (m_HangedParent)
        m_Spot = m_HangedParent->GetBonePosition(getHangBone(), true) + m_HangedParent->GetFigurePosition();
}

/// All that its parent does not decide follows from what is stored, in whatever order it was set.
void XEffect::Place() {
    const Ref<Transform> node = GetNode();
    if (!node) return;
    const Ref<EffectFx> settings = getResource();
    Vector3 scale = m_Scale;
    // With a yaw of 180 a z scale of 1 becomes -1; with a yaw of 45 it stays 1.
    if (settings && settings->isFlip && m_Yaw >= 90 && m_Yaw <= 270) scale.z = -std::floor(scale.z);
    if (m_IsTakenMirrored) scale.x = -scale.x;
    node->SetLocalPosition(m_Spot.value_or(m_Position) + m_RandomOffset);
    // A mirror in x followed by a turn equals the opposite turn followed by the mirror. So a yaw
    // of 30 below a mirrored bone becomes -30 here, together with the negated x scale.
    node->SetLocalRotation(m_BoneRotation * Quaternion::Euler({0, m_IsTakenMirrored ? -m_Yaw : m_Yaw, 0}));
    node->SetLocalScale(scale);
}

// Each call rolls anew, so setting the position again also changes the random offset and angle.
void XEffect::ApplyExtras() {
    if (!GetInstance()) return;
    if (const Ref<EffectFx> settings = getResource()) {
        Random& random = Random::Shared();
        // Both axes are rolled separately, which gives a square and not a circle: a radius of 2
        // allows x and z from -2 to 2 each.
        if (const float radius = settings->randomOffsetRadius; radius > 0)
            m_RandomOffset = Vector3{random.Float(-1, 1), 0, random.Float(-1, 1)} * radius;
        if (m_HangedParent) {
            if (const std::vector<float>& aside = settings->randomAngle; aside.size() >= 2)
                TurnFromAttacker(aside[0], aside[1]);
            if (settings->lowRenderRQ) LowerRenderQueue();
            // Attach only subscribes to later changes, so the present order is taken over here. A
            // display at 10 puts the effect at 9.
            if (settings->followSortingOrder) OnSortingOrderChange(m_HangedParent->GetSortingOrder());
        }
    }
    Place();
}

// The yaw points from the attacker to the bearer, plus a random part. With the attacker at x 0,
// the bearer at x 5 and limits of -30 and 30, an unmirrored effect ends up between 330 and 30
// degrees. Without an attacker the point (1, 0, 0) is used.
void XEffect::TurnFromAttacker(float leastAside, float mostAside) {
    if (!m_Attacker) XLogger::LogError("特效找不到Attacker：" + GetInstance()->GetName());
    const Vector3 from = m_Attacker ? m_Attacker->GetDisplayPosition() : Vector3(1, 0, 0);
    const float away = GetYawFor(m_HangedParent->GetPosition() - from);
    m_Yaw = WrapAngle(away + Random::Shared().Float(leastAside, mostAside));
}

void XEffect::MoveTo(Vector3 target, float seconds) {
    const Ref<Transform> node = GetNode();
    if (!node) return;
    StopMove();
    m_MoveFrom = node->GetLocalPosition();
    // The starting point was read from the node and already contains the offset; Place would add
    // it a second time.
    m_RandomOffset = {};
    m_MoveTo = target;
    // Not a tween of the node, which would go on when the pool takes that back.
    m_Move = Tweens::Float(0, 1, seconds, {this, &XEffect::OnMoved}).Get();
}

// The move goes through the stored position, so any other call of Place meanwhile keeps the point
// reached. A quarter of the way from x 0 to 8 is 2.
void XEffect::OnMoved(float share) {
    m_Position = Lerp(m_MoveFrom, m_MoveTo, share);
    m_Spot.reset();
    Place();
}

void XEffect::StopMove() {
    if (m_Move) m_Move->Kill();
}

void XEffect::SetName(std::string name) {
    if (const Ref<SceneObject> instance = GetInstance()) instance->SetName(std::move(name));
}

void XEffect::UpdateSortingOrder(int order) {
    ForEachActive<Renderer>([order](Renderer& renderer) { renderer.SetSortingOrder(order); });
}

// ---- On an entity ----

void XEffect::hangEffect(DisplayComponent* display, GameEntity* attacker, bool follow) {
    if (IsReleased()) return;
    // The old display has to be left before the field is overwritten, or it would go on sending
    // its sorting order here.
    Unbind();
    m_HangedParent = display;
    m_Bearer = display ? display->FindEntity() : nullptr;
    m_IsFollowActor = follow;
    m_Spot.reset();
    m_BoneRotation = {};
    m_IsTakenMirrored = false;
    if (follow)
        m_Attacker = attacker;
    else
        m_Parent = GetSceneRoot(SceneRoot::Effect);
    // The yaw depends on whether the bearer is mirrored, so the last direction is worked out again
    // once the new bearer is stored.
    Turn(m_Facing);
    Attach();
    ApplyExtras();
}

void XEffect::unHang() {
    const Ref<Transform> node = GetNode();
    if (!node || !m_IsFollowActor || !m_HangedParent) return;
    StopMove();
    // Rotation and mirroring are read while the bone is still the parent; after Unhang they could
    // not be had from the node.
    if (const Ref<Transform> bone = node->GetParent()) {
        m_BoneRotation = bone->GetRotation();
        m_IsTakenMirrored = bone->GetWorldScale().x < 0;
    }
    m_HangedParent->Unhang(node, getHangBone());
    m_IsFollowActor = false;
    m_Spot = node->GetPosition();
    // The spot is where the node really was, offset included.
    m_RandomOffset = {};
    Place();
}

void XEffect::Unbind() {
    StopMove();  // it went through the space of its parent
    if (m_HangedParent)
        m_HangedParent->EventOnSortingOrderChange.Remove({this, &XEffect::OnSortingOrderChange});
    m_HangedParent = nullptr;
    m_Bearer = nullptr;
}

HALCYON_DESCRIBE(XEffect) {
    // A member pointer carries no default arguments, so those of the constructor and of hangEffect
    // are stated again here.
    type.Constructor<std::string, Callback<void()>>(nullptr)
        .Method("SetPosition", &XEffect::SetPosition)
        .Extension("SetPosition",
                   [](XEffect& effect, float x, float y, float z) {
                       effect.SetPosition({x, y, z});
                   })
        .Method("GetPosition", &XEffect::GetPosition)
        .Method("SetDirection", &XEffect::SetDirection)
        .Method("getDirection", &XEffect::getDirection)
        .Method("SetScale", Overload<Vector3>(&XEffect::SetScale))
        .Method("SetScale", Overload<float, float, float>(&XEffect::SetScale))
        .Method("getTotalTime", &XEffect::getTotalTime)
        .Method("hangEffect", &XEffect::hangEffect, nullptr, true)
        .Method("unHang", &XEffect::unHang)
        .Method("SetName", &XEffect::SetName)
        .Method("MoveTo", &XEffect::MoveTo)
        .Method("UpdateSortingOrder", &XEffect::UpdateSortingOrder)
        .Extension("GetComponent", [](XEffect& effect, ClassOrNothing wanted) {
            const Ref<SceneObject> instance = effect.GetInstance();
            return instance ? instance->GetComponent(wanted) : nullptr;
        });
}

}  // namespace halcyon
