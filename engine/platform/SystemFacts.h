#pragma once

#include "engine/platform/Device.h"

// What the system tells about the device.
namespace halcyon {

DeviceFacts ReadLastingFacts();
void ReadChangingFacts(DeviceFacts& facts);  ///< battery and network

}  // namespace halcyon
