#include "engine/ui/OutlinedLabel.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

void OutlinedLabel::BuildMesh(GraphicMesh& mesh) {
    mesh.Clear();
    const TextLayout& layout = GetLayout();
    mesh.Vertices().reserve(4 * (layout.Rims().size() + layout.Quads().size()));
    for (const TextQuad& rim : layout.Rims()) {
        Color32 color(m_OutlineColor);
        color.a = std::uint8_t(color.a * rim.color.a / 255);
        mesh.AddRect(rim.place, rim.texture, color);
    }
    for (const TextQuad& letter : layout.Quads())
        mesh.AddRect(letter.place, letter.texture, letter.color);
}

HALCYON_DESCRIBE(OutlinedLabel) {
    type.Stored("outlineColor", &OutlinedLabel::m_OutlineColor)
        .Stored("outlineWidth", &OutlinedLabel::m_OutlineWidth);
}

}  // namespace halcyon
