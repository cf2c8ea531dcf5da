/*
 * Sets out children as equal cells, row by row. Measure turns the number of children into the
 * sizes the grid asks for, and Arrange places the children, one axis per call. Both take the
 * number of columns from ColumnsOf, except the horizontal Measure, which runs before the width is
 * settled. The vertical Measure reads that width, so the horizontal placement has to come first.
 */
#include "engine/layout/GridLayoutGroup.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Numbers.h"
#include "engine/layout/ContentSizeFitter.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

int GridLayoutGroup::ColumnsOf(int cells) const {
    if (m_ColumnCount > 0) return std::min(m_ColumnCount, std::max(cells, 1));
    const float step = m_CellSize.x + m_Spacing.x;
    // Cells with no extent would divide by zero below, so they all go into one row.
    if (step <= 0) return std::max(cells, 1);
    // n cells have only n - 1 gaps, so one spacing is added to the room: at width 100, cells of 30
    // and gaps of 5, 105 / 35 gives 3 columns.
    const float room = SizeOn(RectTransform::Horizontal) - PaddingOf(RectTransform::Horizontal) + m_Spacing.x;
    // The small addition keeps a quotient just under a whole number from losing a column. The
    // result is at least 1, even without cells, because the callers divide by it.
    return std::clamp(ClampToInt(room / step + 0.001f), 1, std::max(cells, 1));
}

float GridLayoutGroup::LengthOf(int cells, RectTransform::Axis axis) const {
    return cells > 0 ? float(cells) * Along(m_CellSize, axis) + float(cells - 1) * Along(m_Spacing, axis) : 0;
}

void GridLayoutGroup::Measure(RectTransform::Axis axis) {
    const int cells = int(CollectChildren().size());
    LayoutSizes sizes{0, 0, 0};
    if (axis == RectTransform::Horizontal) {
        // Without a number of columns any width will do; it would like to be square.
        const int columns = m_ColumnCount > 0 ? m_ColumnCount : int(std::ceil(std::sqrt(float(cells))));
        sizes.preferred = LengthOf(columns, axis);
        sizes.minimum = LengthOf(m_ColumnCount > 0 ? columns : 1, axis);
    } else {
        const int columns = ColumnsOf(cells);
        // Rounds up to whole rows: 5 cells in 3 columns make (5 + 2) / 3 = 2.
        sizes.minimum = sizes.preferred = LengthOf((cells + columns - 1) / columns, axis);
    }
    sizes.minimum += PaddingOf(axis);
    sizes.preferred += PaddingOf(axis);
    m_Sizes[axis] = sizes;
}

void GridLayoutGroup::Arrange(RectTransform::Axis axis) {
    const std::vector<RectTransform*> children = CollectChildren();
    const int cells = int(children.size()), columns = ColumnsOf(cells);
    const int lines =
        axis == RectTransform::Horizontal ? std::min(columns, cells) : (cells + columns - 1) / columns;
    // Negative when the cells need more than there is; an alignment other than left or top then
    // moves the start out over the edge.
    const float spare = SizeOn(axis) - PaddingOf(axis) - LengthOf(lines, axis);
    const float start = PaddingBefore(axis) + spare * AlignmentOn(axis);
    const float cell = Along(m_CellSize, axis), step = cell + Along(m_Spacing, axis);
    for (int i = 0; i < cells; ++i) {
        const int line = axis == RectTransform::Horizontal ? i % columns : i / columns;
        // A child with a fitter keeps its fitted size, but the next one still starts a full step
        // further on.
        const float size = ContentSizeFitter::FindSize(*children[i], axis).value_or(cell);
        Place(*children[i], axis, start + float(line) * step, size);
    }
}

HALCYON_DESCRIBE(GridLayoutGroup) {
    type.Stored("cellSize", &GridLayoutGroup::m_CellSize)
        .Stored("spacing", &GridLayoutGroup::m_Spacing)
        .Stored("columnCount", &GridLayoutGroup::m_ColumnCount)
        .Property("cellSize", &GridLayoutGroup::GetCellSize, &GridLayoutGroup::SetCellSize)
        .Property("spacing", &GridLayoutGroup::GetSpacing, &GridLayoutGroup::SetSpacing)
        .Property("columnCount", &GridLayoutGroup::GetColumnCount, &GridLayoutGroup::SetColumnCount);
}

}  // namespace halcyon
