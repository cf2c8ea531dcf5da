#pragma once

#include <memory>
#include <span>
#include <string>
#include <utility>

#include "engine/render/GpuTypes.h"
#include "engine/render/Picture.h"

namespace halcyon {

/// The thin layer between the renderer and the graphics library. The world is left-handed, front faces wind
/// clockwise, and rows count from the bottom, in textures and targets alike.
class GpuDevice {
public:
    static constexpr std::uint32_t kBlockAlignment = 256;  ///< of the blocks in a uniform buffer
    static constexpr int kLongestSide = 16384;             ///< of a texture, where no device says less

    GpuDevice();
    explicit GpuDevice(GpuDevice& inner);  ///< around it, in its place
    virtual ~GpuDevice();
    GpuDevice(const GpuDevice&) = delete;
    GpuDevice& operator=(const GpuDevice&) = delete;

    /// The one device of the process, or null.
    static GpuDevice* Current();
    static int CurrentNumber();  ///< another one for each device, 0 without one

    virtual std::string GetName() const = 0;
    virtual int CountTextures() const = 0;  ///< made and not yet released
    virtual int GetLongestSide() const { return kLongestSide; }

    /// Without texels its content is not defined yet.
    virtual GpuTexture MakeTexture(const TextureInfo& info, const void* texels) = 0;
    virtual void WriteTexture(GpuTexture texture, PixelRect area, const void* texels) = 0;
    virtual GpuTarget MakeTarget(GpuTexture color, int depthBits) = 0;  ///< 0, 16, or 24 with a stencil
    virtual GpuBuffer MakeBuffer() = 0;
    void WriteBuffer(GpuBuffer buffer, std::span<const std::byte> data);  ///< replaces everything
    /// The same without a copy: the device's own memory, to be written and never read until the end.
    virtual std::span<std::byte> BeginWrite(GpuBuffer buffer, std::size_t size) = 0;
    virtual void EndWrite(GpuBuffer buffer) = 0;
    /// Replaces some of what was written last.
    virtual void WritePart(GpuBuffer buffer, std::size_t offset, std::span<const std::byte> data) = 0;
    /// Throws an Error with the compiler's text.
    virtual GpuProgram MakeProgram(const ProgramInfo& info) = 0;

    virtual void Release(GpuTexture texture) = 0;
    virtual void Release(GpuTarget target) = 0;
    virtual void Release(GpuBuffer buffer) = 0;
    virtual void Release(GpuProgram program) = 0;

    /// What the screen shows is not needed any more: all of it will be painted anew.
    virtual void BeginFrame() {}
    /// Draws go to this target until the next pass begins.
    virtual void BeginPass(const PassInfo& pass) = 0;
    virtual void Draw(const DrawCall& call) = 0;
    /// Nobody reads the depth of this target before it is cleared. Devices that paint in tiles need not store
    /// it if the target's pass is the present one.
    virtual void DropDepth(GpuTarget target) {}

    /// The colours of the lower left pixels, into a target of the same format.
    virtual void CopyTarget(GpuTarget from, GpuTarget to, int width, int height) = 0;
    virtual Picture Read(GpuTarget target, PixelRect area) = 0;
};

/// Owns one thing on the graphics processor. It is none again once the device has gone.
template <class T>
class GpuOwned {
public:
    GpuOwned() = default;
    explicit GpuOwned(T thing) : m_Thing(thing), m_Device(GpuDevice::CurrentNumber()) {}
    GpuOwned(GpuOwned&& other) noexcept
        : m_Thing(std::exchange(other.m_Thing, T())), m_Device(other.m_Device) {}
    GpuOwned& operator=(GpuOwned other) noexcept {
        std::swap(m_Thing, other.m_Thing);
        std::swap(m_Device, other.m_Device);
        return *this;
    }
    ~GpuOwned() {
        if (*this) GpuDevice::Current()->Release(m_Thing);
    }

    T Get() const { return *this ? m_Thing : T(); }
    explicit operator bool() const { return m_Thing != T() && m_Device == GpuDevice::CurrentNumber(); }

private:
    T m_Thing = T();
    int m_Device = 0;
};

/// Draws with OpenGL ES 3 in the window's context.
std::unique_ptr<GpuDevice> MakeGlDevice();

}  // namespace halcyon
