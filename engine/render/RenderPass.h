#pragma once

#include "engine/render/RenderTexture.h"

namespace halcyon {

class CameraDrawing;

/// When a pass runs. Content may name any number between these.
HALCYON_ENUM(RenderStage, Objects = 450, AfterTransparent = 500, BeforePostProcessing = 550,
             PostProcessing = 600)

/// One step in the drawing of a camera. An exception ends the one hook that threw it.
class RenderPass : public Counted {
    HALCYON_CLASS(RenderPass, Counted)
public:
    /// Where CameraDrawing::DrawObjects goes while the pass runs.
    struct Output {
        Ptr<RenderTexture> target;  ///< none: the camera's colour target
        bool clears = false;
        Color background;
    };

    RenderStage GetStage() const { return m_Stage; }
    void SetStage(RenderStage stage) { m_Stage = stage; }

    // In this order. All passes are set up before the first runs, and cleaned up after the last.
    virtual void SetUp(CameraDrawing& drawing) {}
    virtual void Configure(CameraDrawing& drawing, Output& output) {}
    virtual void Execute(CameraDrawing& drawing) {}
    virtual void CleanUpCamera(CameraDrawing& drawing) {}
    virtual void CleanUpFrame() {}  ///< once, however many cameras it served

private:
    RenderStage m_Stage = RenderStage::AfterTransparent;
};

}  // namespace halcyon
