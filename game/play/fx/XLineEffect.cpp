/*
 * Stretches an effect between two ends, each a fixed point or the bone of an entity. Redraw does
 * the whole work: it asks both ends where they are, places and turns the node at the start and
 * sets the length. It runs on arrival, on new ends and on each tick, and does nothing without an
 * instance and its settings.
 */
#include "game/play/fx/XLineEffect.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "game/play/fx/LineEffectFx.h"
#include "game/play/fx/SceneRoot.h"
#include "game/play/fx/Yaw.h"
#include "game/play/presentation/DisplayComponent.h"

namespace halcyon {

static constexpr float kLeastSpeed = 1e-6f;

Vector3 XLineEffect::End::Follow(BoneEnum bone) {
    if (!entity) return point;
    // The point keeps the last place found, so dropping the entity freezes this end there.
    if (entity->IsRelease())
        entity = nullptr;
    else
        point = DisplayComponent::Locate(*entity, bone);
    return point;
}

void XLineEffect::SetEndPoint(GameEntity* source, GameEntity* destination, Vector3 sourcePosition,
                              Vector3 destinationPosition) {
    if (IsReleased()) return;
    // An entity may be gone before the instance comes, and tells its bones.
    m_Source = {source, source ? source->GetDisplayPosition() : sourcePosition};
    m_Destination = {destination, destination ? destination->GetDisplayPosition() : destinationPosition};
    m_Length = 0;
    Redraw();
}

void XLineEffect::OnArrived(SceneObject& instance) {
    instance.GetTransform()->SetParent(GetSceneRoot(SceneRoot::Effect));
    m_Settings = instance.GetComponent<LineEffectFx>();
    if (!m_Settings) return XLogger::LogError("LineEffectFx is null: " + getEffectPath());
    instance.GetTransform()->SetLocalScale({1, 1, 1});
    Redraw();
}

void XLineEffect::Redraw() {
    const Ref<SceneObject> instance = GetInstance();
    if (!instance || !m_Settings) return;
    const bool isReversed = m_Settings->directionType == LineDirectionType::FromDestinationToSource;
    // The bones belong to the ends of the line and not to the entities: reversed, the destination
    // is asked for the source bone.
    const Vector3 start = (isReversed ? m_Destination : m_Source).Follow(m_Settings->sourceHangBone);
    const Vector3 end = (isReversed ? m_Source : m_Destination).Follow(m_Settings->destinationHangBone);

    const Ref<Transform> node = instance->GetTransform();
    node->SetLocalPosition(start);
    // The span is measured from the node, so the node has to be moved first.
    const Vector3 span = end - node->GetPosition();
    node->SetLocalRotation(Quaternion::Euler({0, YawFromRight(span), 0}) * Actor::GetTilt());

    const float speed = m_Settings->speed, whole = span.Length();
    // At speed 10 and a step of 0.02 the line grows by 0.2 a frame and stops at the full span.
    // Without a speed it has its full length at once.
    m_Length = speed > kLeastSpeed ? std::min(m_Length + speed * float(Clock::Step()), whole) : whole;
    m_Settings->Stretch(m_Length);
    instance->SetActive(true);
}

void XLineEffect::Tick() {
    Redraw();
    if (Age() && IsOver()) Release();
}

void XLineEffect::OnRelease() {
    // The settings sit on the instance, so they are reset before it goes back to the pool.
    if (GetInstance() && m_Settings) m_Settings->Relax();
    m_Settings = nullptr;
    m_Source = m_Destination = {};
}

HALCYON_DESCRIBE(XLineEffect) {
    type.Constructor<std::string>()
        .Method("IsReleased", &XLineEffect::IsReleased)
        .Method("SetEndPoint", &XLineEffect::SetEndPoint)
        .Method("SetAutoDestroy", &XLineEffect::SetAutoDestroy)
        .Method("SetLifeTime", &XLineEffect::SetLifeTime);
}

}  // namespace halcyon
