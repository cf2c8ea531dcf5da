/*
 * Remembers whether text input is open and tells the window, if there is one, to start or stop it.
 * IsOpen therefore also works without a window.
 */
#include "engine/input/TextInput.h"

#include "engine/window/Window.h"

namespace halcyon {
namespace {
Window* g_Window = nullptr;
bool g_IsOpen = false;
}  // namespace

void TextInput::SetWindow(Window* window) {
    g_Window = window;
}

void TextInput::Open(const Rect& field) {
    g_IsOpen = true;
    if (g_Window) g_Window->StartTextInput(field);
}
void TextInput::Close() {
    g_IsOpen = false;
    if (g_Window) g_Window->StopTextInput();
}
bool TextInput::IsOpen() {
    return g_IsOpen;
}

}  // namespace halcyon
