/*
 * Packs the sprites of some attachments into one texture and makes a new sprite for each, held at
 * the same place in m_Packed as its source in m_Sources.
 */
#include "engine/skeleton/ImagePage.h"

#include <algorithm>

#include "engine/render/TexturePacker.h"

namespace halcyon {

ImagePage::ImagePage(std::span<const Attachment* const> attachments, int largestSide, int gap) {
    for (const Attachment* attachment : attachments) {
        // A place below the size means that another attachment brought this sprite already.
        if (!attachment->GetImage() || PlaceOf(*attachment) < m_Sources.size()) continue;
        const Ptr<Sprite>& sprite = attachment->GetImage()->GetSprite();
        if (sprite && sprite->GetTexture()) m_Sources.push_back(sprite);
    }
    const auto [texture, places] = PackSprites(m_Sources, gap, largestSide);
    m_Texture = texture;
    // One side scales both axes, so this relies on a square page.
    const auto side = float(m_Texture->GetWidth());
    for (const Rect& uv : places)
        m_Packed.push_back(
            Make<Sprite>(m_Texture, Rect{uv.x * side, uv.y * side, uv.width * side, uv.height * side}));
}

// Gives the size of m_Sources for what is not there. No null sprite gets into that list, so an
// attachment without image ends there too.
std::size_t ImagePage::PlaceOf(const Attachment& attachment) const {
    const Ptr<Sprite> sprite = attachment.GetImage() ? attachment.GetImage()->GetSprite() : nullptr;
    return std::size_t(std::ranges::find(m_Sources, sprite) - m_Sources.begin());
}

Ptr<Sprite> ImagePage::FindSprite(const Attachment& attachment) const {
    const std::size_t place = PlaceOf(attachment);
    return place < m_Packed.size() ? m_Packed[place] : nullptr;
}

}  // namespace halcyon
