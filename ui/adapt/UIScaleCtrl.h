/*
 * Holds the state of a zoomable view: the content rectangle, a target scale with its limits, a
 * callback for scripts and a flag for pinching. Creation passes 0 to Zoom, which asks for no
 * change of the starting 0.7; that lies within the default limits of 0.6 and 1.2.
 */
#pragma once

#include "engine/events/Gestures.h"
#include "engine/events/PointerEvent.h"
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
    void OnCreated() override { Zoom(0); }
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;

private:
    void OnTwoFingers(Gesture gesture);
    void OnPinchIn(Gesture gesture);
    void OnPinchOut(Gesture gesture);
    void OnPinchEnd(Gesture gesture);
    void Zoom(float change);
    void KeepContentInView();

    float m_MinScale = 0.6f, m_MaxScale = 1.2f;
    Ref<RectTransform> m_Content;
    float m_TargetScale = 0.7f;
    Callback<void()> m_OnScale;
    bool m_IsPinching = false;
    Ref<Gestures> m_Gestures;
};

}  // namespace halcyon
