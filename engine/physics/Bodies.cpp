/*
 * Moves objects over a ground at height 0, with no other obstacles. The character controller is
 * moved directly by its caller, while the rigid body gathers forces and torques between fixed
 * steps and turns them into velocity, then into a new place and rotation. Both go through the same
 * helper, which keeps the object's position from sinking below the ground.
 */
#include "engine/physics/Bodies.h"

#include <algorithm>
#include <numbers>

#include "engine/object/ClassBuilder.h"
#include "engine/scene/FixedStep.h"
#include "engine/scene/Transform.h"

namespace halcyon {

namespace {

constexpr float kGravity = 9.81f;
constexpr float kTouching = 1e-4f;  // above the ground

// Just the height is held back, so a move that slants into the ground still slides along it.
void MoveAboveGround(Transform& transform, Vector3 offset) {
    const Vector3 place = transform.GetPosition() + offset;
    transform.SetPosition({place.x, std::max(place.y, 0.0f), place.z});
}

bool IsOnGround(const Transform& transform) {
    return transform.GetPosition().y <= kTouching;
}

}  // namespace

void CharacterController::Move(Vector3 offset) {
    MoveAboveGround(*GetTransform(), offset);
}

bool CharacterController::IsGrounded() const {
    return IsOnGround(*GetTransform());
}

HALCYON_DESCRIBE(CharacterController) {
    type.Method("Move", &CharacterController::Move).Property("isGrounded", &CharacterController::IsGrounded);
}

// The force is turned into world axes at the time of the call; rotating the object before the next
// step does not redirect it.
void RigidBody::AddRelativeForce(Vector3 force) {
    AddForce(GetTransform()->TransformDirection(force));
}

void RigidBody::AddRelativeTorque(Vector3 torque) {
    AddTorque(GetTransform()->TransformDirection(torque));
}

void RigidBody::OnFixedStep() {
    constexpr float kStep = float(kFixedStep), kDegrees = 180 / std::numbers::pi_v<float>;
    // A mass of 2 under a force of 10 gains 5 units of speed a second. Without a positive mass the
    // yield is 0, which also avoids the division.
    const float yield = mass > 0 ? kStep / mass : 0;
    // Taking the sum leaves zero behind, so a force acts for one step and must be added again to
    // go on. This holds even when the yield is 0.
    velocity += std::exchange(m_Force, {}) * yield;
    angularVelocity += std::exchange(m_Torque, {}) * (yield * kDegrees);
    // Gravity is independent of mass, and comes before the move, which thus uses the new velocity.
    if (usesGravity) velocity.y -= kGravity * kStep;

    Transform& transform = *GetTransform();
    MoveAboveGround(transform, velocity * kStep);
    // Without this, gravity would pile up falling speed while the body rests. Upward speed is
    // kept, so it can still leave the ground.
    if (IsOnGround(transform)) velocity.y = std::max(velocity.y, 0.0f);
    // The axis is found by dividing by the speed, which must therefore not be 0. The new turn
    // stands on the left because it is about the world's axes.
    if (const float speed = angularVelocity.Length(); speed > 0)
        transform.SetRotation(Quaternion::AngleAxis(speed * kStep, angularVelocity / speed) *
                              transform.GetRotation());
}

HALCYON_DESCRIBE(RigidBody) {
    type.Stored("mass", &RigidBody::mass)
        .Stored("usesGravity", &RigidBody::usesGravity)
        .Property("mass", &RigidBody::mass)
        .Property("usesGravity", &RigidBody::usesGravity)
        .Property("velocity", &RigidBody::velocity)
        .Property("angularVelocity", &RigidBody::angularVelocity)
        .Method("AddForce", &RigidBody::AddForce)
        .Method("AddRelativeForce", &RigidBody::AddRelativeForce)
        .Method("AddTorque", &RigidBody::AddTorque)
        .Method("AddRelativeTorque", &RigidBody::AddRelativeTorque);
}

}  // namespace halcyon
