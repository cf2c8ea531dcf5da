#pragma once

#include <memory>

#include "engine/render/GpuDevice.h"

namespace halcyon {

/// For a screen that nobody watches, where painting in software costs more than all the rest. The device
/// works one frame late: what it is told waits until somebody reads a picture, or until the next frame wipes
/// the screen. Then the draws to the screen are left out.
std::unique_ptr<GpuDevice> MakeUnwatched(std::unique_ptr<GpuDevice> device);

}  // namespace halcyon
