/*
 * Gives scripts, under the name Grid.MathUtil, the arithmetic of a square terrain grid: rounding
 * to powers of two, turning vectors into whole-number cells, and writing or reading cell names.
 * The helpers come first and the description at the end binds them, or short lambdas over them, to
 * script names. Nothing here keeps state, so the calls need no order. A malformed cell name throws
 * an Error.
 */
#include <algorithm>
#include <bit>
#include <cmath>

#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Vertex.h"
#include "framework/math/ScriptBounds.h"
#include "framework/text/StrExt.h"

namespace halcyon {

HALCYON_DESCRIBE_PLAIN(Bounds) {
    type.Constructor<Vector3, Vector3>().Property("min", &Bounds::min).Property("max", &Bounds::max);
}

struct Int3 {
    HALCYON_PLAIN(Int3)
    int x = 0, y = 0, z = 0;
    bool operator==(const Int3&) const = default;
};
HALCYON_DESCRIBE(Int3) {
    type.Constructor<int, int, int>().Property("x", &Int3::x).Property("y", &Int3::y).Property("z", &Int3::z);
}

/// For scripts: a terrain that is divided into four again and again, and the names of its cells.
struct GridMathUtil {
    HALCYON_PLAIN(GridMathUtil)
};

namespace {

// amplifyInt3 multiplies by this before the fraction is cut off, so 1.25 is kept as 125.
constexpr float kAmplify = 100;  // of fixed-point numbers

// A side comes out negative where max lies below min on that axis.
Vector3 SizeOf(const Bounds& box) {
    return box.max - box.min;
}

// Cuts toward zero, so -1.7 gives -1. NaN becomes 0 and values out of range stop at the ends of
// int, because converting either directly is undefined. The clamp works in double since a float
// cannot hold 2^31 - 1 exactly.
int Truncate(float number) {
    return std::isnan(number) ? 0 : int(std::clamp(double(number), -0x1p31, 0x1p31 - 1));
}
Int3 toInt3(Vector3 v) {
    return {Truncate(v.x), Truncate(v.y), Truncate(v.z)};
}

/// From 1 up the next one above the whole part; below 1 one over the one nearest to the whole part of 1 / v.
float NextPowerOfTwo(float v) {
    const auto wholePart = [](float number) {
        // The cap keeps an infinite or huge number within what std::uint64_t and std::bit_ceil can
        // represent. NaN and anything up to 1 count as 1.
        return std::uint64_t(number > 1 ? std::min(number, 0x1p62f) : 1);
    };
    // The fraction is dropped first: 4.9 counts as 4 and stays 4, while 5 gives 8.
    if (v >= 1) return float(std::bit_ceil(wholePart(v)));
    // For 0.2 there are 5 parts, between 4 and 8; 4 is nearer, so the answer is 0.25. A tie takes
    // the larger count: 0.3 has 3 parts, between 2 and 4, and also gives 0.25. Zero ends at 1 /
    // 2^62, and a negative number gives 1.
    const std::uint64_t parts = wholePart(1 / v), above = std::bit_ceil(parts), below = above / 2;
    return 1 / float(parts - below < above - parts ? below : above);
}
float NextPowerOfTwoOfPair(Vector2 pair) {
    return NextPowerOfTwo(pair.y > pair.x ? pair.y : pair.x);
}

// The level goes into x and the two numbers of the name into y and z: "3_7" at level 2 becomes (2,
// 3, 7). Parts after the second are ignored.
Int3 toGridIndex(std::string_view name, int levelOfDetail) {
    const std::vector<std::string_view> parts = Text::Split(name, "_");
    if (parts.size() < 2) throw Error("\"" + std::string(name) + "\" is not the name of a cell");
    return {levelOfDetail, Text::Parse<int>(parts[0]), Text::Parse<int>(parts[1])};
}

// Counts how often a cell must double to cover the terrain: from 100 to 1000 it passes 200, 400,
// 800 and 1600, so the depth is 4. Without the test for a positive cell size, zero would double
// forever.
int GetQuadTreeDepth(float terrainSize, float cellSize) {
    int depth = 0;
    for (; cellSize > 0 && cellSize < terrainSize; cellSize *= 2)
        ++depth;
    return depth;
}

}  // namespace

HALCYON_DESCRIBE_AS(GridMathUtil, "Grid.MathUtil") {
    // Each entry of lodJump adds the next power of four, as in 21 = 1 + 4 + 16.
    type.Constant("amplify", int(kAmplify))
        .Property("lodJump", [] { return std::vector{1, 5, 21, 85, 341, 1365}; })  // nodes of full trees
        .Method("isEmpty", [](const Bounds& box) { return Near(SizeOf(box), {}); })
        .Method("NextPowerOfTwo", &NextPowerOfTwo)
        .Method("NextPowerOfTwo",
                [](const Bounds& box) {
                    // The height of the box plays no part: one of 4 by 50 by 9 gives 16.
                    return NextPowerOfTwoOfPair({SizeOf(box).x, SizeOf(box).z});
                })
        .Method("NextPowerOfTwo", &NextPowerOfTwoOfPair)
        .Method("toInt3", &toInt3)
        .Method("amplifyInt3", [](Vector3 v) { return toInt3(v * kAmplify); })
        .Method("toGridName", [](Int3 cell) { return StrExt::Format("{0}_{1}", cell.x, cell.z); })
        .Method("toBox", [](Int3 cell) { return StrExt::Format("{0}_{1}_{2}", cell.x, cell.y, cell.z); })
        .Method("toGridIndex", &toGridIndex)
        .Method("Equation",
                [](float target, float other, float offset) {
                    // True when the two numbers lie no further apart than the offset, limits
                    // included: 10 and 12 match with an offset of 2.
                    return !(target > other + offset || target + offset < other);
                })
        .Method("Lerp", [](Vector3 a, Vector3 b, float t) { return a * (1 - t) + b * t; })
        .Method("IsZero",
                [](Vector3 v) {
                    return std::max({std::abs(v.x), std::abs(v.y), std::abs(v.z)}) <= 0.001f;
                })
        .Method("ToAccuracy", [](int number) { return int(std::bit_ceil(unsigned(std::max(number, 1)))); })
        .Method("GetQuadTreeDepth", &GetQuadTreeDepth);
}

}  // namespace halcyon
