#include "sdk/device/PelicanPlatformInterface.h"

#include "engine/platform/Device.h"
#include "sdk/device/PelicanPlatformCallback.h"

namespace halcyon::pelican {
namespace {

/// Answers from the engine alone.
class PelicanPlatformInterfaceDefault final : public PelicanPlatformInterface {
    std::string GetDeviceId() override { return Device::GetFacts().id; }
    std::string GetModel() override { return Device::GetFacts().model; }
    std::string GetOSVersion() override { return Device::GetFacts().systemFamily; }
    std::string GetCarrier() override { return "PC"; }
    std::string GetManufacturer() override { return Device::GetFacts().graphicsVendor; }
    std::string GetNetworkType() override {
        switch (Device::GetFacts().reach) {
            case NetworkReach::None:
                return "NotReachable";
            case NetworkReach::Carrier:
                return "GPRS";
            case NetworkReach::LocalNetwork:
                return "WIFI";
        }
        return "Unknown";
    }
};

}  // namespace

PelicanPlatformInterface& PelicanPlatformInterface::Instance() {
    static PelicanPlatformInterfaceDefault instance;
    return instance;
}

void PelicanPlatformInterface::Init() {
    PelicanPlatformCallback::InitCallback();
}

}  // namespace halcyon::pelican
