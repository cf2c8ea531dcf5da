/*
 * Turns a sprite's rectangle of texels into texture coordinates and into a picture of its own;
 * both go through GetRect, which settles what an unset rectangle means.
 */
#include "engine/render/Sprite.h"

#include <algorithm>

#include "engine/object/ClassBuilder.h"
#include "engine/object/FieldTypes.h"

namespace halcyon {

Sprite::Sprite(Ptr<Texture> texture, Rect texels, Vector2 pivot, Vector4 border)
    : m_Texture(std::move(texture)), m_Rect(texels), m_Pivot(pivot), m_Border(border) {}

Rect Sprite::GetRect() const {
    // A width of 0 or less stands for unset, whatever the other numbers are.
    if (m_Rect.width > 0 || !m_Texture) return m_Rect;
    return {0, 0, float(m_Texture->GetWidth()), float(m_Texture->GetHeight())};
}

Rect Sprite::GetOuterUv() const {
    if (!m_Texture || m_Texture->GetWidth() == 0 || m_Texture->GetHeight() == 0) return {};
    const Rect rect = GetRect();
    const auto width = float(m_Texture->GetWidth()), height = float(m_Texture->GetHeight());
    // Texels 32 to 64 of a texture 128 wide give x = 0.25 and width = 0.25.
    return {rect.x / width, rect.y / height, rect.width / width, rect.height / height};
}

Picture Sprite::GetPicture() const {
    const Rect rect = GetRect();
    Picture picture = m_Texture->GetPicture({int(rect.x), int(rect.y), int(rect.width), int(rect.height)});
    if (!m_Texture->IsPremultiplied()) return picture;
    // Undoes Premultiply: 64 under alpha 128 becomes (64 * 255 + 64) / 128 = 128. Alpha 0 would
    // divide by zero and 255 changes nothing, so both are skipped; the limit catches a channel
    // larger than its alpha.
    for (Color32& texel : picture.texels)
        if (texel.a > 0 && texel.a < 255)
            for (std::uint8_t* channel : {&texel.r, &texel.g, &texel.b})
                *channel = std::uint8_t(std::min((*channel * 255 + texel.a / 2) / texel.a, 255));
    return picture;
}

HALCYON_DESCRIBE(Sprite) {
    type.Stored("texture", &Sprite::m_Texture)
        .Stored("rect", &Sprite::m_Rect)
        .Stored("pivot", &Sprite::m_Pivot)
        .Stored("border", &Sprite::m_Border)
        .Stored("pixelsPerUnit", &Sprite::m_PixelsPerUnit)
        .Property("texture", &Sprite::GetTexture)
        .Property("rect", &Sprite::GetRect)
        .Property("pivot", &Sprite::GetPivot);
}

}  // namespace halcyon
