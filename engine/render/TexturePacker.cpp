/*
 * Packs sprites into one square texture and tells where each came to lie, in texture coordinates.
 * Fit is the test behind it all: PackSprites calls it with growing sides and, at the largest, with
 * smaller scales, while CountFitting asks how many of the first sprites go in at full size.
 * PackSprites then draws by the places that its last Fit left, with Shrunk and Mean scaling the
 * pictures.
 */
#include "engine/render/TexturePacker.h"

#include <algorithm>
#include <cmath>

#define STB_RECT_PACK_IMPLEMENTATION
#define STBRP_STATIC
#include <stb/stb_rect_pack.h>

#include "engine/core/Error.h"

namespace halcyon {

namespace {

using Places = std::vector<stbrp_rect>;

PixelRect AreaOf(const Sprite& sprite) {
    const Rect rect = sprite.GetRect();
    return {int(rect.x), int(rect.y), int(rect.width), int(rect.height)};
}

/// Whether all fit into a square of this side when they are shrunk by the factor.
bool Fit(std::span<const Ptr<Sprite>> sprites, int gap, int side, float factor, Places& places) {
    places.clear();
    for (const Ptr<Sprite>& sprite : sprites) {
        const PixelRect area = AreaOf(*sprite);
        // At least one texel stays, however small the factor: 100 texels at 0.5 with a gap of 2
        // take 52.
        const auto length = [&](int texels) { return std::max(int(float(texels) * factor), 1) + gap; };
        // The id is the sprite's index, by which PackSprites finds it again.
        places.push_back({.id = int(places.size()), .w = length(area.width), .h = length(area.height)});
    }
    // stb_rect_pack can work with exact widths if it has as many nodes as columns.
    std::vector<stbrp_node> nodes(std::size_t(side + gap));
    stbrp_context context;
    // The gap of the last picture in a row may stand outside.
    stbrp_init_target(&context, side + gap, side + gap, nodes.data(), int(nodes.size()));
    return places.empty() || stbrp_pack_rects(&context, places.data(), int(places.size())) != 0;
}

/// Each texel is the mean of those that it stands for, weighed by their alpha.
Color32 Mean(const Picture& picture, int left, int bottom, int right, int top) {
    // Without the weights clear texels would bleed their colour in: opaque red beside a clear
    // texel stays at 255 red, with alpha 255 / 2 = 127.
    unsigned r = 0, g = 0, b = 0, a = 0;
    for (int y = bottom; y < top; ++y)
        for (int x = left; x < right; ++x) {
            const Color32 c = picture.At(x, y);
            r += unsigned(c.r) * c.a, g += unsigned(c.g) * c.a, b += unsigned(c.b) * c.a, a += c.a;
        }
    if (a == 0) return {0, 0, 0, 0};
    const auto count = unsigned((right - left) * (top - bottom));
    return {std::uint8_t(r / a), std::uint8_t(g / a), std::uint8_t(b / a), std::uint8_t(a / count)};
}

Picture Shrunk(Picture picture, int width, int height) {
    if (width == picture.width && height == picture.height) return picture;
    Picture shrunk(width, height);
    // Ten texels shrunk to four split at 0, 2, 5, 7 and 10, so none is skipped or used twice. The
    // end is at least one past the start, so Mean has a texel to count.
    const auto from = [](int i, int count, int source) { return int(std::int64_t(i) * source / count); };
    const auto to = [&](int i, int count, int source) {
        return std::max(from(i + 1, count, source), from(i, count, source) + 1);
    };
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            shrunk.At(x, y) = Mean(picture, from(x, width, picture.width), from(y, height, picture.height),
                                   to(x, width, picture.width), to(y, height, picture.height));
    return shrunk;
}

}  // namespace

PackedSprites PackSprites(std::span<const Ptr<Sprite>> sprites, int gap, int largestSide) {
    for (const Ptr<Sprite>& sprite : sprites)
        if (const PixelRect area = AreaOf(*sprite); area.width < 1 || area.height < 1)
            throw Error("an empty picture cannot be packed");

    Places places;
    int side = std::min(32, largestSide);
    // A largest side of 100 tries 32 and 64, then stops at 100 untested; the Fit below decides
    // that one.
    while (side < largestSide && !Fit(sprites, gap, side, 1, places))
        side = std::min(side * 2, largestSide);
    if (!Fit(sprites, gap, side, 1, places)) {
        // The full scale has just failed, and 0, which means one texel each way, is not tested
        // yet. Ten halvings narrow the scale to 1/1024.
        float fits = 0, tooLarge = 1;
        for (int i = 0; i < 10; ++i) {
            const float middle = (fits + tooLarge) / 2;
            (Fit(sprites, gap, side, middle, places) ? fits : tooLarge) = middle;
        }
        // The last try may have failed, so the places are made again for the scale that fits. It
        // also tests a scale that is still 0.
        if (!Fit(sprites, gap, side, fits, places))
            throw Error("there are too many pictures for one texture");
    }

    // One sprite at a time, straight into the texture: fresh memory costs far more than the copying.
    PackedSprites packed{Make<Texture>(side, side), std::vector<Rect>(sprites.size())};
    for (const stbrp_rect& place : places) {
        const auto number = std::size_t(place.id);
        // Takes off the gap that Fit added. A sprite of 64 with a gap of 2 took 66, the whole
        // target for a side of 64, so Write stays inside the texture.
        const int width = place.w - gap, height = place.h - gap;
        packed.texture->Write({place.x, place.y, width, height},
                              Shrunk(sprites[number]->GetPicture(), width, height).texels.data());
        const float texel = 1 / float(side);
        packed.places[number] = {float(place.x) * texel, float(place.y) * texel, float(width) * texel,
                                 float(height) * texel};
    }
    return packed;
}

std::size_t CountFitting(std::span<const Ptr<Sprite>> sprites, int gap, int largestSide) {
    Places places;
    // tooMany starts one past the end and is not tried, as middle stays below it. If 3 of 5
    // sprites fit, it tries 3, then 4, and returns 3.
    std::size_t fits = 0, tooMany = sprites.size() + 1;
    while (tooMany - fits > 1) {
        const std::size_t middle = (fits + tooMany) / 2;
        (Fit(sprites.first(middle), gap, largestSide, 1, places) ? fits : tooMany) = middle;
    }
    return fits;
}

}  // namespace halcyon
