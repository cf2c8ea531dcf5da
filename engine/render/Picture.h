#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"

namespace halcyon {

/// Colours in memory, row by row from the bottom, like the texels of a texture. Files count from the top:
/// reading and writing them turns the rows round, so nobody else has to.
struct Picture {
    int width = 0, height = 0;
    std::vector<Color32> texels;

    Picture() = default;
    Picture(int width, int height, Color32 fill = {});
    Color32& At(int x, int y) { return texels[std::size_t(y) * width + x]; }
    const Color32& At(int x, int y) const { return texels[std::size_t(y) * width + x]; }
};

/// Reads PNG and JPEG. Throws an Error for anything else and for damaged files.
Picture DecodePicture(std::string_view file);

std::string EncodePng(const Picture& picture, bool withAlpha = true);
std::string EncodeJpeg(const Picture& picture, int quality = 75);

}  // namespace halcyon
