/*
 * Converts between PNG or JPEG bytes and a Picture, using the stb libraries, which are compiled in
 * here, and zlib for packing PNG. Decoding looks at the size in the header, then unpacks the
 * texels and turns the rows round. Both encoders get their bytes from RowsFromTheTop and gather
 * the library's output in a string through Append. What fails ends in an Error.
 */
#include "engine/render/Picture.h"

#include <cstdlib>
#include <cstring>
#include <zlib.h>

#include "engine/core/Error.h"

/// Several times as fast as the writer's own: the game stands still while a screen shot is made.
static unsigned char* Deflate(const unsigned char* bytes, int size, int* packedSize, int) {
    // The worst case for this size, so the packed bytes fit. compress2 then lowers it to the
    // length really used.
    uLongf room = compressBound(uLong(size));
    // From malloc, because the PNG writer releases the result with free.
    auto* packed = static_cast<unsigned char*>(std::malloc(room));
    if (!packed || compress2(packed, &room, bytes, uLong(size), Z_BEST_SPEED) != Z_OK)
        return std::free(packed), nullptr;
    *packedSize = int(room);
    return packed;
}

#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STBI_NO_STDIO
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STB_IMAGE_WRITE_STATIC
#define STBI_WRITE_NO_STDIO
// Has to be defined before the writer is included, or it would compile in its own compressor.
#define STBIW_ZLIB_COMPRESS Deflate
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#pragma GCC diagnostic ignored "-Wmissing-field-initializers"
// A damaged file makes it copy no bytes to nowhere, which memcpy does not allow.
#define memcpy(to, from, size) ((size) ? (memcpy)(to, from, size) : (to))
#include <stb/stb_image.h>
#undef memcpy
#include <stb/stb_image_write.h>
#pragma GCC diagnostic pop

namespace halcyon {

namespace {

// A file from outside must not make us reserve gigabytes: its size is checked before a texel is read.
constexpr int kLargestSide = 16384;

// The library may deliver one file in several pieces, so each is added behind the last.
void Append(void* out, void* data, int size) {
    static_cast<std::string*>(out)->append(static_cast<const char*>(data), std::size_t(size));
}

/// The rows from the top, as files want them.
std::vector<std::uint8_t> RowsFromTheTop(const Picture& picture, int channels) {
    // In a picture 2 wide and 2 high, texels 0 to 3 come out in the order 2, 3, 0, 1.
    std::vector<std::uint8_t> bytes(picture.texels.size() * std::size_t(channels));
    std::uint8_t* to = bytes.data();
    for (int y = picture.height - 1; y >= 0; --y) {
        const Color32* from = picture.texels.data() + std::size_t(y) * std::size_t(picture.width);
        for (const Color32* const end = from + picture.width; from != end; ++from) {
            *to++ = from->r, *to++ = from->g, *to++ = from->b;
            if (channels == 4) *to++ = from->a;
        }
    }
    return bytes;
}

}  // namespace

// Both sides are widened before they are multiplied, so the product does not overflow an int.
Picture::Picture(int width, int height, Color32 fill)
    : width(width), height(height), texels(std::size_t(width) * std::size_t(height), fill) {}

Picture DecodePicture(std::string_view file) {
    const auto* bytes = reinterpret_cast<const stbi_uc*>(file.data());
    int width = 0, height = 0, channels = 0;
    // Reads only the header, so the size is known before memory for the texels is taken.
    if (!stbi_info_from_memory(bytes, int(file.size()), &width, &height, &channels))
        throw Error("not a PNG or JPEG picture");
    if (width > kLargestSide || height > kLargestSide)
        throw Error("the picture is too large: " + std::to_string(width) + " x " + std::to_string(height));

    // The 4 asks for four channels whatever the file has, so a decoded row has the layout of a row
    // of Color32.
    stbi_uc* decoded = stbi_load_from_memory(bytes, int(file.size()), &width, &height, &channels, 4);
    if (!decoded) throw Error(std::string("the picture is damaged: ") + stbi_failure_reason());
    Picture picture(width, height);
    const std::size_t row = std::size_t(width) * 4;
    // With a height of 3, the file's row 0 goes to y = 2 and its row 2 to y = 0.
    for (int y = 0; y < height; ++y)
        std::memcpy(&picture.At(0, height - 1 - y), decoded + row * std::size_t(y), row);
    stbi_image_free(decoded);
    return picture;
}

std::string EncodePng(const Picture& picture, bool withAlpha) {
    // By the row above; it would try all five.
    [[maybe_unused]] static const int filter = stbi_write_force_png_filter = 2;
    const int channels = withAlpha ? 4 : 3;
    std::string file;
    // An empty picture is refused before the library sees it. The flipped rows are a temporary
    // that lives until the whole call is over, so the pointer into them holds.
    if (picture.texels.empty() ||
        !stbi_write_png_to_func(Append, &file, picture.width, picture.height, channels,
                                RowsFromTheTop(picture, channels).data(), picture.width * channels))
        throw Error("the picture cannot be written as PNG");
    return file;
}

std::string EncodeJpeg(const Picture& picture, int quality) {
    std::string file;
    if (!stbi_write_jpg_to_func(Append, &file, picture.width, picture.height, 3,
                                RowsFromTheTop(picture, 3).data(), quality))
        throw Error("the picture cannot be written as JPEG");
    return file;
}

}  // namespace halcyon
