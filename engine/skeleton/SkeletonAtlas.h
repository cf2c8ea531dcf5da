#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/asset/DataAsset.h"
#include "engine/skeleton/Attachment.h"

namespace halcyon {

/// Sprites by name, and the material that they are drawn with.
class SkeletonAtlas : public DataAsset {
    HALCYON_CLASS(SkeletonAtlas, DataAsset)
public:
    struct Region {
        HALCYON_PLAIN(Region)
        std::string name;
        Ptr<Sprite> sprite;
    };

    explicit SkeletonAtlas(Ptr<Material> material = nullptr) : m_Material(std::move(material)) {}

    const Ptr<Material>& GetMaterial() const { return m_Material; }  ///< none: the standard one
    Ptr<AttachmentImage> FindRegion(std::string_view name);

    /// Any sprite in the look of this atlas. Those of one texture share their material.
    Ptr<AttachmentImage> ImageOf(const Ptr<Sprite>& sprite);

private:
    void OnFieldsLoaded() override;

    Ptr<Material> m_Material;
    std::vector<Region> m_Regions;
    std::vector<Ptr<AttachmentImage>> m_Pages;  // the first image of each texture
};

}  // namespace halcyon
