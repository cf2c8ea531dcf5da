/*
 * Holds what the layout groups have in common: which children take part, and the padding,
 * alignment and size on one axis. The derived groups call these helpers while they measure and
 * arrange, and keep their results in m_Sizes.
 */
#include "engine/layout/LayoutGroup.h"

#include "engine/layout/LayoutElement.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/TextGraphic.h"

namespace halcyon {

// The pointers hold no references, and hooks may move children away while a group works through
// them; Place therefore checks the parent again.
std::vector<RectTransform*> LayoutGroup::CollectChildren() const {
    std::vector<RectTransform*> children;
    for (Transform* child : GetTransform()->Children()) {
        if (!child->AsRect() || !child->Owner()->IsActiveInHierarchy()) continue;
        Ref<LayoutElement> element = child->Owner()->GetComponent<LayoutElement>();
        // A switched-off element has no say, so its child takes part again.
        const bool staysOut = element && element->IsActiveAndEnabled() && element->IgnoresLayout();
        if (!staysOut) children.push_back(child->AsRect());
    }
    return children;
}

float LayoutGroup::PaddingOf(RectTransform::Axis axis) const {
    return axis == RectTransform::Horizontal ? m_Padding.left + m_Padding.right
                                             : m_Padding.top + m_Padding.bottom;
}
// Relies on both enums counting 0, 1, 2 from the left or the top, which gives 0, 0.5 and 1.
float LayoutGroup::AlignmentOn(RectTransform::Axis axis) const {
    return 0.5f * float(axis == RectTransform::Horizontal ? int(m_HorizontalAlign) : int(m_VerticalAlign));
}
// Needs an object with a rectangle; a pass turns back before it reaches one without.
float LayoutGroup::SizeOn(RectTransform::Axis axis) const {
    return Along(GetTransform()->AsRect()->GetSize(), axis);
}

HALCYON_DESCRIBE(Padding) {
    type.Constructor<>()
        .Constructor<float, float, float, float>()
        .Stored("left", &Padding::left)
        .Stored("right", &Padding::right)
        .Stored("top", &Padding::top)
        .Stored("bottom", &Padding::bottom)
        .Property("left", &Padding::left)
        .Property("right", &Padding::right)
        .Property("top", &Padding::top)
        .Property("bottom", &Padding::bottom);
}

HALCYON_DESCRIBE(LayoutGroup) {
    type.Implements<ILayoutElement>()
        .Implements<ILayoutController>()
        .Stored("padding", &LayoutGroup::m_Padding)
        .Stored("horizontalAlign", &LayoutGroup::m_HorizontalAlign)
        .Stored("verticalAlign", &LayoutGroup::m_VerticalAlign)
        .Property("padding", &LayoutGroup::GetPadding, &LayoutGroup::SetPadding);
}

}  // namespace halcyon
