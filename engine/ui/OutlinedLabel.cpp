/*
 * Builds text with a rim from two sets of quads in one mesh. The rims of the whole text come
 * before its first letter, so that no rim covers a neighbouring letter.
 */
#include "engine/object/ClassBuilder.h"
#include "engine/ui/Label.h"

namespace halcyon {

/// Text with a rim, to be read on any ground.
class OutlinedLabel final : public Label {
    HALCYON_CLASS(OutlinedLabel, Label)
protected:
    void BuildMesh(GraphicMesh& mesh) override;
    float GetRim() const override { return m_OutlineWidth; }

private:
    Color m_OutlineColor{0, 0, 0, 1};
    float m_OutlineWidth = 2;
};

void OutlinedLabel::BuildMesh(GraphicMesh& mesh) {
    mesh.Clear();
    const TextLayout& layout = GetLayout();
    mesh.Vertices().reserve(4 * (layout.Rims().size() + layout.Quads().size()));
    for (const TextQuad& rim : layout.Rims()) {
        Color32 color(m_OutlineColor);
        // The rim fades with the alpha of its quad: 200 and 128 give 200 * 128 / 255 = 100. The
        // product is an int, so it does not overflow before the division.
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
