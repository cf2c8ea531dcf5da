#pragma once

#include "engine/scene/Component.h"

namespace halcyon {

// Both meet only the ground, which is the plane at height 0.

/// Moves its object where it is told, but not below the ground.
class CharacterController : public Component {
    HALCYON_CLASS(CharacterController, Component)
public:
    void Move(Vector3 offset);  ///< in world axes
    bool IsGrounded() const;
};

/// Moves and turns its object in fixed steps, by the forces that were added since the last one.
class RigidBody : public Component {
    HALCYON_CLASS(RigidBody, Component)
public:
    void AddForce(Vector3 force) { m_Force += force; }
    void AddTorque(Vector3 torque) { m_Torque += torque; }
    // In its own axes.
    void AddRelativeForce(Vector3 force);
    void AddRelativeTorque(Vector3 torque);

    float mass = 1;  ///< also what resists turning; not above 0: forces don't move it
    bool usesGravity = true;
    Vector3 velocity;
    Vector3 angularVelocity;  ///< degrees a second about the world's axes

protected:
    void OnFixedStep() override;

private:
    Vector3 m_Force, m_Torque;
};

}  // namespace halcyon
