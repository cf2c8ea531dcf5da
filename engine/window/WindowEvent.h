#pragma once

#include <string>

#include "engine/core/Math.h"

namespace halcyon {

enum class WindowEventKind {
    FingerDown,  ///< a finger or the main mouse button; the mouse is finger 0
    FingerMove,  ///< comes from the mouse also while no button is held
    FingerUp,
    FingerLost,  ///< the system took the touch away; it is not a tap
    Wheel,
    KeyDown,
    KeyUp,
    Text,
    Resized,
    Focus,
    Pause,
    Quit,
};

/// One thing that happened to the window. Positions are pixels from its lower left corner.
struct WindowEvent {
    WindowEventKind kind = WindowEventKind::Quit;
    int finger = 0;
    Vector2 position;
    Vector2 notches;    ///< of the wheel; up, which is away from the player, and right count positive
    std::string text;   ///< the key's name ("A", "Left", "Return", "Left Ctrl") or the typed text, UTF-8
    bool isOn = false;  ///< has the focus; is paused
};

}  // namespace halcyon
