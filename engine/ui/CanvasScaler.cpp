/*
 * Sets the canvas's scale factor from the ratio of its pixel size to the reference resolution,
 * weighted between width and height by the match.
 */
#include "engine/ui/CanvasScaler.h"

#include <cmath>

#include "engine/object/ClassBuilder.h"

namespace halcyon {

void CanvasScaler::UpdateScale() {
    const Ref<Canvas> canvas = GetComponent<Canvas>();
    if (!canvas) return;
    const Vector2 pixels = canvas->GetPixelRect().Size();
    // Written so that NaN fails too; the canvas then keeps its last factor.
    if (!(pixels.x > 0 && pixels.y > 0 && m_ReferenceResolution.x > 0 && m_ReferenceResolution.y > 0)) return;
    // 3840 by 1080 for 1920 by 1080 gives 2 and 1: a match of 0 scales by 2, 1 by 1.
    const Vector2 scale{pixels.x / m_ReferenceResolution.x, pixels.y / m_ReferenceResolution.y};
    // Twice and a half make 1.
    canvas->SetScaleFactor(std::pow(scale.x, 1 - m_Match) * std::pow(scale.y, m_Match));
}

HALCYON_DESCRIBE(CanvasScaler) {
    type.Stored("referenceResolution", &CanvasScaler::m_ReferenceResolution)
        .Stored("match", &CanvasScaler::m_Match)
        .Property("referenceResolution", &CanvasScaler::GetReferenceResolution,
                  &CanvasScaler::SetReferenceResolution)
        .Property("match", &CanvasScaler::GetMatch, &CanvasScaler::SetMatch);
}

}  // namespace halcyon
