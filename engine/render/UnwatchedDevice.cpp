/*
 * Wraps another device and turns writes, passes, draws, copies and releases into orders that are
 * carried out later, about one frame behind. BeginFrame strikes out the orders whose result nobody
 * will see, hands the older list to the wrapped device and lets the newer one take its place. Read
 * carries out both lists first, the older before the newer, so that the picture is up to date.
 * Striking out runs from the last order to the first, since only later orders tell whether a
 * picture is used.
 */
#include "engine/render/UnwatchedDevice.h"

#include <ranges>
#include <unordered_map>
#include <unordered_set>
#include <utility>
#include <variant>
#include <vector>

namespace halcyon {
namespace {

// A catch-up sets the count to 0, so the next 50 calls of BeginFrame skip the screen and the 51st
// paints it.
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
struct Drawing {
    GpuTarget target;
    DrawCall call;
};
struct Copy {
    GpuTarget from, to;
    int width, height;
};
/// Nothing, where it was left out. The last four are to be released.
using Order = std::variant<std::monostate, TextureWrite, BufferWrite, PartWrite, PassInfo, Drawing, Copy,
                           GpuTexture, GpuTarget, GpuBuffer, GpuProgram>;
using Orders = std::vector<Order>;

// Copies, because the caller's memory may be gone or changed by the time the order is carried out.
std::vector<std::byte> Bytes(const void* data, std::size_t size) {
    const auto* first = static_cast<const std::byte*>(data);
    return {first, first + size};
}

/// Which pictures nobody looks at, seen from the last order back to the first.
class Unseen {
public:
    using Pictures = std::unordered_map<GpuTarget, GpuTexture>;
    explicit Unseen(const Pictures& pictures) : m_Pictures(pictures) {}

    // Goes by the colour texture, so two targets that share one count as the same picture. The
    // screen counts as GpuTexture::None.
    void Add(GpuTarget target) { m_Textures.insert(m_Pictures.at(target)); }

    bool Needs(const PassInfo& pass) {
        if (Has(pass.target)) return false;
        // Only a pass that clears both colour and depth hides all that came before. The draws of
        // this pass come later in the list and have been judged already.
        if (pass.clearsColor && pass.clearsDepth) Add(pass.target);  // whatever was there before
        return true;
    }
    bool Needs(const Drawing& drawing) {
        if (Has(drawing.target)) return false;
        // What a needed draw reads must keep its earlier painting. None is skipped: it stands for
        // the screen here, and an empty slot would make the screen count as looked at.
        for (const GpuTexture texture : drawing.call.textures)
            if (texture != GpuTexture::None) m_Textures.erase(texture);
        return true;
    }
    // A copy that stays makes its source needed, but does not make older painting of its
    // destination unseen, since it may cover only a part.
    bool Needs(const Copy& copy) {
        if (Has(copy.to)) return false;
        m_Textures.erase(m_Pictures.at(copy.from));
        return true;
    }
    // Writes and releases always stay, whatever painting is left out around them.
    template <class Other>
    bool Needs(const Other&) {
        return true;
    }

private:
    bool Has(GpuTarget target) const { return m_Textures.contains(m_Pictures.at(target)); }

    const Pictures& m_Pictures;
    std::unordered_set<GpuTexture> m_Textures;
};

class UnwatchedDevice final : public GpuDevice {
public:
    // The base is built before the pointer is moved into the member, so the device can still be
    // reached here. It must not be null.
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
        const GpuTarget target = m_Device->MakeTarget(color, depthBits);
        m_Pictures[target] = color;
        return target;
    }
    GpuBuffer MakeBuffer() override { return m_Device->MakeBuffer(); }
    GpuProgram MakeProgram(const ProgramInfo& info) override { return m_Device->MakeProgram(info); }

    void WriteTexture(GpuTexture texture, PixelRect area, const void* texels) override {
        const std::size_t size =
            std::size_t(area.width) * std::size_t(area.height) * m_TexelSizes.at(texture);
        m_Present.emplace_back(TextureWrite{texture, area, Bytes(texels, size)});
    }
    // The span points into the order's own memory and has to be filled before the next BeginFrame
    // or Read. The order then hands it on as a whole, which leaves nothing to do in EndWrite.
    std::span<std::byte> BeginWrite(GpuBuffer buffer, std::size_t size) override {
        m_Present.emplace_back(BufferWrite{buffer, std::vector<std::byte>(size)});
        return std::get<BufferWrite>(m_Present.back()).data;
    }
    void EndWrite(GpuBuffer buffer) override {}
    void WritePart(GpuBuffer buffer, std::size_t offset, std::span<const std::byte> data) override {
        m_Present.emplace_back(PartWrite{buffer, offset, Bytes(data.data(), data.size())});
    }
    void Release(GpuTexture texture) override { m_Present.emplace_back(texture); }
    void Release(GpuTarget target) override { m_Present.emplace_back(target); }
    void Release(GpuBuffer buffer) override { m_Present.emplace_back(buffer); }
    void Release(GpuProgram program) override { m_Present.emplace_back(program); }

