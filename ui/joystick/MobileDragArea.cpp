#include <cmath>

#include "engine/core/Clock.h"
#include "engine/events/EventSystem.h"
#include "engine/input/Input.h"
#include "engine/object/CallbackChain.h"
#include "engine/object/ClassBuilder.h"
#include "ui/joystick/TouchControl.h"

namespace halcyon {

/// Turns a finger that drags over an area into a direction: the pad that turns the camera. Keys do the same.
class MobileDragArea final : public TouchControl {
    HALCYON_CLASS(MobileDragArea, TouchControl)
public:
    MobileDragArea() : TouchControl("CameraPitch", "CameraYaw") {}

    CallbackChain<Vector2> onMoveStart, onMove;  ///< with the values of the axes; only one of them in a frame
    CallbackChain<> onMoveEnd;

    // For the mouse's main button.
    void CheckStandaloneStart();
    Vector2 CheckStandaloneEnd();  ///< where it is; (0, 0) once it is up

protected:
    void OnFrame() override;

private:
    Vector2 FollowFinger();  ///< answers how far it has moved
    void BeginTouch(const Touch* touch);
    const Touch* FindFinger() const;  ///< while it is down
    void EndTouch();

    AreaType m_Area = AreaType::FullScreen;
    bool m_IsSingleAxis = true;  // only the larger part of a move counts
    int m_Finger = -1;
    Vector2 m_LastPosition;
};

void MobileDragArea::OnFrame() {
    Vector2 move = FollowFinger();
    if (m_Finger < 0) move = ReadKeys();
    const bool moves = !IsAtRest(move);
    if (m_IsSingleAxis) (std::abs(move.x) > std::abs(move.y) ? move.y : move.x) = 0;
    StepAxes(move.Normalized(), m_Finger >= 0, Clock::Step());

    const bool wasMoving = std::exchange(m_IsMoving, moves);
    if (moves)
        (wasMoving ? onMove : onMoveStart)(GetValues());
    else if (wasMoving)
        onMoveEnd();
}

Vector2 MobileDragArea::FollowFinger() {
    if (m_Finger < 0) {
        BeginTouch(FindNewTouch(m_Area));
    } else if (const Touch* touch = FindFinger()) {
        return touch->position - std::exchange(m_LastPosition, touch->position);
    } else {
        EndTouch();
    }
    return {};
}

void MobileDragArea::BeginTouch(const Touch* touch) {
    const Ref<EventSystem> events = EventSystem::GetCurrent();
    if (!touch || (events && events->GetSelected())) return;
    m_Finger = touch->id;
    m_LastPosition = touch->position;
}

const Touch* MobileDragArea::FindFinger() const {
    for (const Touch& touch : Input::GetTouches())
        if (touch.id == m_Finger && touch.phase < TouchPhase::Ended) return &touch;
    return nullptr;
}

void MobileDragArea::EndTouch() {
    m_Finger = -1;
    m_IsMoving = false;
    StopAxes();
}

// The mouse is a touch like any other.
void MobileDragArea::CheckStandaloneStart() {
    if (Input::DidPointerGoDown()) BeginTouch(FindNewTouch(m_Area));
}

Vector2 MobileDragArea::CheckStandaloneEnd() {
    if (m_Finger < 0 || FindFinger()) return Input::GetPointerPosition();
    EndTouch();
    return {};
}

HALCYON_DESCRIBE(MobileDragArea) {
    type.Stored("areaType", &MobileDragArea::m_Area)
        .Stored("singleAxis", &MobileDragArea::m_IsSingleAxis)
        .Property("areaType", &MobileDragArea::m_Area)
        .Property("singleAxis", &MobileDragArea::m_IsSingleAxis)
        .Property("onMoveStart", &MobileDragArea::onMoveStart)
        .Property("onMove", &MobileDragArea::onMove)
        .Property("onMoveEnd", &MobileDragArea::onMoveEnd)
        .Method("CheckStandaloneStart", &MobileDragArea::CheckStandaloneStart)
        .Method("CheckStandaloneEnd", &MobileDragArea::CheckStandaloneEnd);
}

}  // namespace halcyon
