/*
 * Stretches a rectangle's anchors over its whole parent when enabled, and registers two further
 * components that only have to exist.
 */
#include "ui/adapt/SafeArea.h"

#include "engine/object/ClassBuilder.h"
#include "engine/ui/RectTransform.h"

namespace halcyon {

void SafeAreaFitter::OnEnabled() {
    RectTransform* rect = GetTransform()->AsRect();
    // An object with a plain transform has no anchors and is left alone.
    if (!rect) return;
    rect->SetAnchorMin({0, 0});
    rect->SetAnchorMax({1, 1});
}

HALCYON_DESCRIBE(SafeAreaFitter) {}
HALCYON_DESCRIBE(SafeAreaFullScreenFitter) {}

HALCYON_DESCRIBE(SafeAreaLRFitter) {
    type.Method("HandleCutoutWithScreenSize", &SafeAreaLRFitter::HandleCutoutWithScreenSize);
}

}  // namespace halcyon
