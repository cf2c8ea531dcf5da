#pragma once

#include "engine/render/Picture.h"

namespace halcyon {

/// The size of what the client draws to, in pixels; also known without a window.
namespace Screen {

int Width();
int Height();
void SetSize(int width, int height);  ///< the frame loop does, when the window changes

/// What it shows, without transparency. Complete at the end of a frame, before the window presents it.
Picture Capture();

}  // namespace Screen
}  // namespace halcyon
