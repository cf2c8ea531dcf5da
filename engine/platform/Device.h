#pragma once

#include <functional>
#include <optional>
#include <string>

namespace halcyon {

enum class NetworkReach { None, Carrier, LocalNetwork };

/// What there is to know about the device.
struct DeviceFacts {
    std::string id;  ///< the same in every run, and of no use to find the machine elsewhere
    std::string model, manufacturer, carrier, networkType, system, graphicsVendor, processor;
    std::string systemFamily;  ///< "Linux"
    int memoryMegabytes = 0, processorCount = 0, processorMegahertz = 0;

    float battery = -1;  ///< 0…1, or -1 without one
    bool isCharging = false;
    NetworkReach reach = NetworkReach::None;
};

namespace Device {

DeviceFacts GetFacts();
/// Makes the client believe to run on another device.
void UseProfile(std::optional<DeviceFacts> profile);

void SetGraphicsVendor(std::string vendor);  ///< the graphics device does, once it is open

/// Opens a web or mail address, or one of another program, outside the client. An Error where that is not
/// possible; addresses of files are refused.
void OpenAddress(const std::string& address);
/// Takes the place of the system, where no other program shall start: off screen, in tests. None restores it.
void SetAddressOpener(std::function<void(const std::string&)> opener);

/// How the screen behaves while the client runs.
struct ScreenRules {
    int sleepAfterSeconds = 0;  ///< -1: never; 0: as the player set it
    bool portrait = true, portraitUpsideDown = true, landscapeLeft = true, landscapeRight = true;
};
void SetScreenRules(const ScreenRules& rules);

}  // namespace Device
}  // namespace halcyon
