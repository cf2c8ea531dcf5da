#include "engine/ui/OutlinedLabel.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

void OutlinedLabel::BuildMesh(GraphicMesh& mesh) {
    constexpr float kSlant = 0.7071f;
    constexpr Vector2 kAround[] = {
        {1, 0},           {0, 1}, {-1, 0}, {0, -1}, {kSlant, kSlant}, {-kSlant, kSlant}, {-kSlant, -kSlant},
        {kSlant, -kSlant}};
    mesh.Clear();
    const auto& letters = GetLayout().Quads();
    for (const Vector2 side : kAround)
        for (TextQuad copy : letters) {
            Color32 color(m_OutlineColor);
            color.a = std::uint8_t(color.a * copy.color.a / 255);
            copy.place.x += side.x * m_OutlineWidth;
            copy.place.y += side.y * m_OutlineWidth;
            mesh.AddRect(copy.place, copy.texture, color);
        }
    for (int coat = 0; coat < 2; ++coat)  // after one, the rim would darken thin strokes
        for (const TextQuad& letter : letters)
            mesh.AddRect(letter.place, letter.texture, letter.color);
}

HALCYON_DESCRIBE(OutlinedLabel) {
    type.Stored("outlineColor", &OutlinedLabel::m_OutlineColor)
        .Stored("outlineWidth", &OutlinedLabel::m_OutlineWidth);
}

}  // namespace halcyon
