/*
 * Puts canvases and renderers at the window's depth plus an offset. The component registers with
 * the window it finds among its parents when it is enabled or gets another parent, and leaves it
 * when disabled; m_Window remembers which one to leave.
 */
#include "ui/adapt/XCanvasDepth.h"

#include "engine/object/ClassBuilder.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Canvas.h"
#include "ui/window/XUIWindow.h"

namespace halcyon {

void XCanvasDepth::SetBaseDepth(int depth) {
    // A window at 100 and an offset of -2 give 98, which each listed canvas and renderer gets
    // alike.
    m_Depth = depth + m_Offset;
    for (const Ref<Canvas>& canvas : m_Canvases)
        if (canvas) canvas->SetSortingOrder(m_Depth);
    for (const Ref<Renderer>& renderer : m_Renderers)
        if (renderer) renderer->SetSortingOrder(m_Depth);
}

void XCanvasDepth::SetOffset(int offset) {
    m_Offset = offset;
    if (!m_Window) return;
    // Without leaving first, JoinWindow would find the same window and return before registering.
    OnDisabled();
    JoinWindow();  // which stacks it anew
}

void XCanvasDepth::JoinWindow() {
    const Ref<XUIWindow> window = GetComponentInParent<XUIWindow>();
    if (window == m_Window) return;
    OnDisabled();
    m_Window = window;
    if (window) window->RegisterCanvasDepth(this);
}
void XCanvasDepth::OnDisabled() {
    if (m_Window) m_Window->UnregisterCanvasDepth(this);
    m_Window = nullptr;
}

HALCYON_DESCRIBE(XCanvasDepth) {
    type.Stored("depthOffset", &XCanvasDepth::m_Offset)
        .Property("depthOffset", &XCanvasDepth::GetOffset, &XCanvasDepth::SetOffset)
        .Stored("m_bindingCanvasList", &XCanvasDepth::m_Canvases)
        .Stored("m_bindingRendererList", &XCanvasDepth::m_Renderers)
        .Method("SetBaseDepth", &XCanvasDepth::SetBaseDepth)
        .Method("GetDepthInFact", &XCanvasDepth::GetDepthInFact);
}

}  // namespace halcyon
