#pragma once

#include <string>

#include "engine/platform/Device.h"

/// What each system does in a way of its own.
namespace halcyon::System {

DeviceFacts ReadLastingFacts();
void ReadChangingFacts(DeviceFacts& facts);  ///< battery and network

constexpr bool IsMobile() {
    return false;
}
std::string GetLocale();        ///< the player's, such as "en_GB.UTF-8"; empty if he has set none
std::string GetVideoDrivers();  ///< SDL's names of those whose windows are seen

/// A shared library that is loaded once it is needed, for dlsym. It stays. Null if it is missing.
void* LoadLibrary(const std::string& name, int majorVersion);

}  // namespace halcyon::System
