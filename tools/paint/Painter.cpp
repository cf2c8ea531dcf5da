/*
 * Paints a picture from a JSON description: layers are laid one over the other in their listed
 * order, into texels of floats that become 8-bit colours at the end. For a layer, Shape gives the
 * distance to the edge, from which the coverage comes, and Paint gives the colour there.
 */
#include "tools/paint/Painter.h"

#include <algorithm>
#include <vector>

#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "tools/paint/Shape.h"

namespace halcyon {
namespace {

Color ParseColor(const std::string& text) {
    std::optional<Color32> color = Text::TryParseColor(text);
    if (!color) throw Error("a colour such as #FFCC00 or #FFCC0080 is expected, not " + text);
    return *color;
}

struct Paint {
    std::vector<Color> colors;
    bool glows;

    explicit Paint(const Json& layer) : glows(layer["glow"] && layer["glow"].Bool()) {
        const Json& color = layer["color"];
        if (color.GetKind() == Json::Kind::List)
            for (const Json& one : color.Elements())
                colors.push_back(ParseColor(one.Text()));
        else
            colors = {ParseColor(color.Text())};
        if (colors.empty()) throw Error("a color is missing");
    }

    // Glows run from the centre out to half the width, other gradients from top to bottom. With
    // three colours, t = 0.75 gives place 1.5, half way from the second to the third; at t = 1 the
    // min keeps first + 1 in range.
    Color At(Vector2 p, const Shape& shape) const {
        if (colors.size() == 1) return colors[0];
        Vector2 size = shape.high - shape.low;
        float t = glows ? (p - shape.low - size / 2).Length() / (size.x / 2) : (shape.high.y - p.y) / size.y;
        float place = Clamp01(t) * float(colors.size() - 1);
        auto first = std::min(std::size_t(place), colors.size() - 2);
        return Lerp(colors[first], colors[first + 1], place - float(first));
    }
};

/// Colours are kept with their alpha multiplied in, so that soft edges leave no dark seam.
struct Texel {
    float r = 0, g = 0, b = 0, a = 0;

    void Cover(Color color, float coverage) {
        float alpha = color.a * coverage, rest = 1 - alpha;
        r = color.r * alpha + r * rest;
        g = color.g * alpha + g * rest;
        b = color.b * alpha + b * rest;
        a = alpha + a * rest;
    }
    // Divides the alpha out again; a texel that nothing covered would divide by 0.
    Color32 ToColor() const { return a > 0 ? Color32(Color{r / a, g / a, b / a, a}) : Color32(0, 0, 0, 0); }
};

float SmoothStep(float t) {
    t = Clamp01(t);
    return t * t * (3 - 2 * t);
}

void PaintLayer(const Json& layer, int width, int height, std::vector<Texel>& texels) {
    const Shape shape = Shape::Read(layer, {float(width), float(height)});
    const Paint paint(layer);
    // At least half a texel, which also keeps the division below from being by 0.
    const float soft = std::max(ReadNumber(layer["soft"]), 0.5f), grain = ReadNumber(layer["grain"]);
    const int top = std::min(height, int(shape.high.y + soft) + 1),
              right = std::min(width, int(shape.high.x + soft) + 1);
    for (int y = std::max(0, int(shape.low.y - soft)); y < top; ++y)
        for (int x = std::max(0, int(shape.low.x - soft)); x < right; ++x) {
            Vector2 p{float(x) + 0.5f, float(y) + 0.5f};
            // The distance is negative inside: -soft gives 1, the edge itself 0.5, and soft gives
            // 0.
            float coverage = SmoothStep((soft - shape.distance(p)) / (2 * soft));
            if (coverage <= 0) continue;
            Color color = paint.At(p, shape);
            if (grain > 0) {
                // Two noises, one fine and one coarse, shift the brightness; where they add up to
                // 1 the colour stays.
                float shade = 1 + grain * (Noise(p.x / 3, p.y / 3) + Noise(p.x / 19 + 7, p.y / 19) - 1);
                color = {color.r * shade, color.g * shade, color.b * shade, color.a};
            }
            texels[std::size_t(y) * width + x].Cover(color, coverage);
        }
}

}  // namespace

Picture Paint(const Json& description) {
    Vector2 size = ReadVector2(description["size"]);
    // Written as a negation so that NaN, for which these comparisons are false, is refused too.
    if (!(size.x >= 1 && size.y >= 1 && size.x <= 4096 && size.y <= 4096))
        throw Error("a size of 1 to 4096 is expected");
    Picture picture(int(size.x), int(size.y));
    std::vector<Texel> texels(picture.texels.size());
    for (const Json& layer : description["layers"].Elements())
        PaintLayer(layer, picture.width, picture.height, texels);
    std::ranges::transform(texels, picture.texels.begin(), &Texel::ToColor);
    return picture;
}

}  // namespace halcyon
