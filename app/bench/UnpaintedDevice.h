/*
 * Wraps the real graphics device to measure what drawing costs the processor without painting.
 * Calls go through unchanged, except that each draw arrives with no indices.
 */
#pragma once

#include "engine/render/GpuDevice.h"

namespace halcyon {

/// The graphics library, which gets everything but the triangles: in software these would cost more than all
/// the rest, on a phone they are the graphics processor's.
class UnpaintedDevice final : public GpuDevice {
public:
    // Makes the device first and hands it to the private constructor, which needs it for the base
    // class as well as for the member.
    UnpaintedDevice() : UnpaintedDevice(MakeGlDevice()) {}

    // Goes up until its user sets it back, as Meadow::Forget() does before each frame.
    int drawCount = 0;

    std::string GetName() const override { return m_Device->GetName(); }
    int CountTextures() const override { return m_Device->CountTextures(); }
    // Handles are the inner device's own, so they can go back to it in later calls without being
    // translated.
    GpuTexture MakeTexture(const TextureInfo& info, const void* texels) override {
        return m_Device->MakeTexture(info, texels);
    }
    void WriteTexture(GpuTexture texture, PixelRect area, const void* texels) override {
        m_Device->WriteTexture(texture, area, texels);
    }
    GpuTarget MakeTarget(GpuTexture color, int depthBits) override {
        return m_Device->MakeTarget(color, depthBits);
    }
    GpuBuffer MakeBuffer() override { return m_Device->MakeBuffer(); }
    std::span<std::byte> BeginWrite(GpuBuffer buffer, std::size_t size) override {
        return m_Device->BeginWrite(buffer, size);
    }
    void EndWrite(GpuBuffer buffer) override { m_Device->EndWrite(buffer); }
    void WritePart(GpuBuffer buffer, std::size_t offset, std::span<const std::byte> data) override {
        m_Device->WritePart(buffer, offset, data);
    }
    GpuProgram MakeProgram(const ProgramInfo& info) override { return m_Device->MakeProgram(info); }
    void Release(GpuTexture texture) override { m_Device->Release(texture); }
    void Release(GpuTarget target) override { m_Device->Release(target); }
    void Release(GpuBuffer buffer) override { m_Device->Release(buffer); }
    void Release(GpuProgram program) override { m_Device->Release(program); }
    void BeginFrame() override { m_Device->BeginFrame(); }
    void BeginPass(const PassInfo& pass) override { m_Device->BeginPass(pass); }
    void Draw(const DrawCall& call) override {
        // The call is const, hence the copy. Everything but the index count stays, so the inner
        // device still gets the state that goes with the draw.
        DrawCall empty = call;
        empty.indexCount = 0;
        m_Device->Draw(empty);
        ++drawCount;
    }
    void CopyTarget(GpuTarget from, GpuTarget to, int width, int height) override {
        m_Device->CopyTarget(from, to, width, height);
    }
    // A picture read back lacks whatever the draws would have painted.
    Picture Read(GpuTarget target, PixelRect area) override { return m_Device->Read(target, area); }

private:
    // Bases are initialised before members, so the pointer still holds the device when the base
    // copies from it; the move comes after.
    explicit UnpaintedDevice(std::unique_ptr<GpuDevice> device)
        : GpuDevice(*device), m_Device(std::move(device)) {}

    std::unique_ptr<GpuDevice> m_Device;
};

}  // namespace halcyon
