/*
 * Gives a texture a second side, as something to draw to. PrepareTarget makes the GPU target when
 * it is first needed and keeps it until FreeResources, after which the next use makes a new one.
 * Short-lived textures go round through a shared list: GiveBack puts them in, TakeTemporary takes
 * them out, and FreeUnusedTemporaries drops those that nobody took for a while.
 */
#include "engine/render/RenderTexture.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Screen.h"

namespace halcyon {

namespace {

constexpr int kFramesUnused = 30;  // that a temporary texture is kept for the next taker

struct Unused {
    Ptr<RenderTexture> texture;
    // The frame in which it was given back, from which FreeUnusedTemporaries counts.
    std::int64_t since;
};
std::vector<Unused>& UnusedTextures() {
    static std::vector<Unused> textures;
    return textures;
}

}  // namespace

RenderTexture::RenderTexture(const RenderTextureInfo& info) : m_DepthBits(info.depthBits) {
    m_Info = Checked({.width = info.width, .height = info.height, .format = info.format});
}

Ptr<RenderTexture> RenderTexture::TakeTemporary(const RenderTextureInfo& info) {
    std::vector<Unused>& unused = UnusedTextures();
    // Only an exact match will do: the same size, depth bits and format.
    const auto fitting = std::find_if(unused.begin(), unused.end(), [&](const Unused& entry) {
        return entry.texture && entry.texture->GetDescription() == info;
    });
    if (fitting == unused.end()) return Make<RenderTexture>(info);
    // Has to be copied out first, because erasing the entry destroys its Ptr.
    const Ptr<RenderTexture> texture = fitting->texture;
    unused.erase(fitting);
    return texture;
}

void RenderTexture::GiveBack(Ptr<RenderTexture> texture) {
    std::vector<Unused>& unused = UnusedTextures();
    // Giving the same texture back twice must not list it twice, or two takers would draw over
    // each other. Null is ignored.
    const bool isThere =
        std::any_of(unused.begin(), unused.end(), [&](const Unused& e) { return e.texture == texture; });
    if (texture && !isThere) unused.push_back({std::move(texture), Clock::FrameNumber()});
}

void RenderTexture::FreeUnusedTemporaries() {
    // A texture given back in frame 100 can still be taken in frame 130, where the difference is
    // 30; from frame 131 on it is dropped.
    std::erase_if(UnusedTextures(),
                  [](const Unused& entry) { return Clock::FrameNumber() - entry.since > kFramesUnused; });
}

void RenderTexture::Show(const Picture& picture) {
    if (m_Info.format != TexelFormat::Rgba8) throw Error(ToString() + " takes no pictures");
    if (GpuDevice* device = GpuDevice::Current()) Prepare(*device);
    Write({0, 0, picture.width, picture.height}, picture.texels.data());
}

Picture RenderTexture::Read() {
    GpuDevice* device = GpuDevice::Current();
    if (!device) throw Error("nothing was drawn to " + ToString() + ": there is no graphics device");
    return device->Read(PrepareTarget(*device), {0, 0, m_Info.width, m_Info.height});
}

Ptr<RenderTexture> RenderTexture::Copy() {
    const auto copy = Make<RenderTexture>(GetDescription());
    if (GpuDevice* device = GpuDevice::Current(); m_Gpu)
        device->CopyTarget(PrepareTarget(*device), copy->PrepareTarget(*device), m_Info.width, m_Info.height);
    return copy;
}

void RenderTexture::Aim(PassInfo& pass, RenderTexture* target, GpuDevice& device) {
    // The size comes from the same place as the target, so that the pass covers all of it.
    pass.target = target ? target->PrepareTarget(device) : GpuTarget::Screen;
    pass.width = target ? target->GetWidth() : Screen::Width();
    pass.height = target ? target->GetHeight() : Screen::Height();
}

GpuTarget RenderTexture::PrepareTarget(GpuDevice& device) {
    if (m_Info.width <= 0 || m_Info.height <= 0) throw Error(ToString() + " has no texels to draw to");
    // Made on top of the texture that Prepare returns, then reused by later calls.
    if (!m_Target) m_Target = GpuOwned(device.MakeTarget(Prepare(device), m_DepthBits));
    return m_Target.Get();
}

void RenderTexture::FreeResources() {
    // The target was made from the texture, so it goes before the texture does.
    m_Target = {};
    Texture::FreeResources();
}

HALCYON_DESCRIBE(RenderTexture) {
    type.Constructor<int, int, int>(0)
        .Method(
            "TakeTemporary",
            [](int width, int height, int depthBits) {
                // Names no format, so textures taken this way are Rgba8, the default of
                // RenderTextureInfo.
                return RenderTexture::TakeTemporary({width, height, depthBits});
            },
            0)
        .Method("Copy", &RenderTexture::Copy)
        .Method("Release", &RenderTexture::Release)
        .Method("GiveBack", &RenderTexture::GiveBack);
}

}  // namespace halcyon
