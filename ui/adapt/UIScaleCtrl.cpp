/*
 * Zooms and drags a content rectangle within a view. Pinches only move the target scale; the frame
 * hook brings the content's real scale towards it and calls the callback, while drags shift the
 * content at once. Each change of scale or place ends in KeepContentInView, which pulls the
 * content back over the view. Without a content the target still changes, but nothing moves.
 */
#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/events/Gestures.h"
#include "engine/events/PointerEvent.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/RectTransform.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {

/// A view of something larger, which the player drags and zooms with two fingers.
class UIScaleCtrl final : public XBaseComponent, public IDragHandler {
    HALCYON_CLASS(UIScaleCtrl, XBaseComponent)
public:
    float GetTargetScale() const { return m_TargetScale; }
    void SetScaleCallback(Callback<void()> callback) { m_OnScale = std::move(callback); }  ///< while it zooms

    void OnDrag(PointerEvent& event) override;

protected:
    void OnCreated() override;
    void OnEnabled() override { KeepContentInView(); }  // it may have been resized meanwhile
    void OnRectChanged() override { KeepContentInView(); }
    void OnFrame() override;

private:
    void OnPinch(Gesture pinch);
    void Zoom(float change);
    void KeepContentInView();

    float m_MinScale = 0.6f, m_MaxScale = 1.2f;
    Ref<RectTransform> m_Content;
    float m_TargetScale = 0.7f;
    Callback<void()> m_OnScale;
};

void UIScaleCtrl::OnCreated() {
    Zoom(0);
    Gestures::Get()->Pinched.Add({this, &UIScaleCtrl::OnPinch});
}
void UIScaleCtrl::OnPinch(Gesture pinch) {
    // The handler is added once on creation, so a pinch may arrive while this is off; it is
    // dropped then.
    if (IsActiveAndEnabled()) Zoom(pinch.pinchDelta * float(Clock::Step()));
}
void UIScaleCtrl::Zoom(float change) {
    // std::clamp needs a lower limit that isn't above the upper one; with limits of 0.8 and 0.5,
    // both become 0.8.
    m_TargetScale = std::clamp(m_TargetScale + change, m_MinScale, std::max(m_MinScale, m_MaxScale));
}

void UIScaleCtrl::OnDrag(PointerEvent& event) {
    if (Gestures::Get()->IsPinching() || !m_Content) return;
    m_Content->SetAnchoredPosition(m_Content->GetAnchoredPosition() + event.delta);
    KeepContentInView();
}

/// Half the way each frame.
void UIScaleCtrl::OnFrame() {
    Zoom(0);  // the limits may be others now
    if (!m_Content) return;
    const float scale = m_Content->GetLocalScale().x;
    // Halving the way from 1 to 0.7 gives 0.85, 0.775 and so on, so this check is what ends the
    // movement and the callbacks.
    if (Near(scale, m_TargetScale)) return;
    const float next = (scale + m_TargetScale) / 2;
    m_Content->SetLocalScale({next, next, 1});
    m_OnScale();
    KeepContentInView();
}

/// No side of it comes into the view. What is too small for that lies at the left and at the top.
void UIScaleCtrl::KeepContentInView() {
    if (!m_Content) return;
    const RectTransform& view = *GetRectTransform();
    const Vector2 min = view.GetAnchoredPosition() - view.GetSize() / 2, max = min + view.GetSize();
    const Vector2 half = m_Content->GetSize() * (m_Content->GetLocalScale().x / 2);
    Vector2 place = m_Content->GetAnchoredPosition();
    // With a view from -500 to 500 and a half width of 700, a place of 300 puts the left side at
    // -400, inside the view, so the place becomes 200.
    if (place.x - half.x > min.x)
        place.x = min.x + half.x;
    else if (place.x + half.x < max.x)
        place.x = max.x - half.x;
    if (place.y + half.y < max.y)
        place.y = max.y - half.y;
    else if (place.y - half.y > min.y)
        place.y = min.y + half.y;
    m_Content->SetAnchoredPosition(place);
}

HALCYON_DESCRIBE(UIScaleCtrl) {
    type.Implements<IDragHandler>()
        .Setting("MinScale", &UIScaleCtrl::m_MinScale)
        .Setting("MaxScale", &UIScaleCtrl::m_MaxScale)
        .Setting("mContentTrans", &UIScaleCtrl::m_Content)
        .Property("currentScale", &UIScaleCtrl::GetTargetScale)
        .Method("SetScaleCallback", &UIScaleCtrl::SetScaleCallback);
}

}  // namespace halcyon
