#pragma once

#include <memory>

#include "engine/render/GpuDevice.h"

namespace halcyon {

/// For a screen that nobody watches, where painting in software costs more than all the rest. What the device
/// is told waits until the next frame is known, or until somebody reads a picture. Then it leaves out what is
/// painted over before anybody has looked: the screen, and the textures that only the screen shows.
std::unique_ptr<GpuDevice> MakeUnwatched(std::unique_ptr<GpuDevice> device);

}  // namespace halcyon
