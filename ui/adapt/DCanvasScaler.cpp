#include "ui/adapt/DCanvasScaler.h"

#include "engine/object/ClassBuilder.h"
#include "engine/render/Screen.h"

namespace halcyon {

void DCanvasScaler::UpdateScale() {
    const Ref<Canvas> canvas = GetComponent<Canvas>();
    if (!canvas) return;
    const Vector2 shown = canvas->GetPixelRect().Size(), reference = GetReferenceResolution();
    m_ScreenSize = {float(Screen::Width()), float(Screen::Height())};
    const bool isWide = m_ScreenSize.x * reference.y > m_ScreenSize.y * reference.x;
    if (shown.x > 0 && shown.y > 0)
        m_ActiveSize = isWide ? Vector2{reference.y * shown.x / shown.y, reference.y}
                              : Vector2{reference.x, reference.x * shown.y / shown.x};
    SetMatch(isWide ? 1 : 0);
    CanvasScaler::UpdateScale();
}

HALCYON_DESCRIBE(DCanvasScaler) {
    type.Property("ActiveSize", &DCanvasScaler::GetActiveSize)
        .Property("ScreenSize", &DCanvasScaler::GetScreenSize);
}

}  // namespace halcyon
