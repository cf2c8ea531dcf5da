#pragma once

#include "engine/ui/Canvas.h"

namespace halcyon {

/// What the player looks at. It is that of the launcher until the window manager sets its own.
namespace GameView {

/// The canvas that all windows lie on; its camera is that of the UI.
Ref<Canvas> GetCanvas();
void SetCanvas(Ref<Canvas> canvas);
Vector2 GetSize();  ///< of that canvas, in UI units; 1920 × 1080 without one

Ref<Camera> GetWorldCamera();

}  // namespace GameView
}  // namespace halcyon
