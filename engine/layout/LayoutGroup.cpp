#include "engine/layout/LayoutGroup.h"

#include "engine/layout/LayoutElement.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/TextGraphic.h"

namespace halcyon {

void LayoutGroup::MarkLayout() {
    if (RectTransform* rect = GetTransform()->AsRect()) Layout::MarkForRebuild(*rect);
}
void LayoutGroup::OnRectChanged() {
    if (RectTransform* rect = GetTransform()->AsRect()) Layout::MarkResized(*rect);
}

/// Children come, go, hide and change places without a word to their parent.
void LayoutGroup::OnLateFrame() {
    std::size_t seen = 0;
    for (Transform* child : GetTransform()->Children())
        if (child->Owner()->IsActiveSelf()) seen = seen * 31 + std::size_t(child->GetInstanceId());
    if (std::exchange(m_ChildrenSeen, seen) != seen) MarkLayout();
}

const std::vector<RectTransform*>& LayoutGroup::CollectChildren() {
    m_Children.clear();
    for (Transform* child : GetTransform()->Children()) {
        if (!child->AsRect() || !child->Owner()->IsActiveSelf()) continue;
        Ref<LayoutElement> element = child->Owner()->GetComponent<LayoutElement>();
        if (!element || !element->IgnoresLayout()) m_Children.push_back(child->AsRect());
    }
    return m_Children;
}

float LayoutGroup::PaddingOf(RectTransform::Axis axis) const {
    return axis == RectTransform::Horizontal ? m_Padding.left + m_Padding.right
                                             : m_Padding.top + m_Padding.bottom;
}
float LayoutGroup::AlignmentOn(RectTransform::Axis axis) const {
    return 0.5f * float(axis == RectTransform::Horizontal ? int(m_HorizontalAlign) : int(m_VerticalAlign));
}
float LayoutGroup::SizeOn(RectTransform::Axis axis) const {
    return Along(GetTransform()->AsRect()->GetSize(), axis);
}

void LayoutGroup::Place(RectTransform& child, RectTransform::Axis axis, float start, float size) {
    Vector2 min = child.GetAnchorMin(), max = child.GetAnchorMax(), delta = child.GetSizeDelta(),
            position = child.GetAnchoredPosition();
    if (axis == RectTransform::Horizontal) {
        min.x = max.x = 0;
        delta.x = size;
        position.x = start + size * child.GetPivot().x;
    } else {
        min.y = max.y = 1;
        delta.y = size;
        position.y = -start - size * (1 - child.GetPivot().y);
    }
    child.SetAnchorMin(min);
    child.SetAnchorMax(max);
    child.SetSizeDelta(delta);
    child.SetAnchoredPosition(position);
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
