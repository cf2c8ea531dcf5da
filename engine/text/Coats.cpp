/*
 * Thickens a glyph's picture by laying shifted copies of it over each other. Paint multiplies, for
 * each pixel, the shares that the coats leave bare, and turns what is left into coverage at the
 * end. PaintCoats picks the shifts: eight directions for a rim, two coats in place for a dense
 * glyph, none otherwise. The buffers are static and used again, so a painted picture holds only
 * until the next painting.
 */
#include "engine/text/Coats.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "engine/core/Math.h"

namespace halcyon {
namespace {

// Makes the diagonal steps as long as the straight ones, so that the rim is equally broad all
// round.
constexpr float kSlant = 0.7071f;
constexpr Vector2 kAround[] = {
    {1, 0},           {0, 1}, {-1, 0}, {0, -1}, {kSlant, kSlant}, {-kSlant, kSlant}, {-kSlant, -kSlant},
    {kSlant, -kSlant}};
// Two coats without a shift: half coverage leaves 0.5 * 0.5 bare and becomes 0.75, while clear and
// full pixels stay as they are.
constexpr Vector2 kTwice[2] = {};

/// One coat for each of the sides, moved that way by `reach` pixels.
GlyphPicture Paint(const GlyphPicture& plain, std::span<const Vector2> sides, float reach) {
    const int margin = int(std::ceil(reach)), width = plain.width + 2 * margin,
              height = plain.height + 2 * margin;
    // With clear pixels all round, so that no coat looks beyond it.
    const int border = 2 * margin + 1, pitch = plain.width + 2 * border;
    static std::vector<float> source, bare;  // the second: the share of each pixel that no coat covers
    source.assign(std::size_t(pitch * (plain.height + 2 * border)), 0);
    for (int y = 0; y < plain.height; ++y)
        for (int x = 0; x < plain.width; ++x)
            source[std::size_t((y + border) * pitch + x + border)] =
                float(plain.coverage[y * plain.pitch + x]) / 255;

    bare.assign(std::size_t(width * height), 1);
    for (const Vector2 side : sides) {
        // Where the first output pixel looks in the source. With a reach of 0.75 the margin is 1
        // and the border 3, so the side {1, 0} gives x 2.75: column 2 and, by 0.75, column 3. The
        // values stay positive, so the casts below round down.
        const Vector2 corner = side * reach + Vector2(1, 1) * float(border - margin);
        const int left = int(corner.x), top = int(corner.y);
        const float right = corner.x - float(left), down = corner.y - float(top);
        for (int y = 0; y < height; ++y) {
            const float *upper = &source[std::size_t((y + top) * pitch + left)],
                        *lower = upper + (down > 0 ? pitch : 0);
            // At a whole-pixel shift the neighbour has no weight, so the step to it is zero.
            const int next = right > 0;
            for (int x = 0; x < width; ++x)
                bare[std::size_t(y * width + x)] *=
                    1 - (upper[x] * (1 - right) + upper[x + next] * right) * (1 - down) -
                    (lower[x] * (1 - right) + lower[x + next] * right) * down;
        }
    }

    static std::vector<std::uint8_t> coverage;
    coverage.clear();
    for (const float share : bare)
        coverage.push_back(std::uint8_t(std::min(1 - share, 1.0f) * 255 + 0.5f));
    // The top counts upwards from the baseline, so the margin is added there but taken off the
    // left.
    return {plain.left - margin, plain.top + margin, width, height, width, coverage.data()};
}

}  // namespace

GlyphPicture PaintCoats(const GlyphPicture& plain, const GlyphLook& look) {
    if (plain.width == 0 || plain.height == 0) return plain;
    // A rim of 3 reaches 0.75 pixels. It goes before `dense`, which then has no effect.
    if (look.rim > 0) return Paint(plain, kAround, float(look.rim) / 4);
    return look.dense ? Paint(plain, kTwice, 0) : plain;
}

}  // namespace halcyon
