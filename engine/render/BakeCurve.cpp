/*
 * Samples a curve at 128 points and writes the results as half floats, four equal channels a
 * texel, into a texture one texel high.
 */
#include "engine/render/BakeCurve.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>

namespace halcyon {

/// Texels of 16 bits, because those of 32 cannot be interpolated everywhere.
static std::uint16_t ToHalf(float value) {
    constexpr float kLargest = 65504, kBetweenBiases = 0x1p-112f;
    // The factor moves the exponent from a bias of 127 to one of 15, so 1.0 ends as 0x3C00. NaN
    // becomes 65504.
    const auto bits = std::bit_cast<std::uint32_t>(std::fmin(std::abs(value), kLargest) * kBetweenBiases);
    return std::uint16_t((value < 0 ? 0x8000u : 0u) | (bits + 0x1000u) >> 13);
}

Ptr<Texture> BakeCurve(const Curve& curve) {
    constexpr int kWidth = 128;
    std::array<std::array<std::uint16_t, 4>, kWidth> row;
    for (std::size_t i = 0; i < row.size(); ++i)
        row[i].fill(ToHalf(curve.Evaluate((float(i) + 0.5f) / kWidth)));
    const auto texture =
        Make<Texture>(TextureInfo{.width = kWidth, .height = 1, .format = TexelFormat::RgbaHalf});
    texture->Write({0, 0, kWidth, 1}, row.data());
    return texture;
}

}  // namespace halcyon
