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

/// Whether all fit into a square of this side when they are shrunk by the factor.
bool Fit(std::span<const Picture> pictures, int gap, int side, float factor, Places& places) {
    places.clear();
    for (const Picture& picture : pictures) {
        const auto length = [&](int texels) { return std::max(int(float(texels) * factor), 1) + gap; };
        places.push_back({.id = int(places.size()), .w = length(picture.width), .h = length(picture.height)});
    }
    std::vector<stbrp_node> nodes(std::size_t(side + gap));
    stbrp_context context;
    // The gap of the last picture in a row may stand outside.
    stbrp_init_target(&context, side + gap, side + gap, nodes.data(), int(nodes.size()));
    return stbrp_pack_rects(&context, places.data(), int(places.size())) != 0;
}

/// Each texel is the mean of those that it stands for, weighed by their alpha.
Color32 Mean(const Picture& picture, int left, int bottom, int right, int top) {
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

void CopyInto(Picture& page, const Picture& picture, int left, int bottom, int width, int height) {
    if (width == picture.width && height == picture.height) {
        for (int y = 0; y < height; ++y)
            std::copy_n(&picture.At(0, y), width, &page.At(left, bottom + y));
        return;
    }
    const auto from = [](int i, int count, int source) { return int(std::int64_t(i) * source / count); };
    const auto to = [&](int i, int count, int source) {
        return std::max(from(i + 1, count, source), from(i, count, source) + 1);
    };
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            page.At(left + x, bottom + y) =
                Mean(picture, from(x, width, picture.width), from(y, height, picture.height),
                     to(x, width, picture.width), to(y, height, picture.height));
}

}  // namespace

std::vector<Rect> PackTextures(Texture& into, std::span<const Picture> pictures, int gap, int largestSide) {
    for (const Picture& picture : pictures)
        if (picture.texels.empty()) throw Error("an empty picture cannot be packed");

    Places places;
    int side = std::min(32, largestSide);
    while (side < largestSide && !Fit(pictures, gap, side, 1, places))
        side = std::min(side * 2, largestSide);
    if (!Fit(pictures, gap, side, 1, places)) {
        float fits = 0, tooLarge = 1;
        for (int i = 0; i < 10; ++i) {
            const float middle = (fits + tooLarge) / 2;
            (Fit(pictures, gap, side, middle, places) ? fits : tooLarge) = middle;
        }
        if (!Fit(pictures, gap, side, fits, places))
            throw Error("there are too many pictures for one texture");
    }

    Picture page(side, side, {0, 0, 0, 0});
    std::vector<Rect> rects(pictures.size());
    for (const stbrp_rect& place : places) {
        const int width = place.w - gap, height = place.h - gap;
        CopyInto(page, pictures[std::size_t(place.id)], place.x, place.y, width, height);
        const float texel = 1 / float(side);
        rects[std::size_t(place.id)] = {float(place.x) * texel, float(place.y) * texel, float(width) * texel,
                                        float(height) * texel};
    }
    into.SetPicture(page);
    return rects;
}

}  // namespace halcyon
