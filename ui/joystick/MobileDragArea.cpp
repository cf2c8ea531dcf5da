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

    // For the mouse's main button, which is a finger like any other.
    void CheckStandaloneStart() {}  ///< each frame does
    Vector2 CheckStandaloneEnd();   ///< where it is; (0, 0) once it is up

protected:
    void OnDisabled() override;
    void OnFrame() override;

private:
    /// One that came down in the area, on nothing that can be selected, and is still there.
    const Touch* FindTouch();

    AreaType m_Area = AreaType::FullScreen;
    bool m_IsSingleAxis = true;  // only the larger part of a move counts
    int m_Finger = -1;
};

const Touch* MobileDragArea::FindTouch() {
    const bool isFree = m_Finger < 0 && !EventSystem::GetSelected();
    if (const Touch* touch = isFree ? FindNewTouch(m_Area) : nullptr) m_Finger = touch->id;
    for (const Touch& touch : Input::GetTouches())
        if (touch.id == m_Finger && touch.phase < TouchPhase::Ended) return &touch;
    m_Finger = -1;
    return nullptr;
}

void MobileDragArea::OnFrame() {
    const Touch* touch = FindTouch();
    Vector2 move = touch ? touch->step : ReadKeys();
    const bool moves = !IsAtRest(move);
    if (m_IsSingleAxis) (std::abs(move.x) > std::abs(move.y) ? move.y : move.x) = 0;
    StepAxes(move.Normalized(), touch, Clock::Step());

    const bool wasMoving = std::exchange(m_IsMoving, moves);
    if (moves)
        (wasMoving ? onMove : onMoveStart)(GetValues());
    else if (wasMoving)
        onMoveEnd();
}

void MobileDragArea::OnDisabled() {
    m_Finger = -1;
    m_AxisX->Stop();
    m_AxisY->Stop();
    if (std::exchange(m_IsMoving, false)) onMoveEnd();
}

Vector2 MobileDragArea::CheckStandaloneEnd() {
    return FindTouch() ? Input::GetPointerPosition() : Vector2();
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
