/*
 * Keeps a picture in up to three forms: texels in memory, the file they came from, and a texture
 * on the device. Texels() decodes the file when someone reads, and Prepare uploads on first use,
 * then lets go of what need not stay. SetPicture replaces the texels and drops the other two
 * forms, so the next Prepare uploads anew, while Write changes a part in place. The file may stay
 * only as long as it decodes to the present texels.
 */
#include "engine/render/Texture.h"

#include <algorithm>
#include <cstring>
#include <span>

#include "engine/core/Error.h"
#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

/// Assigning {} would only empty the list, and keep its memory.
template <class Bytes>
static void Free(Bytes& bytes) {
    Bytes().swap(bytes);
}

static std::vector<std::byte> BytesOf(const Picture& picture) {
    const auto bytes = std::as_bytes(std::span(picture.texels));
    return {bytes.begin(), bytes.end()};
}

const TextureInfo& Texture::Checked(const TextureInfo& info) {
    const GpuDevice* const device = GpuDevice::Current();
    // Without a device a fixed limit stands in, so textures can be made before there is one.
    const int longest = device ? device->GetLongestSide() : GpuDevice::kLongestSide;
    if (std::min(info.width, info.height) < 1 || std::max(info.width, info.height) > longest)
        throw Error(Format("A texture cannot have {0} x {1} texels", info.width, info.height), {},
                    "ArgumentError");
    return info;
}

// m_Info is declared before m_Texels, so Checked throws before a bad size is multiplied into a
// length.
Texture::Texture(const TextureInfo& info)
    : m_Info(Checked(info)),
      m_Texels(std::size_t(info.width) * std::size_t(info.height) * std::size_t(BytesPerTexel(info.format))) {
}

Texture::Texture(const Picture& picture, bool hasMipmaps) {
    // Set first, since SetPicture keeps the settings it finds in m_Info.
    m_Info.hasMipmaps = hasMipmaps;
    SetPicture(picture);
}

Texture::Texture(const Picture& picture, std::string file) : Texture(picture) {
    // Set after the other constructor has run, because SetPicture clears it.
    m_File = std::move(file);
}

std::vector<std::byte>& Texture::Texels() const {
    if (m_Texels.empty() && !m_File.empty()) m_Texels = BytesOf(DecodePicture(m_File));
    return m_Texels;
}

Texture* Texture::Plain(Color32 color) {
    static std::vector<std::pair<Color32, Ptr<Texture>>> textures;  // a handful
    for (const auto& [texel, texture] : textures)
        if (texel == color) return texture.Get();
    // The list may move its entries as it grows, but the textures stay where they are, so pointers
    // handed out earlier still hold.
    return textures.emplace_back(color, Make<Texture>(Picture(1, 1, color))).second.Get();
}

void Texture::DropReadableCopy() {
    m_KeepsCopy = false;
    // Before the first upload the copy is still its source; Prepare frees it then.
    if (!m_Gpu) return;
    Free(m_Texels);
    Free(m_File);
}

Color32 Texture::GetTexel(int x, int y) const {
    // Comes before the test of the range, so without a copy places outside throw as well. The call
    // also fills m_Texels, which is read directly below.
    if (Texels().empty()) throw Error(ToString() + " has no readable copy");
    if (x < 0 || y < 0 || x >= m_Info.width || y >= m_Info.height) return {0, 0, 0, 0};
    const std::byte* texel = &m_Texels[(std::size_t(y) * std::size_t(m_Info.width) + std::size_t(x)) *
                                       std::size_t(BytesPerTexel(m_Info.format))];
    if (m_Info.format == TexelFormat::Alpha8) return {255, 255, 255, std::uint8_t(*texel)};
    if (m_Info.format != TexelFormat::Rgba8) throw Error(ToString() + " has no texels of 8 bits");
    Color32 color;
    std::memcpy(&color, texel, sizeof color);
    return color;
}

