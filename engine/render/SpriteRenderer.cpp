#include "engine/render/SpriteRenderer.h"

#include "engine/object/ClassBuilder.h"
#include "engine/object/FieldTypes.h"
#include "engine/scene/Transform.h"

namespace halcyon {

void SpriteRenderer::Draw(DrawList& list) {
    if (!m_Sprite || !m_Sprite->GetTexture()) return;
    static constexpr std::array<std::uint32_t, 6> triangles{0, 1, 2, 2, 3, 0};
    const Rect texels = m_Sprite->GetRect(), uv = m_Sprite->GetOuterUv();
    const Vector2 size = texels.Size() / m_Sprite->GetPixelsPerUnit(), min = -(size * m_Sprite->GetPivot()),
                  max = min + size;
    m_Vertices = {{{min, {uv.x, uv.y}, {}},
                   {{min.x, max.y}, {uv.x, uv.Top()}, {}},
                   {max, {uv.Right(), uv.Top()}, {}},
                   {{max.x, min.y}, {uv.Right(), uv.y}, {}}}};

    const Transform& transform = *GetTransform();
    const Matrix4& toWorld = transform.GetLocalToWorld();
    list.Add({.vertices = m_Vertices,
              .triangles = triangles,
              .toWorld = toWorld,
              .material = m_Material.Get(),
              .texture = m_Sprite->GetTexture().Get(),
              .tint = m_Color,
              .layer = std::uint8_t(GetObject()->GetLayer()),
              .sortingLayer = std::int16_t(m_SortingLayer),
              .sortingOrder = std::int16_t(m_SortingOrder),
              .place = {toWorld.m[3][0], toWorld.m[3][1], toWorld.m[3][2]}});
}

HALCYON_DESCRIBE_PLAIN(SortingLayer) {
    type.Name("Default", SortingLayer::Default).Name("Top", SortingLayer::Top);
}

HALCYON_DESCRIBE(SpriteRenderer) {
    type.Stored("sprite", &SpriteRenderer::m_Sprite)
        .Stored("material", &SpriteRenderer::m_Material)
        .Stored("color", &SpriteRenderer::m_Color)
        .Stored("sortingLayer", &SpriteRenderer::m_SortingLayer)
        .Stored("sortingOrder", &SpriteRenderer::m_SortingOrder)
        .Property("sprite", &SpriteRenderer::GetSprite, &SpriteRenderer::SetSprite)
        .Property("color", &SpriteRenderer::GetColor, &SpriteRenderer::SetColor)
        .Property("sortingOrder", &SpriteRenderer::GetSortingOrder, &SpriteRenderer::SetSortingOrder);
}

}  // namespace halcyon