    void BeginFrame() override {
        // Has to come before the next line, which would strike out the screen. After a catch-up
        // both lists are empty, so only the device's own BeginFrame is left to do.
        if (++m_UnseenFrames > kMostUnseen) CatchUp();
        LeaveOutUnseen(false);
        // This list has waited for a whole further frame, so that textures painted anew in that
        // frame could be found. Following empties it, and the swap reuses it for the new frame.
        Follow(m_Former);
        std::swap(m_Former, m_Present);
        m_Device->BeginFrame();
    }
    void BeginPass(const PassInfo& pass) override {
        m_Target = pass.target;
        m_Present.emplace_back(pass);
    }
    void Draw(const DrawCall& call) override { m_Present.emplace_back(Drawing{m_Target, call}); }
    void CopyTarget(GpuTarget from, GpuTarget to, int width, int height) override {
        m_Present.emplace_back(Copy{from, to, width, height});
    }
    Picture Read(GpuTarget target, PixelRect area) override {
        CatchUp();
        return m_Device->Read(target, area);
    }

private:
    /// Somebody looks at the screen as it is now.
    void CatchUp() {
        LeaveOutUnseen(true);
        Follow(m_Former);
        Follow(m_Present);
        m_UnseenFrames = 0;
    }

    void LeaveOutUnseen(bool isScreenSeen) {
        Unseen unseen(m_Pictures);
        const auto leaveOut = [&](Orders& orders) {
            for (Order& order : orders | std::views::reverse)
                if (!std::visit([&](const auto& what) { return unseen.Needs(what); }, order)) order = {};
        };
        if (!isScreenSeen) unseen.Add(GpuTarget::Screen);
        // The newer list goes first and hands its findings on to the older one: a texture cleared
        // in this frame before any use spares the painting of the last.
        leaveOut(m_Present);
        unseen.Add(GpuTarget::Screen);
        leaveOut(m_Former);
    }

    void Follow(Orders& orders) {
        for (const Order& order : orders)
            std::visit([this](const auto& what) { Do(what); }, order);
        orders.clear();
    }

    void Do(std::monostate) {}
    void Do(const TextureWrite& write) {
        m_Device->WriteTexture(write.texture, write.area, write.texels.data());
    }
    void Do(const BufferWrite& write) { m_Device->WriteBuffer(write.buffer, write.data); }
    void Do(const PartWrite& write) { m_Device->WritePart(write.buffer, write.offset, write.data); }
    void Do(const PassInfo& pass) { m_Device->BeginPass(pass); }
    void Do(const Drawing& drawing) { m_Device->Draw(drawing.call); }
    void Do(const Copy& copy) { m_Device->CopyTarget(copy.from, copy.to, copy.width, copy.height); }
    void Do(GpuTexture texture) {
        m_TexelSizes.erase(texture);
        m_Device->Release(texture);
    }
    void Do(GpuTarget target) {
        // Forgotten only now, as waiting orders look up the target's texture with at, which throws
        // for an unknown one.
        m_Pictures.erase(target);
        m_Device->Release(target);
    }
    void Do(GpuBuffer buffer) { m_Device->Release(buffer); }
    void Do(GpuProgram program) { m_Device->Release(program); }

    std::unique_ptr<GpuDevice> m_Device;
    std::unordered_map<GpuTexture, std::size_t> m_TexelSizes;
    Unseen::Pictures m_Pictures{{GpuTarget::Screen, GpuTexture::None}};
    Orders m_Former, m_Present;  // of the last frame and of this one
    GpuTarget m_Target = GpuTarget::Screen;
    int m_UnseenFrames = 0;
};

}  // namespace

std::unique_ptr<GpuDevice> MakeUnwatched(std::unique_ptr<GpuDevice> device) {
    return std::make_unique<UnwatchedDevice>(std::move(device));
}

}  // namespace halcyon
