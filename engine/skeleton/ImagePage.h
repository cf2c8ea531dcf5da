#pragma once

#include <span>
#include <vector>

#include "engine/skeleton/Attachment.h"

namespace halcyon {

/// The images of some attachments, each once, in one new texture.
class ImagePage {
public:
    /// What does not fit is shrunk. An Error for a texture without its readable copy.
    ImagePage(std::span<const Attachment* const> attachments, int largestSide, int gap);

    const Ptr<Texture>& GetTexture() const { return m_Texture; }
    /// Where its image lies now; nothing for one without image.
    Ptr<Sprite> FindSprite(const Attachment& attachment) const;

private:
    std::size_t PlaceOf(const Attachment& attachment) const;

    Ptr<Texture> m_Texture;
    std::vector<Ptr<Sprite>> m_Sources;
    std::vector<Ptr<Sprite>> m_Packed;
};

}  // namespace halcyon
