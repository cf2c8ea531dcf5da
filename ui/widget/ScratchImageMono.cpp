#include <optional>
#include <vector>

#include "engine/core/Numbers.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/CommandList.h"
#include "engine/scene/Routine.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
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

namespace {

constexpr double kSecondsPerPoint = 0.5;

int MaskProperty() {
    return Material::PropertyToID("_AlphaTex");
}

Ptr<Mesh> MakeUnitQuad() {
    std::vector<Vertex> vertices;
    for (const Vector2 corner : {Vector2{0, 0}, Vector2{0, 1}, Vector2{1, 0}, Vector2{1, 1}})
        vertices.push_back({corner, corner, Color32()});
    const auto quad = Make<Mesh>();
    quad->SetVertices(std::move(vertices));
    quad->SetTriangles({0, 1, 2, 3, 2, 1});
    quad->DropReadableCopy();
    return quad;
}

}  // namespace

void ScratchImageMono::InitScratchImage() {
    ReleaseMiniMapMask();
    if (!m_MaskImage) return;
    m_Size = m_MaskImage->GetRectTransform().GetSize();
    const int width = ClampToInt(m_Size.x * ALPHA_RT_SCALE), height = ClampToInt(m_Size.y * ALPHA_RT_SCALE);
    if (width <= 0 || height <= 0) return;

    m_Texture = Make<RenderTexture>(width, height, 0, TexelFormat::Alpha8);
    m_Texture->SetName("_BrushAlpha");
    m_Quad = MakeUnitQuad();
    m_Commands = Make<CommandList>("PaintOncb");
    if (m_PaintMaterial) m_PaintMaterial->SetInstanced(true);
    m_MaskMaterial = m_MaskImage->GetMaterial();
    if (m_MaskMaterial) m_MaskMaterial->SetTexture(MaskProperty(), m_Texture);
    ResetMask();
}

void ScratchImageMono::ReleaseMiniMapMask() {
    StopRoutines();  // a path belongs to the mask that it began on
    // The material is shared: another mask may have put its own texture there since.
    if (m_MaskMaterial && m_MaskMaterial->GetTexture(MaskProperty()) == m_Texture)
        m_MaskMaterial->SetTexture(MaskProperty(), nullptr);
    m_MaskMaterial = nullptr;
    m_Texture = nullptr;
    m_Quad = nullptr;
    m_Commands = nullptr;
}

void ScratchImageMono::BeginPainting() {
    m_Commands->SetTarget(m_Texture);
    m_Commands->SetViewProjection({}, Matrix4::Orthographic(0, m_Size.x, 0, m_Size.y, -1, 1));
}

void ScratchImageMono::ResetMask() {
    if (!m_Texture) return;
    BeginPainting();
    m_Commands->ClearTarget(true, true, {0, 0, 0, 0});
    m_Commands->Run();
}

void ScratchImageMono::ShowSinglePoint(Vector2 point) {
    ShowHistoryPathSync({point});
}

void ScratchImageMono::ShowHistoryPathSync(const std::vector<Vector2>& points) {
    if (!m_Texture || !m_PaintMaterial) return;
    m_PaintMaterial->SetTexture(Material::PropertyToID("_MainTex"),
                                m_Brush ? m_Brush.Get() : Texture::Plain(Color32()));
    m_PaintMaterial->SetFloat(Material::PropertyToID("_BrushAlpha"), m_BrushAlpha);
    const Vector3 stamp{m_BrushSize, m_BrushSize, m_BrushSize};
    BeginPainting();
    for (const Vector2 point : points)
        if (Rect{0, 0, m_Size.x, m_Size.y}.Contains(point))
            m_Commands->DrawMesh(m_Quad, Matrix4::Compose(point - stamp.XY() / 2, {}, stamp),
                                 m_PaintMaterial);
    m_Commands->Run();
}

std::optional<int> ScratchImageMono::ShowHistoryPathAsync(std::vector<Vector2> points) {
    if (points.empty()) return std::nullopt;
    return StartRoutine(Walk(std::move(points)));
}

Routine ScratchImageMono::Walk(std::vector<Vector2> points) {
    for (const Vector2 point : points) {
        ShowSinglePoint(point);
        co_await Wait::Seconds(kSecondsPerPoint);
    }
}

HALCYON_DESCRIBE(ScratchImageMono) {
    using Self = ScratchImageMono;
    type.Constant("ALPHA_RT_SCALE", ALPHA_RT_SCALE)
        .Setting("maskImage", &Self::m_MaskImage)
        .Setting("brushTex", &Self::m_Brush)
        .Setting("brushSize", &Self::m_BrushSize)
        .Setting("paintStep", &Self::m_PaintStep)
        .Setting("brushAlpha", &Self::m_BrushAlpha)
        .Setting("paintMaterial", &Self::m_PaintMaterial)
        .Method("InitScratchImage", &Self::InitScratchImage)
        .Method("ShowSinglePoint", &Self::ShowSinglePoint)
        .Method("ShowHistoryPathSync", &Self::ShowHistoryPathSync)
        .Method("ShowHistoryPathAsync", &Self::ShowHistoryPathAsync)
        .Method("ResetMask", &Self::ResetMask)
        .Method("ReleaseMiniMapMask", &Self::ReleaseMiniMapMask);
}

}  // namespace halcyon
