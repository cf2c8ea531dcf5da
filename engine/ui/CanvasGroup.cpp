/*
 * Tells the canvas above whenever a group is switched on or off, since that changes what surrounds
 * the graphics below.
 */
#include "engine/ui/CanvasGroup.h"

#include "engine/object/ClassBuilder.h"
#include "engine/ui/Canvas.h"

namespace halcyon {

void CanvasGroup::OnEnabled() {
    Canvas::MarkAbove(GetObject().Get());
}

void CanvasGroup::OnDisabled() {
    Canvas::MarkAbove(GetObject().Get());
}

// An alpha of 0 hides all below, since the alphas of nested groups are multiplied.
void CanvasGroup::BecomeNothing() {
    m_Alpha = 0;
    m_BlocksHits = false;
}

HALCYON_DESCRIBE(CanvasGroup) {
    type.Stored("alpha", &CanvasGroup::m_Alpha)
        .Stored("blocksHits", &CanvasGroup::m_BlocksHits)
        .Property("alpha", &CanvasGroup::GetAlpha, &CanvasGroup::SetAlpha)
        .Property("blocksHits", &CanvasGroup::BlocksHits, &CanvasGroup::SetBlocksHits);
}

}  // namespace halcyon
