#pragma once

#include <optional>
#include <vector>

#include "engine/render/CommandList.h"
#include "engine/ui/Image.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {

/// The mask over a map that keeps where the player has been. A brush stamps into a texture that the material
/// of the mask's image reads as "_AlphaTex". Points are units of that image from its lower left corner.
class ScratchImageMono final : public XBaseComponent {
    HALCYON_CLASS(ScratchImageMono, XBaseComponent)
public:
    static constexpr float ALPHA_RT_SCALE = 0.4f;  ///< texels for one unit

    void SetData(const Value&) override { InitScratchImage(); }
    void InitScratchImage();  ///< at the image's present size. Nothing is painted before.
    void ReleaseMiniMapMask();
    void ResetMask();

    void ShowSinglePoint(Vector2 point);  ///< one outside the mask is ignored
    void ShowHistoryPathSync(const std::vector<Vector2>& points);
    /// Two points a second. Answers the number of the routine, if there are points.
    std::optional<int> ShowHistoryPathAsync(std::vector<Vector2> points);

protected:
    void OnDestroyed() override { ReleaseMiniMapMask(); }

private:
    void BeginPainting();
    Routine Walk(std::vector<Vector2> points);

    Ref<Image> m_MaskImage;
    Ptr<Texture> m_Brush;  // white unless set
    Ptr<Material> m_PaintMaterial;
    float m_BrushSize = 50, m_BrushAlpha = 1;
    float m_PaintStep = 5;  // between the stamps of a stroke; all strokes are single points

    Vector2 m_Size;
    Ptr<RenderTexture> m_Texture;
    Ptr<Material> m_MaskMaterial;
    Ptr<Mesh> m_Quad;
    Ptr<CommandList> m_Commands;
};

}  // namespace halcyon
