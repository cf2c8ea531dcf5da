#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/ui/Image.h"

namespace halcyon {

HALCYON_ENUM_AS(FileType, "HeadUtil.FileType", png, config)

/// Packs the layers of a portrait into one texture, and keeps that on disk. An entry is two files in
/// "SpriteCache", named by the skin: the texture, and a line for each piece. Nothing is ever pruned.
class HeadUtil {
    HALCYON_PLAIN(HeadUtil)

    struct HeadSpriteInfo {
        HALCYON_PLAIN(HeadSpriteInfo)
        Ptr<Sprite> sprite;
        float scale = 1;  ///< below 1 when it was shrunk to fit
        Rect rect;        ///< in texels
        std::string partName;

        void ShowIn(Image& layer) const;  ///< as large as it was before packing
    };
    using Pieces = std::optional<std::vector<HeadSpriteInfo>>;

    static void SetHeadQuality(int quality) { s_AtlasSide = quality == 1 ? 256 : 512; }

    static bool HasCache(const std::string& key);
    /// Answers in a later frame, with nothing for an entry that cannot be read; never for a key without one.
    static void GetHeadSprite(const std::string& key, const Callback<void(const Pieces&)>& then);
    /// Switches the images to the new texture and writes the entry. Their textures need the readable copy.
    static void CombineSprites(const std::vector<Ref<Image>>& images, const std::string& key);

private:
    static inline int s_AtlasSide = 512;
};

}  // namespace halcyon
