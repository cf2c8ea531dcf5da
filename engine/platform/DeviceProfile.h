#pragma once

#include "engine/core/Json.h"
#include "engine/platform/Device.h"

namespace halcyon {

/// The facts with those that the profile names in their place: {"model": "Slate 2", "reach": "Carrier"}. Its
/// members are called like the fields of DeviceFacts; any other is an Error.
DeviceFacts WithProfile(DeviceFacts facts, const Json& profile);

}  // namespace halcyon
