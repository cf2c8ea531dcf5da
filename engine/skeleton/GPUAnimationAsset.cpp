/*
 * Turns float textures into bytes and back, and describes the baked animation asset for storing
 * and for scripts. A texture file is a small header with width and height, followed by the raw
 * texels; Write derives the height from the number of texels, and Read checks the header against
 * the number of bytes before it makes a texture. Scripts can read the described fields but not set
 * them.
 */
#include "engine/skeleton/GPUAnimationAsset.h"

#include <cstring>

#include "engine/object/ClassBuilder.h"

namespace halcyon {

using FloatTextureSize = std::array<std::int32_t, 2>;

// The texels must fill whole rows and the width must not be 0. Width 4 with 8 texels gives height
// 2; with 10 texels the height is 2 as well, and Read refuses the file, as 4 * 2 is not 10.
std::string FloatTextureFile::Write(int width, const std::vector<Vector4>& texels) {
    const FloatTextureSize size{width, int(texels.size()) / width};
    return std::string(reinterpret_cast<const char*>(&size), sizeof size)
        .append(reinterpret_cast<const char*>(texels.data()), texels.size() * sizeof(Vector4));
}

Ptr<Texture> FloatTextureFile::Read(std::string_view bytes) {
    FloatTextureSize size{};
    // Bytes too short for a header leave the size at 0, and the test for that below throws before
    // the subtraction could wrap round.
    if (bytes.size() >= sizeof size) std::memcpy(&size, bytes.data(), sizeof size);
    const auto [width, height] = size;
    if (width < 1 || height < 1 ||
        std::uint64_t(width) * std::uint64_t(height) != (bytes.size() - sizeof size) / sizeof(Vector4))
        throw Error("the texels do not fit the size");
    Ptr<Texture> texture = Make<Texture>(
        TextureInfo{.width = width, .height = height, .format = TexelFormat::RgbaFloat, .isSmooth = false});
    texture->Write({0, 0, width, height}, bytes.data() + sizeof size);
    return texture;
}

// Has to stand before the descriptions, as a specialization must be declared before its first use.
template <>
struct FieldIo<GPUAnimationAsset::BonePlace> : NumbersIo<GPUAnimationAsset::BonePlace, 6> {};

HALCYON_DESCRIBE_AS(GPUAnimationAsset::SkeletonData, "SkeletonData") {
    type.Stored("skeletonName", &SkeletonData::skeletonName)
        .Stored("localToWorldMatrix", &SkeletonData::localToWorldMatrix)
        .ReadOnly("skeletonName", &SkeletonData::skeletonName);
}
HALCYON_DESCRIBE_AS(GPUAnimationAsset::GPUAnimationClip, "GPUAnimationClip") {
    const auto both = [&](const char* name, auto field) { type.Stored(name, field).ReadOnly(name, field); };
    both("name", &GPUAnimationClip::name);
    both("startIndex", &GPUAnimationClip::startIndex);
    both("length", &GPUAnimationClip::length);
    both("frameRate", &GPUAnimationClip::frameRate);
    both("isLoop", &GPUAnimationClip::isLoop);
    both("SkeletonDatas", &GPUAnimationClip::SkeletonDatas);
}
HALCYON_DESCRIBE(GPUAnimationAsset) {
    type.Stored("clips", &GPUAnimationAsset::clips)
        .Stored("animMap", &GPUAnimationAsset::animMap)
        .ReadOnly("clips", &GPUAnimationAsset::clips)
        .ReadOnly("animMap", &GPUAnimationAsset::animMap);
}

}  // namespace halcyon
