#pragma once

#include "engine/render/Texture.h"

namespace halcyon {

struct RenderTextureInfo {
    int width = 0, height = 0;
    int depthBits = 0;  ///< 0, 16, or 24 with a stencil
    TexelFormat format = TexelFormat::Rgba8;
    bool operator==(const RenderTextureInfo&) const = default;
};

/// A texture that cameras and command lists draw to.
class RenderTexture : public Texture {
    HALCYON_CLASS(RenderTexture, Texture)
public:
    RenderTexture() = default;
    explicit RenderTexture(const RenderTextureInfo& info);
    RenderTexture(int width, int height, int depthBits = 0, TexelFormat format = TexelFormat::Rgba8)
        : RenderTexture(RenderTextureInfo{width, height, depthBits, format}) {}

    RenderTextureInfo GetDescription() const {
        return {m_Info.width, m_Info.height, m_DepthBits, m_Info.format};
    }

    /// What was blended into a clear texture is.
    bool IsPremultiplied() const override { return m_Info.format != TexelFormat::Alpha8; }

    /// For a few draws: one that was given back, or a new one. Its content is not defined. Give it back in
    /// the same frame or keep it as long as you like; what nobody takes again is freed.
    static Ptr<RenderTexture> TakeTemporary(const RenderTextureInfo& info);
    static void GiveBack(Ptr<RenderTexture> texture);
    static void FreeUnusedTemporaries();  ///< once a frame

    /// Replaces all of it by a picture of its size; it must have 8-bit colours.
    void Show(const Picture& picture);
    /// What was drawn so far.
    Picture Read();

    /// A new one of the same description, with what was drawn so far.
    Ptr<RenderTexture> Copy();
    /// Frees its memory and loses its content. It can be drawn to again.
    void Release() { FreeResources(); }

    GpuTarget PrepareTarget(GpuDevice& device);  ///< an Error for one without texels
    /// Fills in where a pass goes; null is the screen.
    static void Aim(PassInfo& pass, RenderTexture* target, GpuDevice& device);

private:
    void FreeResources() override;

    GpuOwned<GpuTarget> m_Target;
    int m_DepthBits = 0;
};

}  // namespace halcyon
