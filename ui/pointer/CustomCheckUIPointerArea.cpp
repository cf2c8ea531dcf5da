/*
 * Looks in every frame for a pointer press, and reports one that lies in none of the listed
 * rectangles. The frame hook checks the time first, then the place, and then runs the stored
 * callback before it raises the click event. The template supplies the rectangles and the
 * interval.
 */
#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"
#include "ui/widget/XBaseComponent.h"
#include "ui/window/XUIManager.h"

namespace halcyon {

/// Tells of presses outside some rectangles, so that a pop-up closes when the player taps elsewhere. Its
/// click callback hears of them too.
class CustomCheckUIPointerArea final : public XBaseComponent {
    HALCYON_CLASS(CustomCheckUIPointerArea, XBaseComponent)
public:
    void SetOnPointOutAreaCallback(Callback<void()> callback) { m_OnPressOutside = std::move(callback); }

protected:
    void OnFrame() override;

private:
    bool IsInside(Vector2 point) const;

    std::vector<Ref<RectTransform>> m_Areas;
    Callback<void()> m_OnPressOutside;
    float m_Interval = 0.2f;  // at least between two presses that count
    double m_NextPress = 0;
};

void CustomCheckUIPointerArea::OnFrame() {
    if (!Input::DidPointerGoDown() || Clock::Time() <= m_NextPress) return;
    // The interval starts with a press inside a rectangle, too, but not with one that was ignored:
    // with 0.2, after a press at 10.0 one at 10.1 is dropped and one at 10.3 counts.
    m_NextPress = Clock::Time() + m_Interval;
    if (IsInside(Input::GetPointerPosition())) return;
    m_OnPressOutside();
    if (HasCallback(WidgetEvent::Click)) Raise(WidgetEvent::Click, XClickParam(GetObject()));
}

/// Edges are inside.
bool CustomCheckUIPointerArea::IsInside(Vector2 point) const {
    const Ref<Camera> camera = XUIManager::GetUICamera();
    // Without a UI camera the world corners are taken as screen points.
    const auto project = [&](Vector3 corner) { return camera ? camera->WorldToScreenPoint(corner) : corner; };
    for (const Ref<RectTransform>& area : m_Areas) {
        // An empty entry is skipped; if no area is left, every press is outside.
        if (!area) continue;
        const auto corners = area->GetWorldCorners();
        const Vector3 min = project(corners[0]), max = project(corners[2]);
        if (point.x >= min.x && point.x <= max.x && point.y >= min.y && point.y <= max.y) return true;
    }
    return false;
}

HALCYON_DESCRIBE(CustomCheckUIPointerArea) {
    type.Stored("m_CheckRectTransList", &CustomCheckUIPointerArea::m_Areas)
        .Stored("m_UpdateInterval", &CustomCheckUIPointerArea::m_Interval)
        .Method("SetOnPointOutAreaCallback", &CustomCheckUIPointerArea::SetOnPointOutAreaCallback);
}

}  // namespace halcyon
