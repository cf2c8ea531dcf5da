/*
 * Hit tests and axis stepping for controls that follow a touch. FindNewTouch puts the touches that
 * began in this frame through IsInArea; StepAxes then feeds one input to both axes, and StopAxes
 * ends their motion together. The table kAreas serves both the hit test and the described names of
 * the two area enums, so a change to it reaches both.
 */
#include "ui/joystick/TouchControl.h"

#include "engine/events/EventSystem.h"
#include "engine/input/Input.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/Canvas.h"

namespace halcyon {

namespace {

/// On which side of the canvas's middle each area lies; 0: on both.
constexpr struct {
    // The entries stand in the order of AreaType, whose values index this table: TopLeft is 6 and
    // finds {-1, 1}.
    const char* name;
    Vector2 side;
} kAreas[]{{"UserDefined", {}},      {"FullScreen", {}},      {"Left", {-1, 0}},    {"Right", {1, 0}},
           {"Top", {0, 1}},          {"Bottom", {0, -1}},     {"TopLeft", {-1, 1}}, {"TopRight", {1, 1}},
           {"BottomLeft", {-1, -1}}, {"BottomRight", {1, -1}}};

template <class Area>
void NameAreas(ClassBuilder<Area>& type) {
    // The cast from an index also suits JoystickArea, which has no enumerators, so both enums
    // share names and numbers.
    for (std::size_t i = 0; i < std::size(kAreas); ++i)
        type.Name(kAreas[i].name, Area(i));
}

}  // namespace

void TouchControl::OnFirstFrame() {
    m_AxisX->InitAxis();
    m_AxisY->InitAxis();
}

bool TouchControl::IsIn(const RectTransform& rect, Vector2 screenPoint) {
    // A point that cannot be mapped into the rectangle counts as outside.
    const auto point = EventSystem::FindLocalPoint(rect, screenPoint);
    return point && rect.GetRect().Contains(*point);
}

bool TouchControl::IsInArea(AreaType area, Vector2 screenPoint) const {
    // This must come before the table lookup: the entry of UserDefined has no side and would
    // accept the whole screen. Without a rectangle, no touch counts.
    if (area == AreaType::UserDefined) return m_UserArea && IsIn(*m_UserArea, screenPoint);
    const Canvas* canvas = Canvas::Above(GetObject().Get());
    const RectTransform* root = canvas ? canvas->GetRootCanvas()->GetTransform()->AsRect() : nullptr;
    // An enum can hold a number beyond its enumerators, which must not index the table.
    if (!root || std::size_t(area) >= std::size(kAreas)) return false;
    const auto point = EventSystem::FindLocalPoint(*root, screenPoint);
    const Vector2 side = kAreas[std::size_t(area)].side;
    // For TopLeft, the local point (-200, 50) gives the products 200 and 50 and is in; (0, 50)
    // gives 0 and is out, as the middle line belongs to neither half.
    return point && (side.x == 0 || side.x * point->x > 0) && (side.y == 0 || side.y * point->y > 0);
}

const Touch* TouchControl::FindNewTouch(AreaType area) const {
    for (const Touch& touch : Input::GetTouches())
        if (touch.phase == TouchPhase::Began && IsInArea(area, touch.position)) return &touch;
    return nullptr;
}

void TouchControl::StepAxes(Vector2 input, bool isDragged, double seconds) {
    m_AxisX->Step(input.x, isDragged, m_IsSmooth, float(seconds));
    m_AxisY->Step(input.y, isDragged, m_IsSmooth, float(seconds));
}

bool TouchControl::StopAxes() {
    // Both are asked before either is stopped, so a result of false leaves both untouched.
    if (m_AxisX->HasInertia() || m_AxisY->HasInertia()) return false;
    m_AxisX->Stop();
    m_AxisY->Stop();
    return true;
}

HALCYON_DESCRIBE_PLAIN(AreaType) {
    NameAreas(type);
}

HALCYON_DESCRIBE_PLAIN(JoystickArea) {
    NameAreas(type);
}

HALCYON_DESCRIBE(TouchControl) {
    type.Stored("axisX", &TouchControl::m_AxisX)
        .Stored("axisY", &TouchControl::m_AxisY)
        .Stored("userArea", &TouchControl::m_UserArea)
        .Stored("smoothAxis", &TouchControl::m_IsSmooth)
        .ReadOnly("axisX", &TouchControl::m_AxisX)
        .ReadOnly("axisY", &TouchControl::m_AxisY)
        .Property("userArea", &TouchControl::m_UserArea)
        .Property("smoothAxis", &TouchControl::m_IsSmooth);
}

}  // namespace halcyon
