/*
 * Stores sizes set by hand and marks the layout when one of them changes. The setters all go
 * through Change, and Layout::GetSizes reads the result back axis by axis.
 */
#include "engine/layout/LayoutElement.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

// An equal value returns early, so setting the same size every frame causes no pass. A disabled
// element marks nothing, as its sizes do not count then; OnEnabled marks once they do.
template <class T>
void LayoutElement::Change(T& field, T value) {
    if (field == value) return;
    field = value;
    if (IsActiveAndEnabled()) Layout::MarkForRebuild(*this);
}
void LayoutElement::SetIgnoresLayout(bool ignores) {
    Change(m_IgnoresLayout, ignores);
}
void LayoutElement::SetMinimumSize(Vector2 size) {
    Change(m_Minimum, size);
}
void LayoutElement::SetPreferredSize(Vector2 size) {
    Change(m_Preferred, size);
}
void LayoutElement::SetFlexibleSize(Vector2 shares) {
    Change(m_Flexible, shares);
}

// Negative values are passed on as they are; Layout::GetSizes replaces them with the wishes of the
// other components.
LayoutSizes LayoutElement::GetLayoutSizes(RectTransform::Axis axis) const {
    return axis == RectTransform::Horizontal ? LayoutSizes{m_Minimum.x, m_Preferred.x, m_Flexible.x}
                                             : LayoutSizes{m_Minimum.y, m_Preferred.y, m_Flexible.y};
}

HALCYON_DESCRIBE(LayoutElement) {
    type.Implements<ILayoutElement>()
        .Stored("ignoresLayout", &LayoutElement::m_IgnoresLayout)
        .Stored("minimum", &LayoutElement::m_Minimum)
        .Stored("preferred", &LayoutElement::m_Preferred)
        .Stored("flexible", &LayoutElement::m_Flexible)
        .Property("ignoresLayout", &LayoutElement::IgnoresLayout, &LayoutElement::SetIgnoresLayout)
        .Property("minimum", &LayoutElement::GetMinimumSize, &LayoutElement::SetMinimumSize)
        .Property("preferred", &LayoutElement::GetPreferredSize, &LayoutElement::SetPreferredSize)
        .Property("flexible", &LayoutElement::GetFlexibleSize, &LayoutElement::SetFlexibleSize);
}

}  // namespace halcyon
