/*
 * Keeps track of the one graphics device of the process and holds small helpers for its users. A
 * device made by the plain constructor gets a new number, by which GpuOwned tells whether the
 * device of its thing is still there.
 */
#include "engine/render/GpuDevice.h"

#include <algorithm>

#include "engine/core/Error.h"

namespace halcyon {

static GpuDevice* s_Current = nullptr;
static int s_Devices = 0;  // so far

GpuDevice::GpuDevice() {
    if (s_Current) throw Error("there is a graphics device already");
    s_Current = this;
    ++s_Devices;
}

// The wrapper takes the current place but leaves the number alone, so things made through the
// inner device stay valid.
GpuDevice::GpuDevice(GpuDevice&) {
    s_Current = this;
}

GpuDevice::~GpuDevice() {
    s_Current = nullptr;
}

GpuDevice* GpuDevice::Current() {
    return s_Current;
}

int GpuDevice::CurrentNumber() {
    return s_Current ? s_Devices : 0;
}

void GpuDevice::WriteBuffer(GpuBuffer buffer, std::span<const std::byte> data) {
    std::ranges::copy(data, BeginWrite(buffer, data.size()).begin());
    EndWrite(buffer);
}

int BytesPerTexel(TexelFormat format) {
    // In the order of TexelFormat: 8 is four channels of 2 bytes.
    static constexpr std::array<int, 4> sizes{4, 1, 8, 16};
    return sizes[std::size_t(format)];
}

std::uint8_t RenderState::*FindStateField(std::string_view property) {
    static constexpr std::pair<std::string_view, std::uint8_t RenderState::*> fields[]{
        {"_SrcBlend", &RenderState::sourceBlend},
        {"_DstBlend", &RenderState::targetBlend},
        {"_BlendOp", &RenderState::blendOperation},
        {"_ZTest", &RenderState::depthTest},
        {"_ZWrite", &RenderState::depthWrite},
        {"_Cull", &RenderState::cull},
        {"_ColorMask", &RenderState::colorMask},
        {"_Stencil", &RenderState::stencil},
        {"_StencilComp", &RenderState::stencilTest},
        {"_StencilOp", &RenderState::stencilOperation},
        {"_StencilReadMask", &RenderState::stencilReadMask},
        {"_StencilWriteMask", &RenderState::stencilWriteMask},
    };
    // Null tells the caller that the property is no part of the render state.
    for (const auto& [name, field] : fields)
        if (name == property) return field;
    return nullptr;
}

}  // namespace halcyon