Picture Texture::GetPicture(PixelRect area) const {
    Picture picture(area.width, area.height);
    // Whole rows are copied if the area lies inside and the format matches. Otherwise GetTexel
    // goes texel by texel: it gives clear ones outside, widens Alpha8 and throws where there is no
    // copy.
    const bool copiesRows = !Texels().empty() && m_Info.format == TexelFormat::Rgba8 && area.width > 0 &&
                            area.x >= 0 && area.y >= 0 && area.x + area.width <= m_Info.width &&
                            area.y + area.height <= m_Info.height;
    for (int y = 0; y < picture.height; ++y) {
        if (copiesRows)
            std::memcpy(
                static_cast<void*>(&picture.At(0, y)),
                &m_Texels[(std::size_t(area.y + y) * std::size_t(m_Info.width) + std::size_t(area.x)) *
                          sizeof(Color32)],
                std::size_t(area.width) * sizeof(Color32));
        else
            for (int x = 0; x < picture.width; ++x)
                picture.At(x, y) = GetTexel(area.x + x, area.y + y);
    }
    return picture;
}

void Texture::SetPicture(const Picture& picture) {
    // Checked on a copy: a size that is refused leaves the texture as it was, which LoadImage
    // relies on.
    TextureInfo info = m_Info;
    info.width = picture.width, info.height = picture.height, info.format = TexelFormat::Rgba8;
    m_Info = Checked(info);
    m_Texels = BytesOf(picture);
    Free(m_File);
    m_IsPremultiplied = false;
    m_Gpu = {};
}

void Texture::Premultiply() {
    if (IsPremultiplied()) return;
    Picture picture = GetPicture();
    // Rounds to the nearest: 200 under alpha 128 becomes (25600 + 127) / 255 = 100.
    for (Color32& texel : picture.texels)
        for (std::uint8_t* channel : {&texel.r, &texel.g, &texel.b})
            *channel = std::uint8_t((*channel * texel.a + 127) / 255);
    SetPicture(picture);
    // Set last, as SetPicture has just cleared it; the flag keeps a second call from darkening the
    // colours again.
    m_IsPremultiplied = true;
}

bool Texture::LoadImage(std::string_view file) {
    try {
        SetPicture(DecodePicture(file));
        return true;
    } catch (const Error&) {
        return false;
    }
}

std::string Texture::EncodeToPNG() const {
    return EncodePng(GetPicture());
}

std::string Texture::EncodeToJPG(int quality) const {
    return EncodeJpeg(GetPicture(), quality);
}

void Texture::Write(PixelRect area, const void* texels) {
    if (area.x < 0 || area.y < 0 || area.x + area.width > m_Info.width ||
        area.y + area.height > m_Info.height)
        throw Error("the area is not inside " + ToString());
    if (m_Gpu) GpuDevice::Current()->WriteTexture(m_Gpu.Get(), area, texels);
    // May decode the file, so it has to come before the file is freed. The file must go because it
    // lacks the part written here.
    if (Texels().empty()) return;
    Free(m_File);
    const auto size = std::size_t(BytesPerTexel(m_Info.format)), row = std::size_t(area.width) * size;
    for (int y = 0; y < area.height; ++y)
        std::memcpy(
            &m_Texels[(std::size_t(area.y + y) * std::size_t(m_Info.width) + std::size_t(area.x)) * size],
            static_cast<const std::byte*>(texels) + std::size_t(y) * row, row);
}

GpuTexture Texture::Prepare(GpuDevice& device) {
    if (!m_Gpu && m_Info.width > 0 && m_Info.height > 0) {
        m_Gpu = GpuOwned(device.MakeTexture(m_Info, Texels().empty() ? nullptr : m_Texels.data()));
        // The texels go if no copy is wanted or the file can bring them back; the file goes only
        // in the first case.
        if (!m_KeepsCopy || !m_File.empty()) Free(m_Texels);
        if (!m_KeepsCopy) Free(m_File);
    }
    return m_Gpu.Get();
}

void Texture::FreeResources() {
    m_Gpu = {};
    Free(m_Texels);
    Free(m_File);
}

HALCYON_DESCRIBE(Texture) {
    type.Constructor<int, int>()
        .Property("width", &Texture::GetWidth)
        .Property("height", &Texture::GetHeight)
        .Method("LoadImage", &Texture::LoadImage)
        .Method("EncodeToPNG", &Texture::EncodeToPNG)
        .Method("EncodeToJPG", &Texture::EncodeToJPG, 75);
}

namespace {

/// Scripts make a texture by this name, too.
struct Texture2D {
    HALCYON_PLAIN(Texture2D)
};
HALCYON_DESCRIBE(Texture2D) {
    // The plus turns the lambda into a plain function pointer. What scripts get is a Texture.
    type.Factory(+[](int width, int height) { return Make<Texture>(width, height); });
}

}  // namespace

}  // namespace halcyon
