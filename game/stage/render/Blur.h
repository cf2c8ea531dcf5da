#pragma once

#include "engine/render/Material.h"
#include "engine/render/RenderPipeline.h"

// Render features that blur. A blur material has a horizontal pass 0 and a vertical pass 1, which reach as
// far as its _BlurSize says.
namespace halcyon {

class XUIManager;

class BlurFeature : public RenderFeature {
    HALCYON_CLASS(BlurFeature, RenderFeature)
public:
    RenderStage renderEvent = RenderStage::BeforePostProcessing;
    int blur_iteration = 4;
    float blur_spread = 1;  ///< by how much each iteration reaches further

protected:
    virtual void Execute(CameraDrawing& drawing) {}

    struct Destination {
        Ptr<RenderTexture> target;
        Ptr<Material> material = nullptr;  ///< none: a plain copy
        int pass = 0;
    };
    /// Blurs what the camera has drawn so far, with sides that are `divisor` times shorter.
    void Blur(CameraDrawing& drawing, const Ptr<Material>& material, int divisor,
              const Destination& to) const;

private:
    class Pass;
    void Create() override;
    void AddPasses(CameraDrawing& drawing) override;

    Ptr<RenderPass> m_Pass;
};

/// Blurs the whole picture in every frame, if there is a shader "Vk/PostEffectBlur".
class PostEffectBlur final : public BlurFeature {
    HALCYON_CLASS(PostEffectBlur, BlurFeature)
public:
    float blur_radius = 1, blur_smooth = 0;

private:
    void Execute(CameraDrawing& drawing) override;

    Ptr<Material> m_Material;
};

/// Serves `XUIManager::takeShot` with a small blurred picture. The first of them to run does, and the game
/// camera returns to its usual renderer.
class SnapshotFeature : public BlurFeature {
    HALCYON_CLASS(SnapshotFeature, BlurFeature)
public:
    Ptr<Material> blur_mat;
    int blur_down_sample = 4;

protected:
    /// The manager that waits for a picture of this camera, if one does.
    Ref<XUIManager> FindRequest(const CameraDrawing& drawing) const;
    void Serve(XUIManager& manager, CameraDrawing& drawing, const Destination& to) const;
};

/// Of the world, into `sceneBlurRt`.
class SceneBlurFeature final : public SnapshotFeature {
    HALCYON_CLASS(SceneBlurFeature, SnapshotFeature)
    void Execute(CameraDrawing& drawing) override;
};

/// Of all that is on the screen, into `uiBlurRt`, through pass 2 of the material.
class UIBlurFeature final : public SnapshotFeature {
    HALCYON_CLASS(UIBlurFeature, SnapshotFeature)
public:
    UIBlurFeature() { renderEvent = RenderStage::AfterTransparent; }

private:
    void Execute(CameraDrawing& drawing) override;
};

}  // namespace halcyon
