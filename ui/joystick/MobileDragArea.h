#pragma once

#include "engine/object/CallbackChain.h"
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

}  // namespace halcyon
