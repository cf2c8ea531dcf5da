#pragma once

#include "engine/render/Batcher.h"

namespace halcyon {

class Camera;

/// Draws the frames: the cameras in their order, each what it sees of one common list, then the overlay.
class Renderer {
public:
    explicit Renderer(GpuDevice& device);
    ~Renderer();
    Renderer(const Renderer&) = delete;
    Renderer& operator=(const Renderer&) = delete;

    static Renderer* Current();  ///< null where nothing is drawn

    void DrawFrame();
    void DrawNow(Camera& camera);  ///< one camera, outside the frame's own drawing

    /// What lies over everything, in pixels from the lower left. Lasts for one frame.
    DrawList& GetOverlay() { return m_Overlay; }

    Batcher& GetBatcher() { return m_Batcher; }

private:
    void Collect();
    void Draw(Camera& camera);

    Batcher m_Batcher;
    DrawList m_List, m_Overlay;
    bool m_ScreenIsClear = false;
};

}  // namespace halcyon
