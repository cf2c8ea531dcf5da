/*
 * Measures how much wider the canvas is than the design width and lets a subclass act on it. The
 * hooks for creation, enabling, layout and the late frame all end in ResizeContent, which calls
 * the subclass only on a change.
 */
#include "ui/adapt/SizeFitters.h"

#include "engine/object/ClassBuilder.h"
#include "ui/window/XUIManager.h"

namespace halcyon {

void XSizeFitter::OnCreated() {
    // Taken before the first resize: Widen adds to this width, so repeated calls don't add up.
    if (const RectTransform* rect = GetTransform()->AsRect()) m_OriginWidth = rect->GetSizeDelta().x;
    OnInitComponent();
    ResizeContent();
}

void XSizeFitter::ResizeContent() {
    const float extra = XUIManager::GetCanvasSize().x - XUIManager::PerfectWidth;
    if (Near(extra, m_ExtraWidth)) return;
    m_ExtraWidth = extra;
    OnResizeContent();
}

void XSizeFitter::Widen() {
    if (RectTransform* rect = GetTransform()->AsRect())
        rect->SetSizeDelta({m_OriginWidth + GetExtraWidth(), rect->GetSizeDelta().y});
}

HALCYON_DESCRIBE(XSizeFitter) {
    type.Implements<ILayoutController>().Setting("fitRatio", &XSizeFitter::m_FitRatio);
}

HALCYON_DESCRIBE(XContainerWidthFitter) {}

HALCYON_DESCRIBE(LayoutChange) {
    type.Method("SetAction", &LayoutChange::SetAction);
}

}  // namespace halcyon
