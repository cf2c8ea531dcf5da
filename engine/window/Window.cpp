/*
 * Chooses the kind of window by options.offscreen; the caller owns the result.
 */
#include "engine/window/Window.h"

namespace halcyon {

std::unique_ptr<Window> Window::Open(const WindowOptions& options) {
    return options.offscreen ? OpenOffscreenWindow(options) : OpenSdlWindow(options);
}

}  // namespace halcyon
