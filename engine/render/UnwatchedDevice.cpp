#include "engine/render/UnwatchedDevice.h"

#include <unordered_map>
#include <utility>
#include <variant>
#include <vector>

namespace halcyon {
namespace {

constexpr int kMostUnseen = 50;  // frames in a row: a fault in painting still shows

struct TextureWrite {
    GpuTexture texture;
    PixelRect area;
    std::vector<std::byte> texels;
};
struct BufferWrite {
    GpuBuffer buffer;
    std::vector<std::byte> data;
};
struct PartWrite {
    GpuBuffer buffer;
    std::size_t offset;
    std::vector<std::byte> data;
};
struct Copy {
    GpuTarget from, to;
    int width, height;
};
using Order = std::variant<TextureWrite, BufferWrite, PartWrite, PassInfo, DrawCall, Copy, GpuTexture,
                           GpuTarget, GpuBuffer, GpuProgram>;  // the last four: to be released

std::vector<std::byte> Bytes(const void* data, std::size_t size) {
    const auto* first = static_cast<const std::byte*>(data);
    return {first, first + size};
}

class UnwatchedDevice final : public GpuDevice {
public:
    explicit UnwatchedDevice(std::unique_ptr<GpuDevice> device)
        : GpuDevice(*device), m_Device(std::move(device)) {}

    std::string GetName() const override { return m_Device->GetName(); }
    int CountTextures() const override { return m_Device->CountTextures(); }
    int GetLongestSide() const override { return m_Device->GetLongestSide(); }

    // New things are made at once, for nothing that waits can know them.
    GpuTexture MakeTexture(const TextureInfo& info, const void* texels) override {
        const GpuTexture texture = m_Device->MakeTexture(info, texels);
        m_TexelSizes[texture] = std::size_t(BytesPerTexel(info.format));
        return texture;
    }
    GpuTarget MakeTarget(GpuTexture color, int depthBits) override {
        return m_Device->MakeTarget(color, depthBits);
    }
    GpuBuffer MakeBuffer() override { return m_Device->MakeBuffer(); }
    GpuProgram MakeProgram(const ProgramInfo& info) override { return m_Device->MakeProgram(info); }

    void WriteTexture(GpuTexture texture, PixelRect area, const void* texels) override {
        const std::size_t size =
            std::size_t(area.width) * std::size_t(area.height) * m_TexelSizes.at(texture);
        m_Waiting.emplace_back(TextureWrite{texture, area, Bytes(texels, size)});
    }
    std::span<std::byte> BeginWrite(GpuBuffer buffer, std::size_t size) override {
        m_Waiting.emplace_back(BufferWrite{buffer, std::vector<std::byte>(size)});
        return std::get<BufferWrite>(m_Waiting.back()).data;
    }
    void EndWrite(GpuBuffer buffer) override {}
    void WritePart(GpuBuffer buffer, std::size_t offset, std::span<const std::byte> data) override {
        m_Waiting.emplace_back(PartWrite{buffer, offset, Bytes(data.data(), data.size())});
    }
    void Release(GpuTexture texture) override { m_Waiting.emplace_back(texture); }
    void Release(GpuTarget target) override { m_Waiting.emplace_back(target); }
    void Release(GpuBuffer buffer) override { m_Waiting.emplace_back(buffer); }
    void Release(GpuProgram program) override { m_Waiting.emplace_back(program); }

    void BeginPass(const PassInfo& pass) override {
        if (pass.target == GpuTarget::Screen && pass.clearsColor) CatchUp(++m_Unseen > kMostUnseen);
        m_Waiting.emplace_back(pass);
    }
    void Draw(const DrawCall& call) override { m_Waiting.emplace_back(call); }
    void CopyTarget(GpuTarget from, GpuTarget to, int width, int height) override {
        m_Waiting.emplace_back(Copy{from, to, width, height});
        if (from == GpuTarget::Screen) CatchUp(true);
    }
    Picture Read(GpuTarget target, PixelRect area) override {
        CatchUp(true);
        return m_Device->Read(target, area);
    }

private:
    void CatchUp(bool paintsScreen) {
        if (paintsScreen) m_Unseen = 0;
        bool isPainting = paintsScreen;
        for (const Order& order : m_Waiting) {
            if (const auto* pass = std::get_if<PassInfo>(&order))
                isPainting = paintsScreen || pass->target != GpuTarget::Screen;
            if (isPainting ||
                !(std::holds_alternative<PassInfo>(order) || std::holds_alternative<DrawCall>(order)))
                std::visit([this](const auto& what) { Do(what); }, order);
        }
        m_Waiting.clear();
    }

    void Do(const TextureWrite& write) {
        m_Device->WriteTexture(write.texture, write.area, write.texels.data());
    }
    void Do(const BufferWrite& write) { m_Device->WriteBuffer(write.buffer, write.data); }
    void Do(const PartWrite& write) { m_Device->WritePart(write.buffer, write.offset, write.data); }
    void Do(const PassInfo& pass) { m_Device->BeginPass(pass); }
    void Do(const DrawCall& call) { m_Device->Draw(call); }
    void Do(const Copy& copy) { m_Device->CopyTarget(copy.from, copy.to, copy.width, copy.height); }
    void Do(GpuTexture texture) {
        m_TexelSizes.erase(texture);
        m_Device->Release(texture);
    }
    template <class Thing>
    void Do(Thing thing) {
        m_Device->Release(thing);
    }

    std::unique_ptr<GpuDevice> m_Device;
    std::unordered_map<GpuTexture, std::size_t> m_TexelSizes;
    std::vector<Order> m_Waiting;
    int m_Unseen = 0;
};

}  // namespace

std::unique_ptr<GpuDevice> MakeUnwatched(std::unique_ptr<GpuDevice> device) {
    return std::make_unique<UnwatchedDevice>(std::move(device));
}

}  // namespace halcyon
