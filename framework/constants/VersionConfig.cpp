/*
 * Fills the static fields of VersionConfig from a JSON file. One table pairs each setting's name
 * with a Kind, which checks and stores the value, and with a meaning for the reader. Load looks up
 * each member of the file in that table and Help prints it, so a new row serves both. An Error
 * thrown by a Kind is caught in Load and thrown again with the file and the setting in front.
 */
#include "framework/constants/VersionConfig.h"

#include <algorithm>
#include <functional>
#include <limits>
#include <string_view>
#include <vector>

#include "engine/core/Error.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Signature.h"
#include "engine/core/Text.h"
#include "engine/platform/DeviceProfile.h"
#include "engine/platform/Files.h"
#include "engine/platform/WebRequest.h"

namespace halcyon {
namespace {

// ---- Kinds of settings ----

struct Kind {
    const char* name;
    std::function<void(const Json& value)> take;  ///< an Error tells what is wrong with the value
};

// The setting is captured by reference, here and in the kinds below, so it must outlive the table;
// the static fields of VersionConfig do.
Kind AnyText(std::string& setting) {
    return {"text", [&setting](const Json& value) { setting = value.Text(); }};
}
Kind Switch(bool& setting) {
    return {"true/false", [&setting](const Json& value) { setting = value.Bool(); }};
}
Kind Number(int& setting, int least, int most) {
    return {"number", [&setting, least, most](const Json& value) {
                // The number is compared as 64 bits before it is narrowed: 3000000000 is refused
                // by a limit of 2147483647 instead of wrapping to a negative int.
                const std::int64_t number = value.Integer();
                if (number < least || number > most)
                    throw Error("a number from " + Text::From(least) + " to " + Text::From(most) +
                                " is expected");
                setting = int(number);
            }};
}

/// A text that passes the check, or an empty one.
Kind Checked(std::string& setting, const char* name, void (*check)(const std::string& text)) {
    return {name, [&setting, check](const Json& value) {
                // The check runs before the assignment, so a text that fails leaves the setting as
                // it was. An empty text skips the check and empties the setting.
                if (!value.Text().empty()) check(value.Text());
                setting = value.Text();
            }};
}
Kind Address(std::string& setting) {
    return Checked(setting, "address", [](const std::string& text) {
        if (!IsAddress(text)) throw Error(text + " is no address");
    });
}
/// They tell where content comes from, and with it the scripts that run here.
Kind SafeAddresses(std::string& setting) {
    return Checked(setting, "addresses", [](const std::string& text) {
        for (const std::string_view part : Text::Split(text, ",")) {
            const std::string address(Text::Trim(part));
            // A comma at the end leaves an empty part, which is passed over. A single bad address
            // refuses the whole list.
            if (address.empty()) continue;
            if (IsOpenToOthers(address)) throw Error(address + " is no https address");
            if (!IsAddress(address)) throw Error(address + " is no address");
        }
    });
}
Kind File(std::string& setting) {
    return Checked(setting, "file", [](const std::string& text) {
        if (!Files::Exists(text)) throw Error("there is no file " + text);
    });
}
Kind CipherKey(std::string& setting) {
    return Checked(setting, "16 letters", [](const std::string& text) {
        if (text.size() != 16) throw Error("16 letters are expected");
    });
}
Kind PublicKey(std::string& setting) {
    // The answer of IsSigned is dropped here; only an Error that it throws refuses the key.
    return Checked(setting, "key", [](const std::string& text) { IsSigned({}, {}, text); });
}
// This kind stores nothing in VersionConfig: it combines the device's present facts with the
// profile and hands the result to Device.
Kind Profile() {
    return {"facts",
            [](const Json& profile) { Device::UseProfile(WithProfile(Device::GetFacts(), profile)); }};
}

// ---- The settings ----

struct Setting {
    // Must equal the key in the file exactly, capitals included: clientKey, but ChannelId.
    std::string_view name;
    Kind kind;
    const char* meaning;
};

const std::vector<Setting>& GetSettings() {
    using C = VersionConfig;
    // As an upper limit this leaves only negative numbers and those too large for an int to be
    // refused.
    constexpr int kMost = std::numeric_limits<int>::max();
    // Built once, at the first call. The order of the rows is the order in which Help prints them.
    static const std::vector<Setting> settings{
        {"EntryURL", SafeAddresses(C::EntryURL), "of the account service, with commas between them"},
        {"PlatformAppid", AnyText(C::PlatformAppid), "the game's name there"},
        {"PlatformSignKey", AnyText(C::PlatformSignKey), "signs the requests to it"},
        {"PlatformNeedSign", Switch(C::PlatformNeedSign), "whether scripts can sign theirs, too (true)"},
        {"CertificateFile", File(C::CertificateFile),
         "one more authority to trust; certificates are always checked"},
        {"NeedVersionCheck", Switch(C::NeedVersionCheck),
         "whether content is updated (true with an EntryURL)"},
        {"BundleEncryptKey", CipherKey(C::BundleEncryptKey), "that the content was packed with"},
        {"BundleListKey", PublicKey(C::BundleListKey),
         "only releases signed with its private half are taken; without it, mirrors need https"},
        {"AppDownloadURL", Address(C::AppDownloadURL),
         "of newer clients, until the account service names another"},
        {"clientKey", AnyText(C::clientKey), "the region"},
        {"clientVersion", AnyText(C::clientVersion), "what servers are told"},
        {"MinorVersion", Number(C::MinorVersion, 0, kMost), "follows it in uploaded log lines"},
        {"ChannelId", Number(C::ChannelId, 0, kMost),
         "1: scripts log in by name and password, not as a guest"},
        {"kid", AnyText(C::kid), "the guest who plays"},
        {"macKey", AnyText(C::macKey), "his key"},
        {"SignInClientId", AnyText(C::SignInClientId), "for the channel's sign-in service"},
        {"SignInClientToken", AnyText(C::SignInClientToken), "likewise"},
        {"SignInURL", Address(C::SignInURL), "of that service"},
        {"Authorization", AnyText(C::Authorization), "for scripts that ask other services"},
        {"DefaultLanguage", Number(C::DefaultLanguage, 1, 7), "of new players: cn, tw, en, kr, th, in or vn"},
        {"ShowDebug", Switch(C::ShowDebug), "whether the debug overlay is there"},
        {"Device", Profile(), R"({"model": "Slate 2"}: the client believes to run on that device)"},
    };
    return settings;
}

/// Others who build the game keep these in the same file.
constexpr std::string_view kOfOthers[] = {"BuildCode",        "AppLogEnable", "SDKPath",
                                          "BundleIdentifier", "ProductName",  "ScriptingDefineSymbols"};

}  // namespace

void VersionConfig::Load(const std::string& settingsFile) {
    const Json file = Json::Parse(Files::Read(settingsFile), settingsFile);
    // Tells how far loading has come, for the message of an Error: first the file alone, then the
    // file and the setting, as in "settings.json: ChannelId: ".
    std::string place = settingsFile + ": ";
    try {
        // Set before the loop, so that a NeedVersionCheck taken from the file replaces this
        // default.
        NeedVersionCheck = bool(file["EntryURL"]);
        for (const auto& [name, value] : file.Members()) {
            place = settingsFile + ": " + name + ": ";
            const auto found = std::ranges::find(GetSettings(), name, &Setting::name);
            if (found != GetSettings().end()) {
                // A value that converts to false is not taken, and the setting keeps what it had.
                if (value) found->kind.take(value);
            } else if (std::ranges::count(kOfOthers, name) == 0) {
                // An unknown name is only logged and loading goes on, while a refused value ends
                // it. Settings taken before that point keep their new values.
                Log::Error("There is no setting " + name + ". --help lists them all.");
            }
        }
    } catch (const Error& error) {
        throw Error(place + error.Message());
    }
}

std::string VersionConfig::Help() {
    std::string text;
    for (const Setting& setting : GetSettings()) {
        std::string line = "  " + std::string(setting.name);
        // resize pads a short text and cuts a long one. After the indent a name has 20 columns and
        // the kind has 12; "kid" fills 5 columns with its indent and gets 17 spaces.
        line.resize(22, ' ');
        line += setting.kind.name;
        line.resize(34, ' ');
        text += line + setting.meaning + "\n";
    }
    return text;
}

}  // namespace halcyon
