#include "ui/pointer/CustomCheckUIPointerArea.h"

#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"
#include "ui/window/XUIManager.h"

namespace halcyon {

void CustomCheckUIPointerArea::OnFrame() {
    if (!Input::DidPointerGoDown() || Clock::Time() <= m_NextPress) return;
    m_NextPress = Clock::Time() + m_Interval;
    if (IsInside(Input::GetPointerPosition())) return;
    m_OnPressOutside();
    if (HasCallback(WidgetEvent::Click)) Raise(WidgetEvent::Click, XClickParam(GetObject()));
}

/// Edges are inside.
bool CustomCheckUIPointerArea::IsInside(Vector2 point) const {
    const Ref<Camera> camera = XUIManager::GetUICamera();
    const auto project = [&](Vector3 corner) { return camera ? camera->WorldToScreenPoint(corner) : corner; };
    for (const Ref<RectTransform>& area : m_Areas) {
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
