#include "sdk/device/PelicanPlatformInterfaceAndroid.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "sdk/base/FileTool.h"
#include "sdk/base/SdkLine.h"

namespace halcyon::pelican {
namespace {

constexpr std::string_view kNativeClass = "com.pelican.systeminfo.SystemInfo";
std::optional<PelicanPlatformInterfaceAndroid::MarketingNames> g_MarketingNames;

}  // namespace

PelicanPlatformInterfaceAndroid::PelicanPlatformInterfaceAndroid(NativeBridge& bridge) : m_Bridge(bridge) {
    SdkLine("_jc:" + bridge.GetPlayerClass());
    const std::string activity = bridge.GetCurrentActivity();
    SdkLine("currentActivity:" + activity);
    bridge.CallStatic(kNativeClass, "SetCurrentActivity", {&activity, 1});
    SdkLine("_jo:" + std::string(kNativeClass));
}

std::string PelicanPlatformInterfaceAndroid::SDKCall(std::string_view method) {
    return m_Bridge.CallStatic(kNativeClass, method, {});
}

std::string PelicanPlatformInterfaceAndroid::SDKCall(std::string_view method,
                                                     std::span<const std::string> arguments) {
    try {
        return m_Bridge.CallStatic(kNativeClass, method, arguments);
    } catch (...) {
        Log::CurrentException(method);
        return {};
    }
}

auto PelicanPlatformInterfaceAndroid::GetModelMarketingNameDict() -> const MarketingNames& {
    if (!g_MarketingNames) RefreshConfig();
    return *g_MarketingNames;
}

void PelicanPlatformInterfaceAndroid::RefreshConfig() {
    const std::string text = FileTool::ReadStreamingAssetsFile("supported_devices.txt");
    MarketingNames& names = g_MarketingNames.emplace();
    for (const std::string_view line : Text::Split(text, "\n")) {
        if (line.empty()) break;
        if (const std::size_t comma = line.find(','); comma != std::string_view::npos)
            names[std::string(line.substr(0, comma))] = line.substr(comma + 1);
    }
}

std::string PelicanPlatformInterfaceAndroid::ConvertModelNameToMarketingName(const std::string& model) {
    SdkLine("ConvertModelNameToMarketingName===> Model:" + model);
    const MarketingNames& names = GetModelMarketingNameDict();
    const auto found = names.find(model);
    return found == names.end() || found->second.empty() ? model : found->second;
}

}  // namespace halcyon::pelican
