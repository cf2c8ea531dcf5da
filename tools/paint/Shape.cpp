/*
 * Turns a JSON layer into a signed distance function with a box around it. Shape::Read picks a
 * builder by the word under "shape", then wraps the distance in turn, stroke and cuts, an order
 * that decides the result. Each wrapper holds the previous function by value, so a finished shape
 * no longer needs the description. An unknown word, or a polygon of too few corners, throws an
 * Error.
 */
#include "tools/paint/Shape.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

#include "engine/core/Error.h"

namespace halcyon {
namespace {

using std::numbers::pi_v;

Vector2 Turn(Vector2 p, float degrees) {
    float a = degrees * pi_v<float> / 180, c = std::cos(a), s = std::sin(a);
    return {p.x * c - p.y * s, p.x * s + p.y * c};
}

Shape Box(Vector2 at, Vector2 extent, float round) {
    Vector2 half = extent / 2;
    // Capped at half the shorter side. With extent 80 by 80 and round 20, a point 50 to the right
    // of the centre has q = {30, -20} and lies 30 - 20 = 10 outside.
    round = std::min({round, half.x, half.y});
    return {[=](Vector2 p) {
                Vector2 q{std::abs(p.x - at.x) - half.x + round, std::abs(p.y - at.y) - half.y + round};
                Vector2 outside{std::max(q.x, 0.0f), std::max(q.y, 0.0f)};
                return outside.Length() + std::min(std::max(q.x, q.y), 0.0f) - round;
            },
            at - half, at + half};
}

Shape Line(Vector2 from, Vector2 to, float width) {
    Vector2 along = to - from;
    return {[=](Vector2 p) {
                // Clamping t to the two ends makes them round. The floor under the divisor is for
                // a line without length, as when "to" is missing: t is 0 then, and a dot as wide
                // as the line remains.
                float t = Clamp01(Dot(p - from, along) / std::max(along.SquaredLength(), 1e-6f));
                return (p - from - along * t).Length() - width / 2;
            },
            {std::min(from.x, to.x) - width / 2, std::min(from.y, to.y) - width / 2},
            {std::max(from.x, to.x) + width / 2, std::max(from.y, to.y) + width / 2}};
}

Shape Polygon(std::vector<Vector2> points) {
    if (points.size() < 3) throw Error("a polygon has three points or more");
    Vector2 low = points[0], high = points[0];
    for (Vector2 p : points) {
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    return {[points = std::move(points)](Vector2 p) {
                float nearest = 1e30f;
                bool inside = false;
                for (std::size_t i = 0, j = points.size() - 1; i < points.size(); j = i++) {
                    Vector2 a = points[i], along = points[j] - a, toPoint = p - a;
                    float t = Clamp01(Dot(toPoint, along) / std::max(along.SquaredLength(), 1e-6f));
                    nearest = std::min(nearest, (toPoint - along * t).SquaredLength());
                    // An edge counts if its ends lie on different sides of p's height, so a level
                    // edge is never counted and along.y below is not zero. An odd number of edges
                    // to the right of p means inside.
                    bool crosses = (a.y > p.y) != (points[j].y > p.y);
                    if (crosses && p.x < a.x + along.x * toPoint.y / along.y) inside = !inside;
                }
                return inside ? -std::sqrt(nearest) : std::sqrt(nearest);
            },
            low, high};
}

Shape Star(Vector2 at, float radius, float inner, int points) {
    std::vector<Vector2> corners;
    // Corners alternate between radius and inner, starting at the top: 5 points make 10 corners,
    // 36 degrees apart. Fewer than 2 points leave too few corners, and Polygon throws.
    for (int i = 0; i < 2 * points; ++i)
        corners.push_back(at + Turn({0, i % 2 ? inner : radius}, 180.0f * float(i) / float(points)));
    return Polygon(std::move(corners));
}

/// Everything below a hilly skyline.
Shape Ridge(const Json& ridge, Vector2 size) {
    float height = ReadNumber(ridge["height"], size.y / 2), rough = ReadNumber(ridge["rough"], size.y / 10);
    float width = ReadNumber(ridge["width"], size.x / 4), seed = ReadNumber(ridge["seed"]);
    return {[=](Vector2 p) {
                float line = 0, share = 1, step = width;
                // Each octave is lower and finer than the one before: a width of 24 gives steps of
                // about 24, 11.4, 5.4 and 2.6.
                for (int octave = 0; octave < 4; ++octave, share /= 2.2f, step /= 2.1f)
                    line += (Noise(p.x / step + seed * 17.3f, seed + 0.37f) - 0.5f) * 2 * share;
                return (p.y - height - line * rough) * 0.8f;  // a slope is nearer than what lies above it
            },
            {0, 0},
            {size.x, height + rough}};
}

}  // namespace

Vector2 ReadVector2(const Json& json, Vector2 byDefault) {
    return json ? Vector2{float(json[0].Number()), float(json[1].Number())} : byDefault;
}
float ReadNumber(const Json& json, float byDefault) {
    return json ? float(json.Number()) : byDefault;
}

Shape Shape::Read(const Json& json, Vector2 size) {
    const std::string& kind = json["shape"].Text();
    Vector2 at = ReadVector2(json["at"], size / 2);
    Shape shape;
    if (kind == "box") {
        shape = Box(at, ReadVector2(json["extent"], size), ReadNumber(json["round"]));
    } else if (kind == "circle") {
        float radius = ReadNumber(json["radius"], std::min(size.x, size.y) / 2);
        // A box whose rounding is half its side is a circle.
        shape = Box(at, {2 * radius, 2 * radius}, radius);
    } else if (kind == "star") {
        float radius = ReadNumber(json["radius"]);
        shape =
            Star(at, radius, ReadNumber(json["inner"], radius * 0.45f), int(ReadNumber(json["points"], 5)));
    } else if (kind == "line") {
        shape = Line(at, ReadVector2(json["to"], at), ReadNumber(json["width"], 1));
    } else if (kind == "polygon") {
        std::vector<Vector2> points;
        for (const Json& point : json["points"].Elements())
            points.push_back(ReadVector2(point));
        shape = Polygon(std::move(points));
    } else if (kind == "ridge") {
        shape = Ridge(json, size);
    } else if (kind == "fill") {
        shape = {[](Vector2) { return -1e6f; }, {0, 0}, size};
    } else {
        throw Error("there is no shape " + kind);
    }

    if (float turn = ReadNumber(json["turn"]); turn != 0) {
        // The point is turned back instead of the shape being turned forward. The new box is a
        // square around `at` that fits whatever the angle.
        shape.distance = [=, inner = shape.distance](Vector2 p) { return inner(at + Turn(p - at, -turn)); };
        float reach = std::max((shape.low - at).Length(), (shape.high - at).Length());
        shape.low = at - Vector2{reach, reach}, shape.high = at + Vector2{reach, reach};
    }
    // The outline lies wholly within the old edge. With stroke 4, a point 1 inside gives |-1 + 2|
    // - 2 = -1 and is kept; one 6 inside gives 2 and is out.
    if (float stroke = ReadNumber(json["stroke"]); stroke > 0)
        shape.distance = [=, inner = shape.distance](Vector2 p) {
            return std::abs(inner(p) + stroke / 2) - stroke / 2;
        };
    // Cuts are placed in the picture, not in the layer, so the layer's turn does not move them.
    // The box stays as it was, and gradients with it.
    if (json["cut"])
        for (const Json& cut : json["cut"].Elements())
            shape.distance = [inner = shape.distance, away = Read(cut, size).distance](Vector2 p) {
                return std::max(inner(p), -away(p));
            };
    return shape;
}

}  // namespace halcyon
