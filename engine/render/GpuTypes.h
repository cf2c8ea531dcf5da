#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/render/RenderState.h"

// What a graphics device is told.
namespace halcyon {

// Things that live on the graphics processor. 0 is none, for targets the screen.
enum class GpuTexture : std::uint32_t { None };
enum class GpuTarget : std::uint32_t { Screen };
enum class GpuBuffer : std::uint32_t { None };
enum class GpuProgram : std::uint32_t { None };

enum class TexelFormat : std::uint8_t {
    Rgba8,
    Alpha8,  ///< shaders read white of this alpha, so glyphs draw like pictures; targets write it as red
    RgbaHalf,
    RgbaFloat,
};
int BytesPerTexel(TexelFormat format);

struct TextureInfo {
    int width = 0, height = 0;
    TexelFormat format = TexelFormat::Rgba8;
    bool isSmooth = true;  ///< interpolates between texels
    bool isRepeated = false;
    bool hasMipmaps = false;
    bool operator==(const TextureInfo&) const = default;
};

struct ProgramInfo {
    std::string name;  ///< for error texts
    std::string vertexSource, fragmentSource;
    std::vector<std::string> textures;  ///< the samplers, in the order of DrawCall::textures
};

enum class VertexFormat : std::uint8_t { Float, Float2, Float3, Float4, Byte4 };  ///< bytes arrive as 0…1

struct VertexAttribute {
    std::uint8_t location;
    VertexFormat format;
    std::uint16_t offset;
};

struct VertexLayout {
    std::uint32_t stride;
    std::vector<VertexAttribute> attributes;
};

struct PassInfo {
    GpuTarget target = GpuTarget::Screen;
    int width = 0, height = 0;
    bool clearsColor = false, clearsDepth = false;  ///< the stencil goes with the depth
    Color color;
};

/// A rectangle of pixels, from the lower left.
struct PixelRect {
    int x = 0, y = 0, width = 0, height = 0;
    bool operator==(const PixelRect&) const = default;
};

struct DrawCall {
    static constexpr int kMostTextures = 8;

    GpuProgram program = GpuProgram::None;
    RenderState state;
    const VertexLayout* layout = nullptr;
    GpuBuffer vertices = GpuBuffer::None, indices = GpuBuffer::None;
    std::uint32_t firstIndex = 0, indexCount = 0;  ///< 32-bit indices
    std::uint32_t firstInstance = 0, instanceCount = 1;
    GpuBuffer instances = GpuBuffer::None;  ///< one InstanceData for each instance
    GpuBuffer uniforms = GpuBuffer::None;   ///< holds the view's and the material's block
    std::uint32_t viewOffset = 0, materialOffset = 0, materialSize = 0;
    std::uint32_t placesOffset = 0, placesSize = 0;  ///< of groups of kept vertices
    std::array<GpuTexture, kMostTextures> textures{};
    PixelRect clip;  ///< in pixels of the target
};

/// What a shader knows of the view that is drawn: uniform block "View", binding 0.
struct ViewBlock {
    Matrix4 viewProjection;
    Vector4 cameraPosition;
    Vector4 targetSize;  ///< width, height, 1 / width, 1 / height
    Vector4 time;        ///< x: scaled game time in seconds
};

/// The values of a shader's instance properties.
using InstanceValues = std::array<Vector4, 4>;

/// What may differ between the copies of a mesh within one draw.
struct InstanceData {
    std::array<Vector4, 3> rows;  ///< of the local-to-world matrix
    Vector4 color{1, 1, 1, 1};
    InstanceValues values{};
};

}  // namespace halcyon
