#pragma once

#include <string>

namespace halcyon::pelican {

/// What the SDK asks of the device.
class PelicanPlatformInterface {
public:
    virtual ~PelicanPlatformInterface() = default;
    static PelicanPlatformInterface& Instance();

    virtual void Init();  ///< makes the object through which native code answers
    virtual std::string GetDeviceId() = 0;
    virtual std::string GetModel() = 0;
    virtual std::string GetOSVersion() = 0;
    virtual std::string GetCarrier() = 0;
    virtual std::string GetNetworkType() = 0;
    virtual std::string GetManufacturer() = 0;
};

}  // namespace halcyon::pelican
