/*
 * Stands in for a graphics device: it hands out running numbers as handles, keeps buffers in
 * ordinary memory and records passes and draws. Draw copies the material block out of the uniform
 * buffer at once, so MaterialValue can still read it after the buffer was written again.
 */
#include "engine/render/RecordingDevice.h"

#include <algorithm>
#include <bit>
#include <cstring>

#include "engine/core/Error.h"

namespace halcyon {

Vector4 RecordingDevice::MaterialValue(std::size_t draw, int offset) const {
    Vector4 value;
    // Near the end of a block less than a vector may be left: at offset 16 of 20 bytes, four are
    // copied and the rest keeps its default.
    const std::size_t size =
        std::min(sizeof value, std::size_t(m_Draws.at(draw).materialSize) - std::size_t(offset));
    std::memcpy(&value, &m_MaterialBlocks.at(m_MaterialStarts[draw] + std::size_t(offset)), size);
    return value;
}

// Buffers, programs and the counts of living things stay, so handles remain valid.
void RecordingDevice::Forget() {
    m_Passes.clear();
    m_Draws.clear();
    m_MaterialBlocks.clear();
    m_MaterialStarts.clear();
}

GpuTexture RecordingDevice::MakeTexture(const TextureInfo&, const void*) {
    ++m_LivingTextures;
    return GpuTexture(++m_Textures);
}

GpuTarget RecordingDevice::MakeTarget(GpuTexture, int) {
    ++m_Living;
    return GpuTarget(++m_Targets);
}

GpuBuffer RecordingDevice::MakeBuffer() {
    ++m_Living;
    // The list starts with one unused entry, so the first handle is 1 and 0 is not given out.
    m_Buffers.emplace_back();
    return GpuBuffer(m_Buffers.size() - 1);
}

std::span<std::byte> RecordingDevice::BeginWrite(GpuBuffer buffer, std::size_t size) {
    // Room grows to a power of two, 100 bytes to 128, but the caller gets just the size it asked
    // for.
    std::vector<std::byte>& content = m_Buffers.at(std::size_t(buffer));
    // It never shrinks, or each frame would clear it.
    if (content.size() < size) content.resize(std::bit_ceil(size));
    return std::span(content).first(size);
}

void RecordingDevice::WritePart(GpuBuffer buffer, std::size_t offset, std::span<const std::byte> data) {
    const std::span<std::byte> content = m_Buffers.at(std::size_t(buffer));
    // The part must lie within the present content: only BeginWrite makes a buffer larger.
    std::ranges::copy(data, content.subspan(offset, data.size()).begin());
}

GpuProgram RecordingDevice::MakeProgram(const ProgramInfo& info) {
    ++m_Living;
    m_Programs.push_back(info);
    return GpuProgram(m_Programs.size() - 1);
}

void RecordingDevice::BeginPass(const PassInfo& pass) {
    // Starts at the number of draws so far; Draw then counts up the newest pass, so its draws lie
    // in one run.
    m_Passes.push_back({pass, m_Draws.size(), 0});
}

void RecordingDevice::Draw(const DrawCall& call) {
    if (m_Passes.empty()) throw Error("a draw outside a pass");
    ++m_Passes.back().drawCount;
    m_Draws.push_back(call);
    // Noted before the block is added, so it is the place where this draw's bytes begin.
    m_MaterialStarts.push_back(m_MaterialBlocks.size());
    const auto block = m_Buffers.at(std::size_t(call.uniforms)).begin() + call.materialOffset;
    m_MaterialBlocks.insert(m_MaterialBlocks.end(), block, block + call.materialSize);
}

}  // namespace halcyon
