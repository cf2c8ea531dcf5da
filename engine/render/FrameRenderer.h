#pragma once

#include "engine/render/Camera.h"
#include "engine/render/CameraDrawing.h"

namespace halcyon {

/// Draws the frames: the cameras in their order, each what it sees of one common list, then the overlay. An
/// exception ends the one camera whose drawing threw it.
class FrameRenderer {
public:
    explicit FrameRenderer(GpuDevice& device);
    ~FrameRenderer();
    FrameRenderer(const FrameRenderer&) = delete;
    FrameRenderer& operator=(const FrameRenderer&) = delete;

    static FrameRenderer* Current();  ///< null where nothing is drawn

    /// Shows a sub-mesh to all cameras in this frame only.
    static void DrawMesh(Ptr<Mesh> mesh, const Matrix4& toWorld, Ptr<Material> material, Layer layer,
                         int subMesh = 0);

    void DrawFrame();
    void DrawNow(Camera& camera);  ///< one camera; an Error while another one is being drawn

    /// What lies over everything, in pixels from the lower left. Lasts for one frame.
    DrawList& GetOverlay() { return m_Overlay; }

    Batcher& GetBatcher() { return m_Batcher; }

private:
    struct LooseMesh {
        Ptr<Mesh> mesh;
        Ptr<Material> material;
        DrawItem item;
    };
    void Collect();
    void DrawCameras();

    Batcher m_Batcher;
    DrawList m_List, m_Overlay;
    CameraDrawing m_Drawing{m_Batcher, m_List};
    std::vector<Ref<Camera>> m_Cameras;  // those being drawn
    std::vector<LooseMesh> m_LooseMeshes;
    bool m_ScreenIsClear = false;
};

}  // namespace halcyon
