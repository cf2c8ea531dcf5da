#pragma once

#include "engine/ui/CanvasScaler.h"

namespace halcyon {

/// Shows all of the reference canvas on every screen: wider ones match its height, narrower ones its width.
class DCanvasScaler final : public CanvasScaler {
    HALCYON_CLASS(DCanvasScaler, CanvasScaler)
public:
    void UpdateScale() override;
    Vector2 GetActiveSize() const;  ///< of the canvas, in UI units
    Vector2 GetScreenSize() const;
};

}  // namespace halcyon
