#pragma once

#include <map>
#include <span>

#include "sdk/device/PelicanPlatformInterface.h"

namespace halcyon::pelican {

/// The way to a phone's native code. Objects pass by their text form; failures are Errors.
class NativeBridge {
public:
    virtual ~NativeBridge() = default;
    virtual std::string GetPlayerClass() = 0;
    virtual std::string GetCurrentActivity() = 0;
    virtual std::string CallStatic(std::string_view className, std::string_view method,
                                   std::span<const std::string> arguments) = 0;
};

/// Asks the SDK's native class, and names models as they are sold.
class PelicanPlatformInterfaceAndroid final : public PelicanPlatformInterface {
public:
    explicit PelicanPlatformInterfaceAndroid(NativeBridge& bridge);

    std::string GetDeviceId() override { return SDKCall("GetDeviceId"); }
    std::string GetModel() override { return ConvertModelNameToMarketingName(SDKCall("GetModel")); }
    std::string GetOSVersion() override { return SDKCall("GetOSVersion"); }
    std::string GetCarrier() override { return SDKCall("GetCarrier"); }
    std::string GetNetworkType() override { return SDKCall("GetNetworkType"); }
    std::string GetManufacturer() override { return SDKCall("GetManufacturer"); }

    std::string SDKCall(std::string_view method);
    /// A failure is logged.
    std::string SDKCall(std::string_view method, std::span<const std::string> arguments);

    using MarketingNames = std::map<std::string, std::string>;
    static const MarketingNames& GetModelMarketingNameDict();
    static void RefreshConfig();
    static std::string ConvertModelNameToMarketingName(const std::string& model);

private:
    NativeBridge& m_Bridge;
};

}  // namespace halcyon::pelican
