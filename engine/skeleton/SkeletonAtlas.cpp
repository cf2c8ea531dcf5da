/*
 * Finds sprites by region name and wraps them as images that carry a material. FindRegion hands
 * its sprite to ImageOf, which also takes sprites from outside the regions. ImageOf remembers the
 * first image of each texture and reuses its material.
 */
#include "engine/skeleton/SkeletonAtlas.h"

#include <algorithm>

#include "engine/object/ClassBuilder.h"

namespace halcyon {

Ptr<AttachmentImage> SkeletonAtlas::FindRegion(std::string_view name) {
    const auto region = std::ranges::find(m_Regions, name, &Region::name);
    return region == m_Regions.end() ? nullptr : ImageOf(region->sprite);
}

Ptr<AttachmentImage> SkeletonAtlas::ImageOf(const Ptr<Sprite>& sprite) {
    if (!sprite || !sprite->GetTexture()) return nullptr;
    // Only the material is taken from a matching page; the image is new, since its sprite may be
    // another part of that texture.
    for (const Ptr<AttachmentImage>& page : m_Pages)
        if (page->GetMaterial() && page->GetSprite()->GetTexture() == sprite->GetTexture())
            return Make<AttachmentImage>(sprite, page->GetMaterial());
    return m_Pages.emplace_back(AttachmentImage::FromSprite(sprite, m_Material));
}

void SkeletonAtlas::OnFieldsLoaded() {
    for (const Region& region : m_Regions) {
        if (!region.sprite) throw Error("the region " + region.name + " has no sprite");
        // The count includes the region itself, hence more than 1. FindRegion would only ever
        // reach the first of two.
        if (std::ranges::count(m_Regions, region.name, &Region::name) > 1)
            throw Error("there are two regions " + region.name);
    }
}

HALCYON_DESCRIBE_AS(SkeletonAtlas::Region, "SkeletonAtlasRegion") {
    type.Stored("name", &Region::name).Stored("sprite", &Region::sprite);
}
HALCYON_DESCRIBE(SkeletonAtlas) {
    type.Stored("material", &SkeletonAtlas::m_Material)
        .Stored("regions", &SkeletonAtlas::m_Regions)
        .Property("material", &SkeletonAtlas::GetMaterial)
        .Method("FindRegion", &SkeletonAtlas::FindRegion);
}

}  // namespace halcyon
