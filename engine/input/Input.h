#pragma once

#include <optional>
#include <span>
#include <string_view>

#include "engine/window/WindowEvent.h"

namespace halcyon {

enum class TouchPhase { Began, Moved, Still, Ended, Cancelled };

/// A finger on the screen, or the mouse with its main button held. Positions are pixels from the lower left.
struct Touch {
    int id = 0;
    Vector2 position;
    TouchPhase phase = TouchPhase::Began;
    Vector2 start;  ///< where it came down
    Vector2 step;   ///< how far it has moved in this frame
};

/// A key that went down or repeats, or text that was typed.
struct Keystroke {
    std::string text;  ///< see WindowEvent
    bool isKey = false;
};

/// What the player does with fingers, mouse and keys, as of this frame.
namespace Input {

/// Valid for the whole frame. A touch that began or ended in this frame is among them.
std::span<const Touch> GetTouches();
/// Takes a finger that is down away from the game: from now on it is among the claimed touches only.
void Claim(int finger);
std::span<const Touch> GetClaimedTouches();
/// Of the first finger; the mouse's also while no button is held.
Vector2 GetPointerPosition();
bool DidPointerGoDown();  ///< the first finger, in this frame
Vector2 GetWheel();       ///< by how many notches the mouse's has turned in this frame; see WindowEvent

// Keys by name: "A", "Left", "Return", "Left Ctrl".
bool IsKeyHeld(std::string_view key);
bool DidKeyGoDown(std::string_view key);
bool TakeKey(std::string_view key);  ///< the same, and nobody who asks later hears of it
/// The first of this frame that nobody has taken.
std::optional<Keystroke> TakeKeystroke();

/// From -1 to 1: "Horizontal", "Vertical", "CameraPitch", "CameraYaw", "CameraDistance". Smoothed ones take a
/// moment to follow the keys. An unknown name reads 0.
float GetAxis(std::string_view name);
float GetRawAxis(std::string_view name);

/// The way in, for windows, tests and scripts alike. It shows from the next frame on. Fingers keep one phase
/// a frame: a tap that comes whole takes two, so that nobody misses it.
void Handle(const WindowEvent& event);

/// Shows what has come in since the last frame. The frame loop calls it.
void BeginFrame();

// Short ways to write an event.
void Press(int finger, Vector2 position);
void Move(int finger, Vector2 position);
void Release(int finger, Vector2 position);
void TurnWheel(Vector2 notches);
void Key(std::string_view name, bool down);
void Type(std::string_view text);

/// Forgets everything, also what has not shown yet. Between tests.
void Clear();

}  // namespace Input
}  // namespace halcyon
