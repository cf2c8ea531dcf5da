/*
 * Sets out children one after another along Direction and side by side across it. MeasureCells
 * gathers the wishes of the cells and stores their total in m_Sizes; it serves the measuring and
 * runs again at the start of the arranging. ArrangeAlong then shares out the room that is missing
 * or left over, while ArrangeAcross fits each cell into the full breadth by itself.
 */
#include "engine/layout/LinearLayoutGroup.h"

#include <algorithm>

#include "engine/layout/ContentSizeFitter.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

std::optional<float> LinearLayoutGroup::FindOwnSize(const RectTransform& cell,
                                                    RectTransform::Axis axis) const {
    // A fitter goes before the group. Without one, the cell keeps its present size unless the
    // group controls this axis, and then the answer is empty.
    const std::optional<float> fitted = ContentSizeFitter::FindSize(cell, axis);
    return fitted || ControlsOn(axis) ? fitted : Along(cell.GetSize(), axis);
}

std::vector<LinearLayoutGroup::Cell> LinearLayoutGroup::MeasureCells(RectTransform::Axis axis) {
    const bool expands = axis ? m_ExpandsHeight : m_ExpandsWidth;
    std::vector<Cell> cells;
    LayoutSizes total{0, 0, 0};
    for (RectTransform* child : CollectChildren()) {
        const std::optional<float> size = FindOwnSize(*child, axis);
        // A size of its own is both minimum and preferred, so such a cell does not shrink.
        LayoutSizes wishes = size ? LayoutSizes{*size, *size, 0} : Layout::GetSizes(*child, axis);
        // Gives a share to cells that asked for none; a larger share of their own stays.
        if (expands) wishes.flexible = std::max(wishes.flexible, 1.0f);
        cells.push_back({child, wishes});
        if (axis == Direction()) {
            total.minimum += wishes.minimum;
            total.preferred += wishes.preferred;
            total.flexible += wishes.flexible;
        } else {
            // Across the direction the cells lie side by side, so the largest counts instead of
            // the sum.
            total.minimum = std::max(total.minimum, wishes.minimum);
            total.preferred = std::max(total.preferred, wishes.preferred);
            total.flexible = std::max(total.flexible, wishes.flexible);
        }
    }
    float room = PaddingOf(axis);
    if (axis == Direction() && !cells.empty()) room += m_Spacing * float(cells.size() - 1);
    total.minimum += room;
    total.preferred += room;
    m_Sizes[axis] = total;
    return cells;
}

void LinearLayoutGroup::Arrange(RectTransform::Axis axis) {
    axis == Direction() ? ArrangeAlong(axis) : ArrangeAcross(axis);
}

void LinearLayoutGroup::ArrangeAlong(RectTransform::Axis axis) {
    const std::vector<Cell> cells = MeasureCells(axis);  // some may have come since
    // A copy, because a hook called by Place may measure this group again and overwrite m_Sizes.
    const LayoutSizes total = m_Sizes[axis];
    const float spare = SizeOn(axis) - total.preferred;
    // Too little room shrinks all in proportion, down to their minimum.
    const float shrinking = total.preferred - total.minimum;
    // With 60 preferred, 20 minimum and room for 50, 10 / 40 takes a quarter of what each cell can
    // give. Capped at 1, cells keep their minimum and run over the edge.
    const float shrink = spare < 0 && shrinking > 0 ? std::min(-spare / shrinking, 1.0f) : 0;
    const float share = spare > 0 && total.flexible > 0 ? spare / total.flexible : 0;

    float start = PaddingBefore(axis);
    // Alignment moves the row only if no cell takes up the spare room.
    if (spare > 0 && share == 0) start += spare * AlignmentOn(axis);
    for (const auto& [rect, wishes] : cells) {
        const float room =
            wishes.preferred - (wishes.preferred - wishes.minimum) * shrink + wishes.flexible * share;
        // Asked again, as the hook of an earlier cell may have resized this one since it was
        // measured.
        const float size = FindOwnSize(*rect, axis).value_or(room);
        Place(*rect, axis, start + (room - size) * AlignmentOn(axis), size);
        start += room + m_Spacing;
    }
}

void LinearLayoutGroup::ArrangeAcross(RectTransform::Axis axis) {
    const float room = SizeOn(axis) - PaddingOf(axis);
    for (const auto& [rect, wishes] : MeasureCells(axis)) {
        // A flexible cell fills the breadth, another gets at most that. The minimum below holds
        // even where it is larger than the room.
        const float wish = wishes.flexible > 0 ? room : std::min(wishes.preferred, room);
        const float size = FindOwnSize(*rect, axis).value_or(std::max(wishes.minimum, wish));
        Place(*rect, axis, PaddingBefore(axis) + (room - size) * AlignmentOn(axis), size);
    }
}

HALCYON_DESCRIBE(LinearLayoutGroup) {
    type.Stored("spacing", &LinearLayoutGroup::m_Spacing)
        .Stored("controlsWidth", &LinearLayoutGroup::m_ControlsWidth)
        .Stored("controlsHeight", &LinearLayoutGroup::m_ControlsHeight)
        .Stored("expandsWidth", &LinearLayoutGroup::m_ExpandsWidth)
        .Stored("expandsHeight", &LinearLayoutGroup::m_ExpandsHeight)
        .Property("spacing", &LinearLayoutGroup::GetSpacing, &LinearLayoutGroup::SetSpacing);
}
// These two add no stored fields; only their Direction differs.
HALCYON_DESCRIBE(HorizontalLayoutGroup) {}
HALCYON_DESCRIBE(VerticalLayoutGroup) {}

}  // namespace halcyon
