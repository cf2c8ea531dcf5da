#pragma once

#include "engine/ui/RectTransform.h"
#include "ui/joystick/MobileAxis.h"

namespace halcyon {

struct Touch;

/// Where a touch counts: in a rectangle of one's own, or in a part of the screen.
enum class AreaType {
    UserDefined,
    FullScreen,
    Left,
    Right,
    Top,
    Bottom,
    TopLeft,
    TopRight,
    BottomLeft,
    BottomRight
};
enum class JoystickArea {};  ///< the same, by the name that a joystick's scripts use
HALCYON_DESCRIBED(AreaType)
HALCYON_DESCRIBED(JoystickArea)

/// What the joystick and the drag area have in common: two axes, and an area in which touches begin.
class TouchControl : public Component {
    HALCYON_CLASS(TouchControl, Component)
public:
    explicit TouchControl(const char* nameX = "", const char* nameY = "")
        : m_AxisX(Make<MobileAxis>(nameX)), m_AxisY(Make<MobileAxis>(nameY)) {}

    Vector2 GetValues() const { return {m_AxisX->axisValue, m_AxisY->axisValue}; }

protected:
    void OnFirstFrame() override;

    static bool IsIn(const RectTransform& rect, Vector2 screenPoint);
    bool IsInArea(AreaType area, Vector2 screenPoint) const;
    const Touch* FindNewTouch(AreaType area) const;  ///< the first one of this frame

    Vector2 ReadKeys() const {
        return {m_AxisX->GetInputAxis(!m_IsSmooth), m_AxisY->GetInputAxis(!m_IsSmooth)};
    }
    void StepAxes(Vector2 input, bool isDragged, double seconds);
    bool StopAxes();  ///< false when one has inertia: both go on then
    static bool IsAtRest(Vector2 values) { return Near(values.x, 0) && Near(values.y, 0); }

    Ptr<MobileAxis> m_AxisX, m_AxisY;
    bool m_IsMoving = false;

private:
    Ref<RectTransform> m_UserArea;
    bool m_IsSmooth = false;  // keys take a moment, and speeds are per second
};

}  // namespace halcyon
