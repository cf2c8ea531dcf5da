/*
 * Lets scripts size a UI rectangle or stretch it over its parent, by plain calls on the rectangle
 * without state.
 */
#include "engine/object/ClassBuilder.h"
#include "engine/ui/RectTransform.h"

namespace halcyon {

struct RectTransformExtensions {
    HALCYON_PLAIN(RectTransformExtensions)
};

static void SetSize(Ref<RectTransform> rect, Vector2 size) {
    rect->SetSizeWithCurrentAnchors(RectTransform::Horizontal, size.x);
    rect->SetSizeWithCurrentAnchors(RectTransform::Vertical, size.y);
}
// With the anchors on the parent's corners, the size delta is the difference from the parent's
// size, so zero makes both equal.
static void SetFull(Ref<RectTransform> rect) {
    rect->SetAnchorMin({0, 0});
    rect->SetAnchorMax({1, 1});
    rect->SetAnchoredPosition({});
    rect->SetSizeDelta({});
}

HALCYON_DESCRIBE(RectTransformExtensions) {
    type.Extension("SetSizeWithCurrentAnchors", &SetSize)
        .Extension("GetRectSize", [](Ref<RectTransform> rect) { return rect->GetSize(); })
        .Extension("SetFull", &SetFull);
}

}  // namespace halcyon
