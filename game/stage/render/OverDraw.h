#pragma once

#include <vector>

#include "engine/render/Material.h"
#include "engine/render/RenderPipeline.h"

// For developers who want to know how often each point of the screen is drawn.
namespace halcyon {

class Camera;

/// A path that draws all opaque objects with one material, then all transparent ones with another.
class OverDrawRendererData final : public RenderPath {
    HALCYON_CLASS(OverDrawRendererData, RenderPath)
public:
    explicit OverDrawRendererData(Ptr<Material> opaque = nullptr, Ptr<Material> transparent = nullptr)
        : m_OverDrawQuad(std::move(opaque)), m_OverDrawTransparent(std::move(transparent)) {}

protected:
    void AddOwnPasses(CameraDrawing& drawing) override;

private:
    Ptr<Material> m_OverDrawQuad, m_OverDrawTransparent;
    std::vector<Ptr<RenderPass>> m_Passes;
};

/// Draws a camera once more in every frame, for some seconds, and logs what it finds.
class SceneEvla final : public Counted {
    HALCYON_CLASS(SceneEvla, Counted)
public:
    /// One texel, by column and row, is watched apart.
    SceneEvla(Ref<Camera> camera, int width, int height, float seconds, int whereX, int whereY);

    bool Update();  ///< once a frame; true when the time is over

    /// The first two both count the texels that are not black; the third is 1 if the watched one is not.
    void GetCameraOverDrawData(int* pixTotal, int* pixActualDraw, int* pixOverDraw);
    void GetOverDrawData(const Texture* texture, int* pixTotal, int* pixActualDraw, int* pixOverDraw) const;

    bool IsEmptyPix(float r, float g, float b) const { return r == 0 && g == 0 && b == 0; }
    int DrawPixTimes(float, float, float) const { return 0; }
    // From the green of a texel, to which each drawing adds 0.04.
    int DrawPixTimesForLinear(float green) const;
    int DrawPixTimesForGamma(float green) const;

private:
    Ref<Camera> m_Camera;
    Ptr<RenderTexture> m_Target, m_OldTarget;
    float m_Time = 0, m_Seconds;
    int m_WhereX, m_WhereY;
};

}  // namespace halcyon
