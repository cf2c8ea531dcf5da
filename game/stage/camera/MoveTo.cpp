/*
 * Eases the transform of a camera towards a stored position and rotation, one step in each
 * UpdateFrame. LookAt works out such a position from a point and a distance and hands it to Move,
 * so both share the same goal and callback.
 */
#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "framework/log/XLogger.h"

namespace halcyon {

/// A rig for scripts that moves and turns a camera smoothly. Its callback runs in every update at the goal.
class MoveTo final : public Counted {
    HALCYON_CLASS(MoveTo, Counted)
public:
    explicit MoveTo(Ref<Camera> camera) : m_Eye(camera->GetTransform()) {}

    void LookAt(Vector3 point, float distance, Vector3 degrees, Callback<void()> arrived) {
        // Steps back from the point along the forward axis of the new rotation: for the point (0,
        // 0, 0), no rotation and a distance of 10, the goal is (0, 0, -10).
        Move(point - Quaternion::Euler(degrees) * Vector3(0, 0, distance), degrees, std::move(arrived));
    }
    void Move(Vector3 position, Vector3 degrees, Callback<void()> arrived) {
        // m_Velocity is left alone, so a new goal given on the way bends the motion instead of
        // starting it from rest.
        m_Position = position;
        m_Rotation = Quaternion::Euler(degrees);
        m_Arrived = std::move(arrived);
    }

    void UpdateFrame() {
        const float step = float(Clock::Step());
        const Vector3 from = m_Eye->GetPosition();
        // A step of 0.05 seconds covers half of the turn that is left.
        const Quaternion rotation = Lerp(m_Eye->GetRotation(), m_Rotation, kPace * step);
        m_Eye->SetPosition(SmoothDamp(from, m_Position, m_Velocity, kPace * step, step, kMostSpeed));
        m_Eye->SetRotation(rotation);

        // The position compared is the one before this step, the rotation the one after it. A
        // squared length of 0.1 is about 0.32 units.
        const bool isThere = (m_Position - from).SquaredLength() < 0.1f && Angle(rotation, m_Rotation) < 0.1f;
        if (!m_Arrived || !isThere) return;
        XLogger::LogError("m_IsMoving Complete,currentPos" + Text::From(from) +
                          ",targetPos:" + Text::From(m_Position));
        m_Arrived();
    }

private:
    static constexpr float kPace = 10, kMostSpeed = 60;

    Ref<Transform> m_Eye;
    Vector3 m_Position, m_Velocity;
    Quaternion m_Rotation;
    Callback<void()> m_Arrived;
};

HALCYON_DESCRIBE(MoveTo) {
    type.Constructor<Ref<Camera>>()
        .Constant("Max_MoveSpeed", kMostSpeed)
        .Method("LookAt", &MoveTo::LookAt, nullptr)
        .Method("Move", &MoveTo::Move, nullptr)
        .Method("UpdateFrame", &MoveTo::UpdateFrame);
}

}  // namespace halcyon
