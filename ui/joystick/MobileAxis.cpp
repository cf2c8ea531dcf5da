/*
 * Shapes an input number into an axis value and applies it to a linked object as a turn, move,
 * scale, force or jump. InitAxis comes first, to find the object's controller and body and its
 * resting angle. UpdateAxis then links, stabilizes, inverts, grows and shapes, in that order, and
 * drives the object last. The value carries over between calls, which inertia and growth build on.
 * Gravity is a call of its own and shares the state of a jump with the drive.
 */
#include "ui/joystick/MobileAxis.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/object/ClassBuilder.h"
#include "engine/physics/Bodies.h"

namespace halcyon {

void MobileAxis::InitAxis() {
    // Setting it again through the setter looks up the controller and the body as well.
    if (m_Driven) SetDirectTransform(m_Driven);  // a template sets only the transform
    if (autoLinkTagPlayer) LinkPlayer();
    // Taken last, since linking the player may have changed the driven object.
    startAngle = GetAngle();
}

void MobileAxis::InitDeadCurve() {
    // The curve covers inputs from 0 to 1; Respond mirrors it for negative ones.
    curveValue = Curve(Curve::EaseInOut(0, 0, 1, 1).GetKeys(), CurveEnds::PingPong);
}

float MobileAxis::GetInputAxis(bool raw) const {
    return raw ? Input::GetRawAxis(inputAxisName) : Input::GetAxis(inputAxisName);
}

// ---- The value ----

void MobileAxis::UpdateAxis(float input, bool isDragged, bool perFrameTime) {
    Step(input, isDragged, perFrameTime, float(Clock::Step()));
}

void MobileAxis::Step(float input, bool isDragged, bool perFrameTime, float seconds) {
    // Searched for again on each step while the player is missing or inactive.
    if (autoLinkTagPlayer && !(player && player->IsActiveInHierarchy())) LinkPlayer();
    // Looks at the value of the step before, so an object is righted once its axis has come to
    // rest.
    if (isAutoStab && axisValue == 0 && m_Driven) Stabilize(seconds);
    if (invertedAxis) input = -input;
    if (isValueOverTime && input != 0) {
        // The sign of the input counts here, not its size. With a step of 1 per second, 0.5 grows
        // to 0.6 in 0.1 seconds, whether the input is 0.3 or 1.
        const float grown = axisValue + (input < 0 ? -overTimeStep : overTimeStep) * seconds;
        // Not std::clamp, which is undefined when a negative limit makes the bounds cross.
        axisValue = std::min(std::max(grown, -maxOverTimeValue), maxOverTimeValue);
    }
    // With perFrameTime the speed is per second, else per call: a value of 0.5 at speed 10 gives
    // 0.1 in a step of 0.02 seconds, or 5.
    enable ? ComputeValue(input, isDragged, perFrameTime ? seconds : 1) : Stop();
    if (m_Driven) Drive(seconds);
}

float MobileAxis::Respond(float input) const {
    if (valueMethod == AxisValueMethod::Curve) {
        const std::vector<CurveKey>& keys = curveValue.GetKeys();
        // A curve whose first key lies before 0 describes negative inputs itself and is not
        // mirrored.
        const bool isMirrored = input < 0 && !keys.empty() && keys.front().time >= 0;
        return isMirrored ? -curveValue.Evaluate(-input) : curveValue.Evaluate(input);
    }
    // The dead zone then covers the whole range, and the division below would be by zero or less.
    if (deadValue >= 1) return 0;
    const float push = std::max(std::abs(input), 0.001f);
    // What lies beyond the dead zone is stretched to the full range. With a deadValue of 0.2, 0.1
    // gives 0, 0.6 gives 0.4 / 0.8 = 0.5, and -1 stays -1. The lower limit on push avoids a
    // division by zero.
    return std::max(push - deadValue, 0.0f) / (1 - deadValue) / push * input;
}

void MobileAxis::ComputeValue(float input, bool isDragged, float time) {
    const float response = Respond(input);
    if (HasInertia()) {
        // Goes a part of the way on each call: with inertia 4 and a response of 1, 0 becomes 0.25
        // and then 0.4375.
        axisValue += (response - axisValue) / std::max(inertia, 1.0f);  // below 1 it would swing ever further
        // Such steps come near zero without reaching it, so a small rest is cut off once the
        // finger is gone.
        if (!isDragged && std::abs(axisValue) < inertiaThreshold) axisValue = 0;
    } else if (response == 0 || !isValueOverTime) {
        // With growth over time, a response other than 0 leaves the grown value as it is, and 0
        // clears it.
        axisValue = response;
    }
    axisSpeedValue = axisValue * speed * time;
}

void MobileAxis::ResetAxis() {
    // A larger value under inertia is left to run down in later updates.
    if (!HasInertia() || std::abs(axisValue) < inertiaThreshold) Stop();
}

// ---- The driven object ----

void MobileAxis::SetDirectTransform(Ref<Transform> transform) {
    // A null transform clears the controller and the body too, so neither remains from the object
    // before.
    m_Driven = transform;
    directCharacterController = transform ? transform->GetComponent<CharacterController>() : nullptr;
    directRigidBody = transform ? transform->GetComponent<RigidBody>() : nullptr;
}

void MobileAxis::LinkPlayer() {
    player = SceneObject::FindWithTag(autoTag);
    // If nobody has the tag, the object driven before stays linked.
    if (player) SetDirectTransform(player->GetTransform());
}

Vector3 MobileAxis::GetDirection() const {
    using enum AxisInfluenced;
    // One component is 1 and the others are 0, so a product sets that axis and a dot product reads
    // it.
    return {float(axisInfluenced == X), float(axisInfluenced == Y), float(axisInfluenced == Z)};
}

void MobileAxis::Drive(float seconds) {
    const Vector3 step = GetDirection() * axisSpeedValue;
    switch (directAction) {
        case DirectAction::Rotate:
            return m_Driven->Rotate(step, true);
        case DirectAction::RotateLocal:
            m_Driven->Rotate(step);
            if (isClampRotation) LimitAngle();
            return;
        case DirectAction::Translate:
            return Walk(step, seconds);
        case DirectAction::TranslateLocal:
            return Walk(m_Driven->TransformDirection(step), seconds);
        case DirectAction::Scale:
            return m_Driven->SetLocalScale(m_Driven->GetLocalScale() + step);
        case DirectAction::Force:
            return Push(&RigidBody::AddForce);
        case DirectAction::RelativeForce:
            return Push(&RigidBody::AddRelativeForce);
        case DirectAction::Torque:
            return Push(&RigidBody::AddTorque);
        case DirectAction::RelativeTorque:
            return Push(&RigidBody::AddRelativeTorque);
        case DirectAction::Jump:
            // The exchange lets the upward speed be set once per jump; isJump holds until
            // DoGravity finds the ground.
            if (directCharacterController && !std::exchange(isJump, true)) currentGravity = speed;
            return;
    }
}

void MobileAxis::Walk(Vector3 offset, float seconds) {
    if (!directCharacterController) return m_Driven->Translate(offset, true);
    // In the air the last speed on the ground goes on and the input is ignored.
    if (isLockinJump && !directCharacterController->IsGrounded())
        return directCharacterController->Move(lastMove * seconds);
    directCharacterController->Move(offset);
    // Kept per second, so that it fits steps of other lengths: 0.1 in 0.02 seconds is 5, which
    // gives 0.15 in a step of 0.03. A step of no length would divide by zero.
    if (seconds > 0) lastMove = offset / seconds;
}

void MobileAxis::Push(void (RigidBody::*add)(Vector3)) {
    // Uses the value without the step's time, unlike the moves and turns.
    if (directRigidBody) return (*directRigidBody.*add)(GetDirection() * (axisValue * speed));
    Log::Warning("WynAxis : " + name + " No rigidbody on gameobject : " + m_Driven->GetObject()->GetName());
}

void MobileAxis::DoGravity() {
    if (!directCharacterController || gravity == 0) return;
    const float seconds = float(Clock::Step());
    // In a jump gravity slows the rise: from speed 5 with gravity 10, a step of 0.1 seconds leaves
    // 4 and moves up 0.4. Outside a jump it is a steady downward speed.
    if (isJump) currentGravity -= gravity * seconds;
    directCharacterController->Move({0, (isJump ? currentGravity : -gravity) * seconds, 0});
    // Asked after the move, which may have brought it to the ground.
    if (!directCharacterController->IsGrounded()) return;
    isJump = false;
    currentGravity = 0;
}

/// From -180 up to 180.
float MobileAxis::GetAngle() const {
    const float angle = m_Driven ? Dot(m_Driven->GetLocalEulerAngles(), GetDirection()) : 0;
    // An angle of 350 becomes -10, so that it can be compared with the resting angle across zero.
    return angle >= 180 ? angle - 360 : angle;
}

void MobileAxis::Stabilize(float seconds) {
    // The turn shrinks with the distance: at 30 degrees with a rest of 10, speed 50 and 0.1
    // seconds, it is 0.1 * 20 * 50 / 100 = 1 degree.
    const float angle = GetAngle(), step = seconds * std::abs(angle - startAngle) * autoStabSpeed / 100;
    const float turn = angle < startAngle + autoStabThreshold ? step : -step;
    m_Driven->SetLocalEulerAngles(m_Driven->GetLocalEulerAngles() + GetDirection() * turn);
}

void MobileAxis::LimitAngle() {
    constexpr float kHalfRadians = std::numbers::pi_v<float> / 360;
    const Quaternion rotation = m_Driven->GetLocalRotation();
    // At a half turn w is 0 and the tangents have no finite value, so this step sets no limit.
    if (std::abs(rotation.w) < 1e-6f) return;
    Vector3 tangents = Vector3(rotation.x, rotation.y, rotation.z) / rotation.w;
    const float tangent = Dot(tangents, GetDirection());
    // Dividing by w gives tangents of half angles. A turn of 90 degrees about one axis has tangent
    // 1; a maxAngle of 60 makes it tan 30, about 0.577. minAngle counts downwards, so 30 allows
    // -30.
    const float angle = std::min(std::max(std::atan(tangent) / kHalfRadians, -minAngle), maxAngle);
    // Changes the influenced axis alone; the other two tangents stay.
    tangents += GetDirection() * (std::tan(angle * kHalfRadians) - tangent);
    m_Driven->SetLocalRotation(Quaternion{tangents.x, tangents.y, tangents.z, 1}.Normalized());
}

// ---- Descriptions ----

HALCYON_DESCRIBE(MobileAxis) {
    using Self = MobileAxis;
    // Registers a field twice under one name, for stored data and for access by name.
    const auto setting = [&](const char* name, auto field) {
        type.Stored(name, field).Property(name, field);
    };
    setting("name", &Self::name);
    setting("inputAxisName", &Self::inputAxisName);
    setting("enable", &Self::enable);
    setting("invertedAxis", &Self::invertedAxis);
    setting("valueMethod", &Self::valueMethod);
    setting("deadValue", &Self::deadValue);
    setting("curveValue", &Self::curveValue);
    setting("isEnertia", &Self::isEnertia);
    setting("inertia", &Self::inertia);
    setting("inertiaThreshold", &Self::inertiaThreshold);
    setting("isValueOverTime", &Self::isValueOverTime);
    setting("overTimeStep", &Self::overTimeStep);
    setting("maxOverTimeValue", &Self::maxOverTimeValue);
    setting("speed", &Self::speed);
    setting("axisThreshold", &Self::axisThreshold);
    setting("directAction", &Self::directAction);
    setting("axisInfluenced", &Self::axisInfluenced);
    setting("autoLinkTagPlayer", &Self::autoLinkTagPlayer);
    setting("autoTag", &Self::autoTag);
    setting("isAutoStab", &Self::isAutoStab);
    setting("autoStabThreshold", &Self::autoStabThreshold);
    setting("autoStabSpeed", &Self::autoStabSpeed);
    setting("isClampRotation", &Self::isClampRotation);
    setting("maxAngle", &Self::maxAngle);
    setting("minAngle", &Self::minAngle);
    setting("gravity", &Self::gravity);
    setting("isLockinJump", &Self::isLockinJump);

    // These are state of the running axis, so apart from the transform they are not stored.
    type.Constructor<std::string>()
        .Stored("directTransform", &Self::m_Driven)
        .Property("directTransform", &Self::GetDirectTransform, &Self::SetDirectTransform)
        .Property("directCharacterController", &Self::directCharacterController)
        .Property("directRigidBody", &Self::directRigidBody)
        .Property("player", &Self::player)
        .Property("axisValue", &Self::axisValue)
        .Property("axisSpeedValue", &Self::axisSpeedValue)
        .Property("startAngle", &Self::startAngle)
        .Property("currentGravity", &Self::currentGravity)
        .Property("isJump", &Self::isJump)
        .Property("lastMove", &Self::lastMove)
        .Method("InitAxis", &Self::InitAxis)
        .Method("UpdateAxis", &Self::UpdateAxis)
        .Method("ResetAxis", &Self::ResetAxis)
        .Method("DoGravity", &Self::DoGravity)
        .Method("InitDeadCurve", &Self::InitDeadCurve)
        .Method("GetInputAxis", &Self::GetInputAxis);
}

}  // namespace halcyon
