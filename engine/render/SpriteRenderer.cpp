/*
 * Builds the quads of a sprite, single or tiled, in the space of its object. GetBounds has
 * UpdateShape gather what the vertices depend on, and BuildTiles runs when that differs from the
 * last time, so an unchanged sprite costs a comparison. AddItems hands on m_Vertices as GetBounds
 * left them, and needs a sprite with a texture.
 */
#include "engine/render/SpriteRenderer.h"

#include <algorithm>
#include <cmath>

#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"

namespace halcyon {

void SpriteRenderer::UpdateShape() {
    Shape shape;
    if (m_Sprite && m_Sprite->GetTexture()) {
        const Vector2 tile = m_Sprite->GetRect().Size() / m_Sprite->GetPixelsPerUnit();
        // 200 x 100 texels at 100 per unit make a tile of 2 x 1; with the pivot in the middle it
        // starts at (-1, -0.5).
        const Vector2 size = m_IsTiled ? m_Size : tile, min = -(size * m_Sprite->GetPivot());
        shape = {{min.x, min.y, size.x, size.y}, m_Sprite->GetOuterUv(), tile};
    }
    if (shape == m_Shape) return;
    m_Shape = shape;
    BuildTiles();
}

void SpriteRenderer::BuildTiles() {
    m_Vertices.clear();
    const auto& [place, uv, wanted] = m_Shape;
    const float area = place.width / wanted.x * place.height / wanted.y;  // in tiles
    // Written as a negation so that NaN, as from 0 / 0, ends here too. With a tile of size 0 the
    // doubling below would not end.
    if (!(place.width > 0 && place.height > 0 && area > 0 && std::isfinite(area))) return;

    // Beyond what one item can hold the tiles grow.
    Vector2 tile = wanted;
    const auto count = [](float length, float step) {
        // The small allowance keeps a rounding error from adding a sliver: 3.00001 tiles make 3
        // columns, not 4.
        return std::max(1.0f, std::ceil(length / step - 1e-4f));
    };
    while (count(place.width, tile.x) * count(place.height, tile.y) > float(DrawItem::kMostQuads))
        tile = tile * 2;

    const auto columns = int(count(place.width, tile.x)), rows = int(count(place.height, tile.y));
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) {
            const Vector2 min = place.Min() + tile * Vector2(float(column), float(row));
            // With tiles of 1, a place 2.5 wide gets a third column of width 0.5, which shows the
            // left half of the picture.
            const Vector2 max{std::min(min.x + tile.x, place.Right()), std::min(min.y + tile.y, place.Top())};
            const float right = uv.x + uv.width * (max.x - min.x) / tile.x,
                        top = uv.y + uv.height * (max.y - min.y) / tile.y;
            // Four corners, clockwise from the lower left; AddItems counts on four to a quad.
            m_Vertices.insert(m_Vertices.end(), {{min, {uv.x, uv.y}, {}},
                                                 {{min.x, max.y}, {uv.x, top}, {}},
                                                 {max, {right, top}, {}},
                                                 {{max.x, min.y}, {right, uv.y}, {}}});
        }
}

Bounds SpriteRenderer::GetBounds() {
    UpdateShape();
    if (m_Vertices.empty()) return {};
    return Bounds{m_Shape.place.Min(), m_Shape.place.Max()}.Transformed(OwnTransform().GetLocalToWorld());
}

void SpriteRenderer::AddItems(DrawList& list, DrawItem& item) {
    item.vertices = m_Vertices;
    item.triangles = DrawItem::QuadTriangles(m_Vertices.size() / 4);
    item.texture = m_Sprite->GetTexture().Get();
    item.tint = m_Color;
    list.Add(item);
}

HALCYON_DESCRIBE(SpriteRenderer) {
    type.Stored("sprite", &SpriteRenderer::m_Sprite)
        .Stored("color", &SpriteRenderer::m_Color)
        .Stored("tiled", &SpriteRenderer::m_IsTiled)
        .Stored("size", &SpriteRenderer::m_Size)
        .Property("sprite", &SpriteRenderer::GetSprite, &SpriteRenderer::SetSprite)
        .Property("color", &SpriteRenderer::GetColor, &SpriteRenderer::SetColor)
        .Property("tiled", &SpriteRenderer::IsTiled, &SpriteRenderer::SetTiled)
        .Property("size", &SpriteRenderer::GetSize, &SpriteRenderer::SetSize);
}

}  // namespace halcyon
