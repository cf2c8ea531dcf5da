#include "engine/layout/ContentSizeFitter.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

void ContentSizeFitter::SetHorizontalFit(ContentFit fit) {
    if (std::exchange(m_Horizontal, fit) != fit) Layout::MarkForRebuild(*this);
}
void ContentSizeFitter::SetVerticalFit(ContentFit fit) {
    if (std::exchange(m_Vertical, fit) != fit) Layout::MarkForRebuild(*this);
}

std::optional<float> ContentSizeFitter::FindSize(const RectTransform& rect, RectTransform::Axis axis) {
    const Ref<ContentSizeFitter> fitter = rect.Owner()->GetComponent<ContentSizeFitter>();
    if (!fitter || !fitter->IsActiveAndEnabled()) return std::nullopt;
    const ContentFit fit = axis == RectTransform::Horizontal ? fitter->m_Horizontal : fitter->m_Vertical;
    if (fit == ContentFit::Keep) return std::nullopt;
    const LayoutSizes sizes = Layout::GetSizes(rect, axis);
    return fit == ContentFit::Minimum ? sizes.minimum : sizes.preferred;
}

void ContentSizeFitter::Fit(RectTransform::Axis axis) {
    RectTransform& rect = *GetTransform()->AsRect();
    if (const std::optional<float> size = FindSize(rect, axis)) rect.SizeInLayout(axis, *size);
}

HALCYON_DESCRIBE(ContentSizeFitter) {
    type.Implements<ILayoutController>()
        .Stored("horizontal", &ContentSizeFitter::m_Horizontal)
        .Stored("vertical", &ContentSizeFitter::m_Vertical)
        .Property("horizontalFit", &ContentSizeFitter::GetHorizontalFit, &ContentSizeFitter::SetHorizontalFit)
        .Property("verticalFit", &ContentSizeFitter::GetVerticalFit, &ContentSizeFitter::SetVerticalFit);
}

}  // namespace halcyon
