#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace halcyon {

class Canvas;
class Renderer;
class XUIWindow;

/// Keeps other canvases and effects of a window some steps above its own canvas, or below it, wherever the
/// window is stacked.
class XCanvasDepth final : public Component {
    HALCYON_CLASS(XCanvasDepth, Component)
public:
    void SetBaseDepth(int depth);  ///< the window calls it with its own
    int GetDepthInFact() const { return m_Depth; }
    int GetOffset() const { return m_Offset; }
    void SetOffset(int offset);

protected:
    void OnEnabled() override { JoinWindow(); }
    void OnParentChanged() override { JoinWindow(); }
    void OnDisabled() override;

private:
    void JoinWindow();

    int m_Offset = 0, m_Depth = 0;
    std::vector<Ref<Canvas>> m_Canvases;
    std::vector<Ref<Renderer>> m_Renderers;
    Ref<XUIWindow> m_Window;
};

}  // namespace halcyon
