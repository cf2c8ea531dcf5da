/*
 * Tells what device the program runs on, opens addresses outside it and sets how the screen sleeps
 * and turns. Facts are put together from the system and from a graphics vendor handed in
 * separately, unless a profile takes their place. Addresses are checked first, then go to a
 * replaceable opener or to SDL.
 */
#include "engine/platform/Device.h"

#include <SDL.h>

#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "engine/platform/QuietTerminal.h"
#include "engine/platform/System.h"

namespace halcyon {
namespace {

std::optional<DeviceFacts> g_Profile;
std::string g_GraphicsVendor;

}  // namespace

DeviceFacts Device::GetFacts() {
    // A profile stands for the whole answer: not even the graphics vendor set below is mixed in.
    if (g_Profile) return *g_Profile;
    // Read once, at the first call without a profile. The copy takes what varies, so this one
    // stays as it was read.
    static const DeviceFacts lasting = System::ReadLastingFacts();
    DeviceFacts facts = lasting;
    facts.graphicsVendor = g_GraphicsVendor;
    System::ReadChangingFacts(facts);
    return facts;
}

void Device::UseProfile(std::optional<DeviceFacts> profile) {
    g_Profile = std::move(profile);
}
void Device::SetGraphicsVendor(std::string vendor) {
    g_GraphicsVendor = std::move(vendor);
}

static std::function<void(const std::string&)> g_AddressOpener;

void Device::SetAddressOpener(std::function<void(const std::string&)> opener) {
    g_AddressOpener = std::move(opener);
}

void Device::OpenAddress(const std::string& address) {
    // Without a colon the whole address lands here, and the size comparison below then rejects it.
    // Lower case makes "FILE:" count as "file".
    const std::string scheme = Text::ToLower(address.substr(0, address.find(':')));
    const bool isScheme =
        scheme.size() < address.size() && !scheme.empty() && scheme[0] >= 'a' && scheme[0] <= 'z' &&
        scheme.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789+-.") == std::string::npos;
    if (!isScheme || scheme == "file") throw Error("Not an address to open: " + address);
    // The opener comes after the check, so it too gets no file addresses.
    if (g_AddressOpener) return g_AddressOpener(address);
    const QuietTerminal quiet;
    if (SDL_OpenURL(address.c_str()) != 0) throw Error("Cannot open " + address + ": " + SDL_GetError());
}

void Device::SetScreenRules(const ScreenRules& rules) {
    // Just the sign counts here: a negative number keeps the screen awake, others leave sleeping
    // to the system.
    if (rules.sleepAfterSeconds < 0)
        SDL_DisableScreenSaver();
    else
        SDL_EnableScreenSaver();

    // SDL expects names with spaces between them, so portrait and landscapeLeft give "Portrait
    // LandscapeLeft ".
    std::string orientations;
    if (rules.portrait) orientations += "Portrait ";
    if (rules.portraitUpsideDown) orientations += "PortraitUpsideDown ";
    if (rules.landscapeLeft) orientations += "LandscapeLeft ";
    if (rules.landscapeRight) orientations += "LandscapeRight ";
    SDL_SetHint(SDL_HINT_ORIENTATIONS, orientations.c_str());
}

}  // namespace halcyon
