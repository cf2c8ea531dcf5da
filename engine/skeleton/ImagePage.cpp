#include "engine/skeleton/ImagePage.h"

#include <algorithm>

#include "engine/render/Picture.h"
#include "engine/render/TexturePacker.h"

namespace halcyon {

static Picture StraightPictureOf(const Sprite& sprite) {
    const Rect rect = sprite.GetRect();
    Picture picture =
        sprite.GetTexture()->GetPicture({int(rect.x), int(rect.y), int(rect.width), int(rect.height)});
    if (!sprite.GetTexture()->IsPremultiplied()) return picture;
    for (Color32& texel : picture.texels)
        if (texel.a > 0 && texel.a < 255)
            for (std::uint8_t* channel : {&texel.r, &texel.g, &texel.b})
                *channel = std::uint8_t(std::min((*channel * 255 + texel.a / 2) / texel.a, 255));
    return picture;
}

ImagePage::ImagePage(std::span<const Attachment* const> attachments, int largestSide, int gap)
    : m_Texture(Make<Texture>()) {
    std::vector<Picture> pictures;
    for (const Attachment* attachment : attachments) {
        if (!attachment->GetImage() || PlaceOf(*attachment) < m_Sources.size()) continue;
        const Ptr<Sprite>& sprite = attachment->GetImage()->GetSprite();
        if (!sprite || !sprite->GetTexture()) continue;
        m_Sources.push_back(sprite.Get());
        pictures.push_back(StraightPictureOf(*sprite));
    }
    const std::vector<Rect> places = PackTextures(*m_Texture, pictures, gap, largestSide);
    const auto side = float(m_Texture->GetWidth());
    for (const Rect& uv : places)
        m_Packed.push_back(
            Make<Sprite>(m_Texture, Rect{uv.x * side, uv.y * side, uv.width * side, uv.height * side}));
}

std::size_t ImagePage::PlaceOf(const Attachment& attachment) const {
    const Sprite* sprite = attachment.GetImage() ? attachment.GetImage()->GetSprite().Get() : nullptr;
    return std::size_t(std::ranges::find(m_Sources, sprite) - m_Sources.begin());
}

Ptr<Sprite> ImagePage::FindSprite(const Attachment& attachment) const {
    const std::size_t place = PlaceOf(attachment);
    return place < m_Packed.size() ? m_Packed[place] : nullptr;
}

}  // namespace halcyon
