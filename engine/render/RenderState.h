#pragma once

#include <cstdint>
#include <string_view>

namespace halcyon {

/// The fixed-function state of a draw, in the numbers that materials use. A shader or material sets each by
/// the property named beside it.
struct RenderState {
    // Blend factors: 0 zero, 1 one, 2 target colour, 3 source colour, 4 one minus target colour, 5 source
    // alpha, 6 one minus source colour, 7 target alpha, 8 one minus target alpha, 10 one minus source alpha.
    std::uint8_t sourceBlend = 1;  ///< _SrcBlend
    std::uint8_t targetBlend = 0;  ///< _DstBlend
    /// _BlendOp: 0 add, 1 subtract, 2 reverse subtract, 3 smaller, 4 larger.
    std::uint8_t blendOperation = 0;

    // Comparisons: 1 never, 2 <, 3 =, 4 <=, 5 >, 6 !=, 7 >=, 8 always.
    std::uint8_t depthTest = 4;   ///< _ZTest
    std::uint8_t depthWrite = 1;  ///< _ZWrite
    std::uint8_t cull = 2;        ///< _Cull: 0 shows both sides, 1 the back, 2 the front
    std::uint8_t colorMask = 15;  ///< _ColorMask: 8 red, 4 green, 2 blue, 1 alpha

    std::uint8_t stencil = 0;      ///< _Stencil, the value compared and written
    std::uint8_t stencilTest = 8;  ///< _StencilComp, a comparison
    /// _StencilOp: 0 keep, 1 zero, 2 replace, 3 / 4 one up / down, 5 invert.
    std::uint8_t stencilOperation = 0;
    std::uint8_t stencilReadMask = 255;   ///< _StencilReadMask
    std::uint8_t stencilWriteMask = 255;  ///< _StencilWriteMask

    bool operator==(const RenderState&) const = default;
};

/// The field that a material property sets, or null.
std::uint8_t RenderState::*FindStateField(std::string_view property);

}  // namespace halcyon
