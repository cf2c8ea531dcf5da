#include "engine/layout/LinearLayoutGroup.h"

#include <algorithm>

#include "engine/object/ClassBuilder.h"

namespace halcyon {

LayoutSizes LinearLayoutGroup::SizesOf(const RectTransform& child, RectTransform::Axis axis) const {
    LayoutSizes sizes;
    if (ControlsOn(axis)) {
        sizes = Layout::GetSizes(child, axis);
    } else {
        sizes.minimum = sizes.preferred = Along(child.GetSize(), axis);
        sizes.flexible = 0;
    }
    if (axis ? m_ExpandsHeight : m_ExpandsWidth) sizes.flexible = std::max(sizes.flexible, 1.0f);
    return sizes;
}

void LinearLayoutGroup::Measure(RectTransform::Axis axis) {
    LayoutSizes total{0, 0, 0};
    const auto& children = CollectChildren();
    for (const RectTransform* child : children) {
        LayoutSizes sizes = SizesOf(*child, axis);
        if (axis == Direction()) {
            total.minimum += sizes.minimum;
            total.preferred += sizes.preferred;
            total.flexible += sizes.flexible;
        } else {
            total.minimum = std::max(total.minimum, sizes.minimum);
            total.preferred = std::max(total.preferred, sizes.preferred);
            total.flexible = std::max(total.flexible, sizes.flexible);
        }
    }
    float room = PaddingOf(axis);
    if (axis == Direction() && !children.empty()) room += m_Spacing * float(children.size() - 1);
    total.minimum += room;
    total.preferred += room;
    m_Sizes[axis] = total;
}

void LinearLayoutGroup::Arrange(RectTransform::Axis axis) {
    axis == Direction() ? ArrangeAlong(axis) : ArrangeAcross(axis);
}

void LinearLayoutGroup::ArrangeAlong(RectTransform::Axis axis) {
    Measure(axis);  // cells may have come since
    const LayoutSizes& total = m_Sizes[axis];
    const float spare = SizeOn(axis) - total.preferred;
    // Too little room shrinks all in proportion, down to their minimum.
    const float shrinking = total.preferred - total.minimum;
    const float shrink = spare < 0 && shrinking > 0 ? std::min(-spare / shrinking, 1.0f) : 0;
    const float share = spare > 0 && total.flexible > 0 ? spare / total.flexible : 0;

    float start = PaddingBefore(axis);
    if (spare > 0 && share == 0) start += spare * AlignmentOn(axis);
    for (RectTransform* child : CollectChildren()) {
        LayoutSizes sizes = SizesOf(*child, axis);
        float room = sizes.preferred - (sizes.preferred - sizes.minimum) * shrink + sizes.flexible * share;
        float size = ControlsOn(axis) ? room : Along(child->GetSize(), axis);
        Place(*child, axis, start + (room - size) * AlignmentOn(axis), size);
        start += room + m_Spacing;
    }
}

void LinearLayoutGroup::ArrangeAcross(RectTransform::Axis axis) {
    const float room = SizeOn(axis) - PaddingOf(axis);
    for (RectTransform* child : CollectChildren()) {
        LayoutSizes sizes = SizesOf(*child, axis);
        float size = Along(child->GetSize(), axis);
        if (ControlsOn(axis))
            size = std::max(sizes.minimum, sizes.flexible > 0 ? room : std::min(sizes.preferred, room));
        Place(*child, axis, PaddingBefore(axis) + (room - size) * AlignmentOn(axis), size);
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
HALCYON_DESCRIBE(HorizontalLayoutGroup) {}
HALCYON_DESCRIBE(VerticalLayoutGroup) {}

}  // namespace halcyon
