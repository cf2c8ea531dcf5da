#include "framework/constants/VersionConfig.h"

#include <variant>

#include "engine/core/Error.h"
#include "engine/core/Json.h"
#include "engine/core/Text.h"
#include "engine/platform/DeviceProfile.h"
#include "engine/platform/Files.h"
#include "engine/platform/WebRequest.h"

namespace halcyon {

void VersionConfig::Load(const std::string& settingsFile) {
    const struct {
        const char* name;
        std::variant<std::string*, int*, bool*> value;
    } settings[] = {
        {"EntryURL", &EntryURL},
        {"Authorization", &Authorization},
        {"AppDownloadURL", &AppDownloadURL},
        {"PlatformSignKey", &PlatformSignKey},
        {"BundleEncryptKey", &BundleEncryptKey},
        {"BundleListKey", &BundleListKey},
        {"CertificateFile", &CertificateFile},
        {"SignInClientId", &SignInClientId},
        {"SignInClientToken", &SignInClientToken},
        {"SignInURL", &SignInURL},
        {"kid", &kid},
        {"macKey", &macKey},
        {"clientVersion", &clientVersion},
        {"MinorVersion", &MinorVersion},
        {"clientKey", &clientKey},
        {"ChannelId", &ChannelId},
        {"PlatformAppid", &PlatformAppid},
        {"DefaultLanguage", &DefaultLanguage},
        {"ShowDebug", &ShowDebug},
        {"PlatformNeedSign", &PlatformNeedSign},
        {"NeedVersionCheck", &NeedVersionCheck},
    };
    const Json file = Json::Parse(Files::Read(settingsFile), settingsFile);
    NeedVersionCheck = bool(file["EntryURL"]);
    if (const Json& profile = file["Device"]) Device::UseProfile(WithProfile(Device::GetFacts(), profile));
    for (const auto& setting : settings) {
        const Json& value = file[setting.name];
        if (!value) continue;
        try {
            if (auto* const text = std::get_if<std::string*>(&setting.value)) **text = value.Text();
            if (auto* const number = std::get_if<int*>(&setting.value)) **number = int(value.Integer());
            if (auto* const flag = std::get_if<bool*>(&setting.value)) **flag = value.Bool();
        } catch (const Error& error) {
            throw Error(settingsFile + ": " + setting.name + ": " + error.Message());
        }
    }
    // The account service tells where content comes from, and with it the scripts that run here.
    for (const std::string_view address : Text::Split(EntryURL, ","))
        if (IsOpenToOthers(std::string(address)))
            throw Error(settingsFile + ": EntryURL: " + std::string(address) + " is no https address");
}

}  // namespace halcyon
