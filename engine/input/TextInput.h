#pragma once

#include "engine/core/Math.h"

namespace halcyon {

class Window;

/// The platform's text input: while it is open, typed text arrives; on a phone the keyboard shows.
namespace TextInput {

/// The program's window, as long as it lives; null: there is none.
void SetWindow(Window* window);

void Open(const Rect& field);  ///< in pixels; input aids keep off it
void Close();
bool IsOpen();

}  // namespace TextInput
}  // namespace halcyon
