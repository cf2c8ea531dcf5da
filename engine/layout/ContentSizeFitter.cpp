/*
 * Sizes a rectangle to its content, each axis by its own ContentFit. A setter that really changes
 * its value asks for a rebuild, and Fit applies the size that FindSize works out. FindSize starts
 * from the rectangle and looks up the fitter itself, so it can also be asked about a rectangle
 * that has none.
 */
#include "engine/layout/ContentSizeFitter.h"

#include <algorithm>

#include "engine/layout/LayoutGroup.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

void ContentSizeFitter::SetHorizontalFit(ContentFit fit) {
    if (std::exchange(m_Horizontal, fit) != fit) Layout::MarkForRebuild(*this);
}
void ContentSizeFitter::SetVerticalFit(ContentFit fit) {
    if (std::exchange(m_Vertical, fit) != fit) Layout::MarkForRebuild(*this);
}

void ContentSizeFitter::SetMost(Vector2 size) {
    if (std::exchange(m_Most, size) != size) Layout::MarkForRebuild(*this);
}

std::optional<float> ContentSizeFitter::FindSize(const RectTransform& rect, RectTransform::Axis axis) {
    if (!rect.Owner()) return std::nullopt;  // a hook of the cell before it has destroyed it
    const Ref<ContentSizeFitter> fitter = rect.Owner()->GetComponent<ContentSizeFitter>();
    if (!fitter || !fitter->IsActiveAndEnabled()) return std::nullopt;
    const ContentFit fit = axis == RectTransform::Horizontal ? fitter->m_Horizontal : fitter->m_Vertical;
    if (fit == ContentFit::Keep) return std::nullopt;
    const LayoutSizes sizes = Layout::GetSizes(rect, axis);
    // Any fit other than Keep and Minimum takes the preferred size.
    const float size = fit == ContentFit::Minimum ? sizes.minimum : sizes.preferred;
    const float most = Along(fitter->m_Most, axis);
    // A limit of 0 or less means none: a size of 300 becomes 200 with a limit of 200 and stays 300
    // with 0.
    return most > 0 ? std::min(size, most) : size;
}

void ContentSizeFitter::Fit(RectTransform::Axis axis) {
    RectTransform& rect = *GetTransform()->AsRect();
    // When no size is found, as for Keep, the rectangle is left as it is.
    if (const std::optional<float> size = FindSize(rect, axis)) rect.SizeInLayout(axis, *size);
}

HALCYON_DESCRIBE(ContentSizeFitter) {
    type.Implements<ILayoutController>()
        .Stored("horizontal", &ContentSizeFitter::m_Horizontal)
        .Stored("vertical", &ContentSizeFitter::m_Vertical)
        .Stored("most", &ContentSizeFitter::m_Most)
        .Property("horizontalFit", &ContentSizeFitter::GetHorizontalFit, &ContentSizeFitter::SetHorizontalFit)
        .Property("verticalFit", &ContentSizeFitter::GetVerticalFit, &ContentSizeFitter::SetVerticalFit)
        .Property("most", &ContentSizeFitter::GetMost, &ContentSizeFitter::SetMost);
}

}  // namespace halcyon
