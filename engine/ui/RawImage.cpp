/*
 * Draws one rectangle with a chosen part of a texture. Setters store their value and report what
 * has become stale, and BuildMesh later reads the rectangle, the part and the colour.
 */
#include "engine/ui/RawImage.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

void RawImage::SetTexture(Ptr<Texture> texture) {
    m_Texture = std::move(texture);
    // BuildMesh does not use the texture, so the vertices stay good when it changes.
    LookChanged();
}

void RawImage::SetUvRect(Rect rect) {
    if (rect == m_UvRect) return;
    m_UvRect = rect;
    MarkVerticesDirty();
}

// One texel becomes one unit, counting only the part that is shown: 256 texels with a UV width of
// 0.5 give a width of 128. Without a texture the size stays. The anchors are kept, so a stretched
// rectangle gets the same size through its size delta.
void RawImage::SetNativeSize() {
    if (!m_Texture) return;
    GetRectTransform().SetSizeWithCurrentAnchors(RectTransform::Horizontal,
                                                 float(m_Texture->GetWidth()) * m_UvRect.width);
    GetRectTransform().SetSizeWithCurrentAnchors(RectTransform::Vertical,
                                                 float(m_Texture->GetHeight()) * m_UvRect.height);
}

void RawImage::BuildMesh(GraphicMesh& mesh) {
    mesh.Clear();
    mesh.AddRect(GetRectTransform().GetRect(), m_UvRect, GetColor());
}

HALCYON_DESCRIBE(RawImage) {
    type.Stored("texture", &RawImage::m_Texture)
        .Stored("uvRect", &RawImage::m_UvRect)
        .Property("texture", &RawImage::GetTexture, &RawImage::SetTexture)
        .Property("uvRect", &RawImage::GetUvRect, &RawImage::SetUvRect)
        .Method("SetNativeSize", &RawImage::SetNativeSize);
}

}  // namespace halcyon
