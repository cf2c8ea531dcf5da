/*
 * Holds one target and, on each tick, asks the avoidance controller for the step towards it.
 * Observers hear of every step taken, and of start and end only when the state changes. Reaching
 * the target clears it, while being blocked merely reports an end and leaves the target for later
 * ticks.
 */
#include <optional>
#include <utility>

#include "engine/object/ClassBuilder.h"
#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/parts/Movement.h"
#include "game/play/world/XRVOController.h"

namespace halcyon {

/// Tells an entity's observers how it would move among other agents. It never moves the entity itself.
class RVOMoveComponent final : public AbstractEntityComponent {
    HALCYON_CLASS(RVOMoveComponent, AbstractEntityComponent)
public:
    using Super::Super;

    void MoveToPosition(Vector3 target, bool isHumanControl) {
        // A target at the present position is ignored, and an earlier one stays in force.
        if (target == GetPosition()) return;
        m_Target = target;
        m_IsHumanControl = isHumanControl;
    }
    void MoveRelative(Vector3 offset, bool isHumanControl) {
        MoveToPosition(GetPosition() + offset, isHumanControl);
    }
    void StopMove() {
        m_Target.reset();
        // The controller keeps a target of its own, so it is given the present position at speed
        // 0.
        if (m_Controller) m_Controller->SetTarget(GetPosition(), 0, false);
        SetMoving(false);
    }
    // The target survives, so the next tick tries again.
    void OnStucked() { SetMoving(false); }

    float speed = 1;

private:
    static constexpr float kStepSeconds = 0.016f, kLeastSquaredStep = 0.001f;

    void OnAdd() override { m_Controller = Make<XRVOController>(GetEntity()); }
    void OnRelease() override { m_Controller = nullptr; }

    void OnTick(float) override {
        if (!m_Target || !m_Controller) return;
        const Vector3 position = GetPosition();
        m_Controller->SetTarget(*m_Target, speed, m_IsHumanControl);
        // The step is reckoned for a fixed 0.016 seconds, whatever the frame took.
        const float squaredStep =
            m_Controller->CalculateMovementDelta(position, kStepSeconds).SquaredLength();
        // Squares are compared: 0.1 to go against a step of 0.15 is 0.01 <= 0.0225, an arrival.
        const bool arrives = (*m_Target - position).SquaredLength() <= squaredStep;
        // Steps below about 0.032 units count as standing still. Arrival is tested first, or a
        // short last step would never finish.
        if (!arrives && squaredStep < kLeastSquaredStep) return SetMoving(false);

        if (!arrives) m_Controller->MoveAgent(position);
        Announce(GetEntity(), Movement::Step);
        arrives ? StopMove() : SetMoving(true);
    }

    void SetMoving(bool isMoving) {
        // The flag changes before the announcement, so an observer that calls back meets the new
        // state.
        if (std::exchange(m_IsMoving, isMoving) == isMoving) return;
        Announce(GetEntity(), isMoving ? Movement::Start : Movement::End);
    }
    Vector3 GetPosition() const { return GetEntity().GetDisplayPosition(); }

    Ptr<XRVOController> m_Controller;
    std::optional<Vector3> m_Target;  // until it is reached
    bool m_IsHumanControl = false, m_IsMoving = false;
};

HALCYON_DESCRIBE(RVOMoveComponent) {
    type.Constructor<GameEntity&>()
        .Method("MoveToPosition", &RVOMoveComponent::MoveToPosition, false)
        .Method("MoveRelative", &RVOMoveComponent::MoveRelative, false)
        .Method("StopMove", &RVOMoveComponent::StopMove)
        .Method("OnStucked", &RVOMoveComponent::OnStucked)
        .Property("speed", &RVOMoveComponent::speed);
}

}  // namespace halcyon
