#pragma once

#include <algorithm>

#include "engine/core/Math.h"

namespace halcyon {

/// Equal squares over a rectangle of the ground, numbered row by row from its least corner.
struct Squares {
    Vector2 origin;
    float side = 1;
    int columns = 0, rows = 0;

    int Count() const { return columns * rows; }
    Rect GetBounds() const { return {origin.x, origin.y, float(columns) * side, float(rows) * side}; }
    Vector2 Corner(int column, int row) const {
        return {origin.x + float(column) * side, origin.y + float(row) * side};
    }
    // Outside the rectangle: the nearest.
    int ColumnOf(float x) const { return int(std::clamp((x - origin.x) / side, 0.f, float(columns - 1))); }
    int RowOf(float y) const { return int(std::clamp((y - origin.y) / side, 0.f, float(rows - 1))); }

    /// Visits the squares in rings around a point, until the rest lie further off than `squaredReach`, which
    /// the visits may shorten.
    template <class Visit>  // void(int square)
    void SearchAround(Vector2 point, const float& squaredReach, const Visit& visit) const {
        const Vector2 most = Corner(columns, rows);
        const Vector2 inside{std::clamp(point.x, origin.x, most.x), std::clamp(point.y, origin.y, most.y)};
        const float squaredOutside = (point - inside).SquaredLength();
        const int column = ColumnOf(point.x), row = RowOf(point.y);
        const int lastRing = std::max({column, columns - 1 - column, row, rows - 1 - row});

        for (int ring = 0; ring <= lastRing; ++ring) {
            const float gap = float(ring - 1) * side;
            if (ring > 0 && squaredOutside + gap * gap >= squaredReach) return;
            const int left = column - ring, right = column + ring;
            for (int y = std::max(row - ring, 0); y <= std::min(row + ring, rows - 1); ++y) {
                if (y == row - ring || y == row + ring) {
                    for (int x = std::max(left, 0); x <= std::min(right, columns - 1); ++x)
                        visit(y * columns + x);
                } else {
                    if (left >= 0) visit(y * columns + left);
                    if (right < columns) visit(y * columns + right);
                }
            }
        }
    }
};

}  // namespace halcyon
