#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/asset/DataAsset.h"
#include "engine/render/Texture.h"

namespace halcyon {

/// Animations that a shader plays from a texture, a row for each frame (see Baker.h and SkeletonShaders.h).
class GPUAnimationAsset : public DataAsset {
    HALCYON_CLASS(GPUAnimationAsset, DataAsset)
public:
    /// Where a bone stands in the model, in world units: x' = e0 x + e1 y + e2, y' = e3 x + e4 y + e5.
    using BonePlace = std::array<float, 6>;

    struct SkeletonData {
        HALCYON_PLAIN(SkeletonData)
        std::string skeletonName;                   ///< of the bone
        std::vector<BonePlace> localToWorldMatrix;  ///< by frame
    };

    struct GPUAnimationClip {
        HALCYON_PLAIN(GPUAnimationClip)
        std::string name;
        int startIndex = 0;  ///< its first row
        int length = 0;      ///< in frames
        float frameRate = 0;
        bool isLoop = false;
        std::vector<SkeletonData> SkeletonDatas;  ///< the same bones in every clip

        bool IsValid() const { return length >= 1 && frameRate > 0; }
        float GetSeconds() const { return IsValid() ? float(length) / frameRate : 0; }
    };

    std::vector<GPUAnimationClip> clips;
    Ptr<Texture> animMap;
};

/// The file ".floats": width and height as 32-bit integers, then four floats for each texel, row by row.
namespace FloatTextureFile {
std::string Write(int width, const std::vector<Vector4>& texels);
Ptr<Texture> Read(std::string_view bytes);  ///< unfiltered; an Error for a damaged file
}  // namespace FloatTextureFile

}  // namespace halcyon
