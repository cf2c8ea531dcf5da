#include "engine/layout/ContentSizeFitter.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

void ContentSizeFitter::MarkLayout() {
    if (RectTransform* rect = GetTransform()->AsRect()) Layout::MarkForRebuild(*rect);
}
void ContentSizeFitter::OnRectChanged() {
    if (RectTransform* rect = GetTransform()->AsRect()) Layout::MarkResized(*rect);
}

void ContentSizeFitter::SetHorizontalFit(ContentFit fit) {
    if (std::exchange(m_Horizontal, fit) != fit) MarkLayout();
}
void ContentSizeFitter::SetVerticalFit(ContentFit fit) {
    if (std::exchange(m_Vertical, fit) != fit) MarkLayout();
}

void ContentSizeFitter::Fit(RectTransform::Axis axis, ContentFit fit) {
    RectTransform* rect = GetTransform()->AsRect();
    if (fit == ContentFit::Keep || !rect) return;
    LayoutSizes sizes = Layout::GetSizes(*rect, axis);
    rect->SetSizeWithCurrentAnchors(axis, fit == ContentFit::Minimum ? sizes.minimum : sizes.preferred);
}

HALCYON_DESCRIBE(ContentSizeFitter) {
    type.Implements<ILayoutController>()
        .Stored("horizontal", &ContentSizeFitter::m_Horizontal)
        .Stored("vertical", &ContentSizeFitter::m_Vertical)
        .Property("horizontalFit", &ContentSizeFitter::GetHorizontalFit, &ContentSizeFitter::SetHorizontalFit)
        .Property("verticalFit", &ContentSizeFitter::GetVerticalFit, &ContentSizeFitter::SetVerticalFit);
}

}  // namespace halcyon
