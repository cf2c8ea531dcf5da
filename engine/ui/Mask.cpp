/*
 * Marks the canvas above when either kind of mask is enabled or disabled, or when a mask shows or
 * hides its graphic; no masking is done here.
 */
#include "engine/ui/Mask.h"

#include "engine/object/ClassBuilder.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectMask.h"

namespace halcyon {

void Mask::SetShowsGraphic(bool shows) {
    // Set before the mark, which is left even when the value stays the same.
    m_ShowsGraphic = shows;
    Canvas::MarkAbove(GetObject().Get());
}
void Mask::OnEnabled() {
    Canvas::MarkAbove(GetObject().Get());
}
void Mask::OnDisabled() {
    Canvas::MarkAbove(GetObject().Get());
}

void RectMask::OnEnabled() {
    Canvas::MarkAbove(GetObject().Get());
}
void RectMask::OnDisabled() {
    Canvas::MarkAbove(GetObject().Get());
}

HALCYON_DESCRIBE(Mask) {
    type.Stored("showsGraphic", &Mask::m_ShowsGraphic)
        .Property("showsGraphic", &Mask::ShowsGraphic, &Mask::SetShowsGraphic);
}

HALCYON_DESCRIBE(RectMask) {}

}  // namespace halcyon
