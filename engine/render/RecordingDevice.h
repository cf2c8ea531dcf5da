#pragma once

#include "engine/render/GpuDevice.h"

namespace halcyon {

/// Draws nothing and remembers what it was told, for tests and benchmarks.
class RecordingDevice : public GpuDevice {
public:
    struct Pass {
        PassInfo info;
        std::size_t firstDraw = 0, drawCount = 0;
    };

    const std::vector<Pass>& Passes() const { return m_Passes; }
    const std::vector<DrawCall>& Draws() const { return m_Draws; }
    /// A value of the material block that a draw was given. See ShaderProperty::offset.
    Vector4 MaterialValue(std::size_t draw, int offset) const;
    /// What was last written into a buffer, and what is left of longer writes behind it.
    const std::vector<std::byte>& Content(GpuBuffer buffer) const { return m_Buffers[std::size_t(buffer)]; }
    const ProgramInfo& Program(GpuProgram program) const { return m_Programs[std::size_t(program)]; }
    int LivingThings() const { return m_Living + m_LivingTextures; }  ///< made and not yet released
    void Forget();                                                    ///< the passes so far

    std::string GetName() const override { return "recording"; }
    int CountTextures() const override { return m_LivingTextures; }
    GpuTexture MakeTexture(const TextureInfo& info, const void* texels) override;
    void WriteTexture(GpuTexture texture, PixelRect area, const void* texels) override {}
    GpuTarget MakeTarget(GpuTexture color, int depthBits) override;
    GpuBuffer MakeBuffer() override;
    std::span<std::byte> BeginWrite(GpuBuffer buffer, std::size_t size) override;
    void EndWrite(GpuBuffer buffer) override {}
    void WritePart(GpuBuffer buffer, std::size_t offset, std::span<const std::byte> data) override;
    GpuProgram MakeProgram(const ProgramInfo& info) override;
    void Release(GpuTexture texture) override { --m_LivingTextures; }
    void Release(GpuTarget target) override { --m_Living; }
    void Release(GpuBuffer buffer) override { --m_Living; }
    void Release(GpuProgram program) override { --m_Living; }
    void BeginPass(const PassInfo& pass) override;
    void Draw(const DrawCall& call) override;
    void CopyTarget(GpuTarget from, GpuTarget to, int width, int height) override {}
    Picture Read(GpuTarget target, PixelRect area) override { return Picture(area.width, area.height); }

private:
    std::vector<Pass> m_Passes;
    std::vector<DrawCall> m_Draws;
    std::vector<std::byte> m_MaterialBlocks;
    std::vector<std::size_t> m_MaterialStarts;  // by draw
    std::vector<std::vector<std::byte>> m_Buffers{1};
    std::vector<ProgramInfo> m_Programs{1};
    std::uint32_t m_Textures = 0, m_Targets = 0;
    int m_LivingTextures = 0, m_Living = 0;  // and all other things
};

}  // namespace halcyon
