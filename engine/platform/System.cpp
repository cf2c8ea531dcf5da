#include "engine/platform/System.h"

#include <SDL.h>
#include <cstdlib>
#include <dlfcn.h>
#include <filesystem>
#include <fstream>
#include <ifaddrs.h>
#include <net/if.h>
#include <random>
#include <sys/utsname.h>

#include "engine/core/Digest.h"
#include "engine/core/Text.h"
#include "engine/platform/Settings.h"

namespace halcyon {
namespace {

std::string FirstLineOf(const std::string& path) {
    std::string line;
    std::getline(std::ifstream(path), line);
    return std::string(Text::Trim(line));
}

/// The value in the first line "name: value" or "name=value" of a file.
std::string ValueIn(const std::string& path, std::string_view name, char separator) {
    std::ifstream file(path);
    for (std::string line; std::getline(file, line);) {
        const std::size_t end = line.find(separator);
        if (end != std::string::npos && Text::Trim(std::string_view(line).substr(0, end)) == name)
            return Text::Replace(Text::Trim(std::string_view(line).substr(end + 1)), "\"", "");
    }
    return {};
}

std::string FindDeviceId() {
    std::string machine = FirstLineOf("/etc/machine-id");
    if (machine.empty()) {  // then one of our own
        constexpr const char* key = "DeviceId";
        if (!Settings::Has(key)) {
            std::random_device random;
            Settings::SetText(key, Text::From(std::uint64_t{random()} << 32 | random()));
            Settings::Save();
        }
        machine = Settings::GetText(key);
    }
    return Digest::Of(DigestKind::Sha256, "halcyon device " + machine).substr(0, 32);
}

int FindProcessorMegahertz() {
    const auto most =
        Text::TryParse<int>(FirstLineOf("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq"));
    if (most) return *most / 1000;
    return int(Text::TryParse<double>(ValueIn("/proc/cpuinfo", "cpu MHz", ':')).value_or(0));
}

}  // namespace

DeviceFacts System::ReadLastingFacts() {
    DeviceFacts facts;
    facts.id = FindDeviceId();
    facts.model = FirstLineOf("/sys/class/dmi/id/product_name");
    facts.manufacturer = FirstLineOf("/sys/class/dmi/id/sys_vendor");
    utsname kernel{};
    uname(&kernel);
    facts.systemFamily = kernel.sysname;
    facts.system =
        ValueIn("/etc/os-release", "PRETTY_NAME", '=') + " (" + kernel.sysname + " " + kernel.release + ")";
    facts.processor = ValueIn("/proc/cpuinfo", "model name", ':');
    facts.processorCount = SDL_GetCPUCount();
    facts.processorMegahertz = FindProcessorMegahertz();
    facts.memoryMegabytes = SDL_GetSystemRAM();
    return facts;
}

void System::ReadChangingFacts(DeviceFacts& facts) {
    int percent = -1;
    const SDL_PowerState power = SDL_GetPowerInfo(nullptr, &percent);
    facts.battery = percent < 0 ? -1 : percent / 100.0f;
    facts.isCharging = power == SDL_POWERSTATE_CHARGING;

    ifaddrs* links = nullptr;
    if (getifaddrs(&links) != 0) return;
    for (const ifaddrs* link = links; link; link = link->ifa_next) {
        const bool isUp = (link->ifa_flags & IFF_UP) && (link->ifa_flags & IFF_RUNNING);
        const int family = link->ifa_addr ? link->ifa_addr->sa_family : AF_UNSPEC;
        if (!isUp || (link->ifa_flags & IFF_LOOPBACK) || (family != AF_INET && family != AF_INET6)) continue;
        const std::string name = link->ifa_name;
        const bool isMobile = name.starts_with("ww");  // the system's names: wwan0, wwp0s20
        if (isMobile && facts.reach == NetworkReach::LocalNetwork) continue;
        const bool isWireless = std::filesystem::exists("/sys/class/net/" + name + "/wireless");
        facts.reach = isMobile ? NetworkReach::Carrier : NetworkReach::LocalNetwork;
        facts.networkType = isMobile ? "Mobile" : isWireless ? "WIFI" : "Ethernet";
    }
    freeifaddrs(links);
}

std::string System::GetLocale() {
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* const locale = std::getenv(name); locale && *locale) return locale;
    return {};
}

std::string System::GetVideoDrivers() {
    // The second one grumbles where it finds no server.
    return std::getenv("WAYLAND_DISPLAY") ? "x11,wayland" : "x11";
}

void* System::LoadLibrary(const std::string& name, int majorVersion) {
    return dlopen(("lib" + name + ".so." + std::to_string(majorVersion)).c_str(), RTLD_LAZY);
}

}  // namespace halcyon
