#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

#include "engine/asset/Asset.h"
#include "engine/render/GpuDevice.h"

namespace halcyon {

/// A picture for materials, sprites and raw images. Rows count from the bottom. It reaches the graphics
/// processor when it is first drawn, and exists without one.
class Texture : public Asset {
    HALCYON_CLASS(Texture, Asset)
public:
    Texture() = default;
    explicit Texture(const TextureInfo& info);  ///< clear
    explicit Texture(const Picture& picture, bool hasMipmaps = false);
    /// Of a decoded file. Once drawn it keeps only the file, and decodes that again for whoever reads it.
    Texture(const Picture& picture, std::string file);
    Texture(int width, int height) : Texture(TextureInfo{.width = width, .height = height}) {}

    /// One texel of a colour, shared by all.
    static Texture* Plain(Color32 color);

    int GetWidth() const { return m_Info.width; }
    int GetHeight() const { return m_Info.height; }
    const TextureInfo& GetInfo() const { return m_Info; }

    /// Its colours are multiplied by their alpha already.
    virtual bool IsPremultiplied() const { return m_IsPremultiplied; }
    void Premultiply();  ///< needs the readable copy

    // The readable copy. It costs as much memory as the texture itself; without it, reading is an Error.
    bool IsReadable() const { return !m_Texels.empty() || !m_File.empty(); }
    void DropReadableCopy();  ///< once it has been drawn
    Color32 GetTexel(int x, int y) const;
    Picture GetPicture() const { return GetPicture({0, 0, m_Info.width, m_Info.height}); }
    Picture GetPicture(PixelRect area) const;  ///< clear where it lies outside

    /// Takes the picture's size.
    void SetPicture(const Picture& picture);
    bool LoadImage(std::string_view pngOrJpeg);  ///< false for a file that is neither, which changes nothing
    std::string EncodeToPNG() const;
    std::string EncodeToJPG(int quality = 75) const;

    /// Replaces a part; texels in this texture's format.
    void Write(PixelRect area, const void* texels);

    virtual GpuTexture Prepare(GpuDevice& device);

protected:
    static const TextureInfo& Checked(const TextureInfo& info);  ///< an Error for a size that no device takes
    void FreeResources() override;

    TextureInfo m_Info;
    GpuOwned<GpuTexture> m_Gpu;

private:
    std::vector<std::byte>& Texels() const;  ///< empty without a readable copy

    mutable std::vector<std::byte> m_Texels;
    std::string m_File;  // while it holds just what the texels do
    bool m_KeepsCopy = true, m_IsPremultiplied = false;
};

}  // namespace halcyon
