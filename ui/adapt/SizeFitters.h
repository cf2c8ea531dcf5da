#pragma once

#include "engine/layout/Layout.h"

namespace halcyon {

/// Hears how much wider the canvas is than the one for which the screens are designed, whenever that changes.
class XSizeFitter : public Component, public ILayoutController {
    HALCYON_CLASS(XSizeFitter, Component)
public:
    void SetLayoutHorizontal() override { ResizeContent(); }
    void SetLayoutVertical() override { ResizeContent(); }

protected:
    void OnCreated() override;
    void OnEnabled() override { ResizeContent(); }
    /// A resized canvas tells nobody whose own rectangle stays.
    void OnLateFrame() override { ResizeContent(); }

    virtual void OnInitComponent() {}
    virtual void OnResizeContent() {}
    /// Its share; negative on a narrow canvas.
    float GetExtraWidth() const { return m_ExtraWidth * m_FitRatio; }
    void Widen();  ///< its rectangle, from the width it was made with

private:
    void ResizeContent();

    float m_FitRatio = 1, m_ExtraWidth = 0, m_OriginWidth = 0;
};

/// Grows with the canvas.
class XContainerWidthFitter final : public XSizeFitter {
    HALCYON_CLASS(XContainerWidthFitter, XSizeFitter)
protected:
    void OnResizeContent() override { Widen(); }
};

/// Tells a script when its rectangle has another size.
class LayoutChange final : public XSizeFitter {
    HALCYON_CLASS(LayoutChange, XSizeFitter)
public:
    void SetAction(Callback<void()> action) { m_Action = std::move(action); }

protected:
    void OnRectChanged() override { m_Action(); }

private:
    Callback<void()> m_Action;
};

}  // namespace halcyon
