#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/window/WindowEvent.h"

namespace halcyon {

struct WindowOptions {
    std::string title;
    int width = 1280, height = 720;
    bool offscreen = false;  ///< the same picture without a window; needs no display
};

/// The place the client draws to, with a graphics context that is current as long as the window lives.
class Window {
public:
    /// Throws an Error that says what to do when there is no display or no graphics driver.
    static std::unique_ptr<Window> Open(const WindowOptions& options);
    virtual ~Window() = default;

    /// In a box of its own, until it is closed. Without a display nothing happens.
    static void ShowFailure(const std::string& title, const std::string& text);

    int GetWidth() const { return m_Width; }  ///< in pixels
    int GetHeight() const { return m_Height; }

    /// What happened since the last call; valid until the next one.
    virtual const std::vector<WindowEvent>& TakeEvents() = 0;

    /// Shows what was drawn.
    virtual void Present() = 0;

    /// Typed text arrives between the two calls; on a phone they open and close the keyboard.
    virtual void StartTextInput(Rect field) = 0;
    virtual void StopTextInput() = 0;

protected:
    int m_Width = 0, m_Height = 0;
};

std::unique_ptr<Window> OpenSdlWindow(const WindowOptions& options);
std::unique_ptr<Window> OpenOffscreenWindow(const WindowOptions& options);

}  // namespace halcyon
