#include "sdk/device/PublicAttrbuteManager.h"

#include "engine/app/Application.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "engine/platform/Device.h"
#include "engine/render/Screen.h"
#include "sdk/base/SdkLine.h"
#include "sdk/base/ThreadHelper.h"
#include "sdk/device/PelicanPlatformInterface.h"

namespace halcyon::pelican {
namespace {

template <std::string (PelicanPlatformInterface::*ask)()>
std::string Remembered(const char* loggedAs = nullptr) {
    static std::string answer;
    if (!answer.empty()) return answer;
    answer = (PelicanPlatformInterface::Instance().*ask)();
    if (loggedAs) Log::Line(std::string("PelicanSDK ") + loggedAs + ":" + answer);
    return answer;
}

}  // namespace

void PublicAttrbuteManager::GetSystemInfo() {
    ThreadHelper::RunOnMainThread([] {
        const DeviceFacts device = Device::GetFacts();
        AppVersion = Application::GetInfo().version;
        IsWifi = device.reach == NetworkReach::LocalNetwork;
        OsVersion = device.system;
        SystemMemorySize = float(device.memoryMegabytes);
        ScreenHeight = Screen::Height();
        ScreenWidth = Screen::Width();
        BundleId = Application::GetInfo().identifier;
        ProductName = Application::GetInfo().productName;
    });
}

std::string PublicAttrbuteManager::DeviceId() {
    return Remembered<&PelicanPlatformInterface::GetDeviceId>("DeviceId");
}
std::string PublicAttrbuteManager::Model() {
    return Remembered<&PelicanPlatformInterface::GetModel>("Model");
}
std::string PublicAttrbuteManager::NetworkType() {
    return Remembered<&PelicanPlatformInterface::GetNetworkType>("NetworkType");
}
std::string PublicAttrbuteManager::Manufacturer() {
    return Remembered<&PelicanPlatformInterface::GetManufacturer>();
}
std::string PublicAttrbuteManager::Carrier() {
    return Remembered<&PelicanPlatformInterface::GetCarrier>();
}

int PublicAttrbuteManager::RandomNum() {
    static Random random(Clock::UtcMilliseconds());  // its own: statistics must not change the game's draws
    return random.Int(1, 9999);
}

void PublicAttrbuteManager::PrintSystemInfoTest() {
    const std::string lines[] = {
        "AnonymousId:" + AnonymousId(),
        "DeviceId:" + DeviceId(),
        "AppVersion:" + AppVersion,
        "Model:" + Model(),
        "Os:" + Os(),
        "OsVersion:" + OsVersion,
        "ScreenHeight:" + Text::From(ScreenHeight),
        "ScreenWidth:" + Text::From(ScreenWidth),
        "Carrier:" + Carrier(),
        "IsWifi:" + Text::From(IsWifi),
        "NetworkType:" + NetworkType(),
        "BundleId:" + BundleId,
        "ProductName:" + ProductName,
        "BatteryLevel:" + Text::From(BatteryLevel),
        "SystemMemorySize:" + Text::From(SystemMemorySize),
        "Manufacturer:" + Manufacturer(),
    };
    for (const std::string& line : lines)
        SdkLine(line);
    for (const Member& member : StaticType().GetOwnMembers())
        if (member.kind == Member::Kind::StaticSetter) SdkLine(member.name);  // the public fields
}

Json EnvironmentAttrbuteModel() {
    using Is = PublicAttrbuteManager;
    return Json::OfMembers({
        {"$os", Is::Os()},
        {"$os_version", Is::OsVersion},
        {"$manufacturer", Is::Manufacturer()},
        {"$model", Is::Model()},
        {"$screen_width", Is::ScreenWidth},
        {"$screen_height", Is::ScreenHeight},
        {"$carrier", Is::Carrier()},
        {"$app_id", Is::BundleId},
        {"$app_name", Is::ProductName},
        {"$app_version", Is::AppVersion},
        {"$wifi", Is::IsWifi},
        {"$network_type", Is::NetworkType()},
        {"$device_id", Is::DeviceId()},
        {"$battery_level", Is::BatteryLevel},
        {"$system_memorysize", Is::SystemMemorySize},
    });
}

HALCYON_DESCRIBE(PublicAttrbuteManager) {
    type.Method("GetSystemInfo", &GetSystemInfo)
        .Method("RandomNum", &RandomNum)
        .Method("PrintSystemInfoTest", &PrintSystemInfoTest)
        .Property("DeviceId", &DeviceId)
        .Property("Model", &Model)
        .Property("NetworkType", &NetworkType)
        .Property("Manufacturer", &Manufacturer)
        .Property("Carrier", &Carrier)
        .Property("Os", &Os)
        .Property("AnonymousId", &AnonymousId)
        .Property("AppVersion", &AppVersion)
        .Property("OsVersion", &OsVersion)
        .Property("ScreenWidth", &ScreenWidth)
        .Property("ScreenHeight", &ScreenHeight)
        .Property("IsWifi", &IsWifi)
        .Property("BundleId", &BundleId)
        .Property("ProductName", &ProductName)
        .Property("BatteryLevel", &BatteryLevel)
        .Property("SystemMemorySize", &SystemMemorySize);
}

}  // namespace halcyon::pelican
