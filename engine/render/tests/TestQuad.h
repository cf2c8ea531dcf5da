/*
 * Turns a rectangle into four coloured vertices and two triangles, ready to go into a draw list.
 */
#pragma once

#include <array>

#include "engine/render/DrawList.h"

namespace halcyon {

/// A rectangle to draw, in one colour.
struct TestQuad {
    // Corners run from the lower left up and around, and both triangles share the diagonal from 0
    // to 2.
    static constexpr std::array<std::uint32_t, 6> kTriangles{0, 1, 2, 2, 3, 0};

    explicit TestQuad(Rect r, Color32 color = {})
        : vertices{{{{r.x, r.y}, {0, 0}, color},
                    {{r.x, r.Top()}, {0, 1}, color},
                    {{r.Right(), r.Top()}, {1, 1}, color},
                    {{r.Right(), r.y}, {1, 0}, color}}} {}

    DrawItem Item() const { return {.vertices = vertices, .triangles = kTriangles}; }

    std::array<Vertex, 4> vertices;
};

}  // namespace halcyon
