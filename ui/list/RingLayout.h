#pragma once

#include <algorithm>

#include "engine/core/Math.h"
#include "ui/list/Movement.h"
#include "ui/list/RingRows.h"

namespace halcyon {

/// Where the items of a ring list lie. It is told along a main axis, on which places grow in the direction of
/// the items (right or down), and a cross axis; a horizontal list has its "rows" upright.
struct RingLayout {
    /// The rectangle of an item in the content, whose origin is its top left corner and whose y grows upward.
    struct CachePosition {
        float startX, startY, endX, endY;
    };

    Movement movement = Movement::Vertical;
    int itemCount = 0, itemsPerRow = 1;
    float breadth = 0, itemGap = 0;  ///< of a cell across the main axis, and between two of a row
    RingRows rows;

    bool Has(int index) const { return index >= 0 && index < itemCount; }
    float StartOf(int index) const { return rows.StartOf(index / itemsPerRow); }
    float EndOf(int index) const { return rows.EndOf(index / itemsPerRow); }
    int FirstItemOf(int row) const { return int(std::min<long long>(1LL * row * itemsPerRow, itemCount)); }

    CachePosition PositionOf(int index) const {
        const float side = float(index % itemsPerRow) * (breadth + itemGap);
        if (movement == Movement::Vertical) return {side, -StartOf(index), side + breadth, -EndOf(index)};
        return {StartOf(index), -side, EndOf(index), -side - breadth};
    }

    struct Items {
        int first, end;  ///< the last one left out
    };
    /// The whole rows that cover a stretch of the main axis, gaps included.
    Items Covering(float from, float to) const {
        if (itemCount == 0 || EndOf(itemCount - 1) < from) return {itemCount, itemCount};
        return {FirstItemOf(std::max(rows.CountStartingBy(from) - 1, 0)),
                FirstItemOf(rows.CountStartingBefore(to))};
    }
};

}  // namespace halcyon
