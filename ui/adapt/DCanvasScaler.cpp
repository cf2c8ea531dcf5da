/*
 * Chooses, at each scale update, whether the canvas follows the screen's width or height, and
 * leaves the scaling to CanvasScaler.
 */
#include "ui/adapt/DCanvasScaler.h"

#include "engine/object/ClassBuilder.h"
#include "engine/render/Screen.h"

namespace halcyon {

void DCanvasScaler::UpdateScale() {
    const Vector2 screen = GetScreenSize(), reference = GetReferenceResolution();
    // Compares the aspect ratios without dividing: 2400 by 1080 against 1920 by 1080 is wider and
    // gives 1. Equal ratios give 0.
    SetMatch(screen.x * reference.y > screen.y * reference.x ? 1 : 0);
    CanvasScaler::UpdateScale();
}

Vector2 DCanvasScaler::GetActiveSize() const {
    const Ref<Canvas> canvas = GetComponent<Canvas>();
    return canvas ? canvas->GetSize() : Vector2();
}
Vector2 DCanvasScaler::GetScreenSize() const {
    return {float(Screen::Width()), float(Screen::Height())};
}

HALCYON_DESCRIBE(DCanvasScaler) {
    type.Property("ActiveSize", &DCanvasScaler::GetActiveSize)
        .Property("ScreenSize", &DCanvasScaler::GetScreenSize);
}

}  // namespace halcyon
