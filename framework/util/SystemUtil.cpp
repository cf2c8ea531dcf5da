#include "framework/util/SystemUtil.h"

#include "engine/asset/Assets.h"
#include "engine/object/ClassBuilder.h"
#include "engine/platform/Device.h"
#include "engine/platform/Settings.h"
#include "engine/platform/System.h"
#include "lua/ScriptState.h"

namespace halcyon {

float SystemUtil::GetBatteryLevel() {
    const float level = Device::GetFacts().battery;
    return level < 0 ? 1 : level;
}
bool SystemUtil::IsCharging() {
    return Device::GetFacts().isCharging;
}
bool SystemUtil::IsWifi() {
    return System::IsMobile() && Device::GetFacts().reach == NetworkReach::LocalNetwork;
}

std::string SystemUtil::GetReportId() {
    constexpr const char* kSetting = "deviceUniqueIdentifier";
    if (Settings::GetText(kSetting).empty()) {
        Settings::SetText(kSetting, Device::GetFacts().id);
        Settings::Save();
    }
    return Settings::GetText(kSetting);
}

void SystemUtil::ClearMemory() {
    if (ScriptState* scripts = ScriptState::Current()) scripts->CollectGarbage();
    Assets::UnloadUnreferenced();
}

HALCYON_DESCRIBE(SystemUtil) {
    type.Method("GetBatteryLevel", &SystemUtil::GetBatteryLevel)
        .Method("IsCharging", &SystemUtil::IsCharging)
        .Property("IsWifi", &SystemUtil::IsWifi)
        .Method("GetFps", &SystemUtil::GetFps)
        .Method("ClearMemory", &SystemUtil::ClearMemory)
        .Method("GetPlatformKeyword", &SystemUtil::GetPlatformKeyword);
}

}  // namespace halcyon
