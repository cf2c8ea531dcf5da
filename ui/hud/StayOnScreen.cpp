#include <algorithm>
#include <utility>

#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"

namespace halcyon {

/// Keeps its rectangle in the view of the canvas's camera, as long as that takes no more than its own size:
/// what belongs to somebody beyond the edge leaves with him.
class StayOnScreen final : public Component {
    HALCYON_CLASS(StayOnScreen, Component)
protected:
    void OnLateFrame() override;

private:
    Vector2 m_Shift;  // from where it would be
};

namespace {

constexpr float kMargin = 0.01f;  // of the view

/// Along one axis. `from` and `to` are its ends in the view, as it lies now.
float FindShift(float from, float to, float size, float shift) {
    if (!(from < to)) return 0;
    const float view = size / (to - from);
    const float before = (from - kMargin) * view - shift, behind = (1 - kMargin - to) * view + shift;
    return std::clamp(before < 0 ? -before : std::min(behind, 0.0f), -size, size);
}

}  // namespace

void StayOnScreen::OnLateFrame() {
    const Ref<Canvas> canvas = GetComponentInParent<Canvas>();
    const Ref<Camera> camera = canvas ? canvas->GetCamera() : nullptr;
    RectTransform* place = GetTransform()->AsRect();
    if (!camera || !place) return;
    const std::array<Vector3, 4> corners = place->GetWorldCorners();
    const Vector3 from = camera->WorldToViewportPoint(corners[0]),
                  to = camera->WorldToViewportPoint(corners[2]);
    const Vector2 size = place->GetSize();
    const Vector3 scale = place->GetLocalScale();
    const Vector2 shift{FindShift(from.x, to.x, size.x * scale.x, m_Shift.x),
                        FindShift(from.y, to.y, size.y * scale.y, m_Shift.y)};
    place->SetAnchoredPosition(place->GetAnchoredPosition() + shift - std::exchange(m_Shift, shift));
}

HALCYON_DESCRIBE(StayOnScreen) {}

}  // namespace halcyon
