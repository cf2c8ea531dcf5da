#pragma once

#include "engine/render/RenderPipeline.h"

namespace halcyon {

/// Lets the shaders of later passes read what the camera has drawn, as _GrabTex.
class GrabRendererFeature final : public RenderFeature {
    HALCYON_CLASS(GrabRendererFeature, RenderFeature)
protected:
    void Create() override;
    void AddPasses(CameraDrawing& drawing) override;

private:
    Ptr<RenderPass> m_Pass;
};

}  // namespace halcyon
