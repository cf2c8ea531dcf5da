#pragma once

#include <string>

namespace halcyon {

/// What the client is built for: one account service, one channel, one region. All of it can be set in a
/// file; the table in VersionConfig.cpp tells what each value means. Secrets are never logged.
struct VersionConfig {
    static inline std::string EntryURL, PlatformAppid = "trellis", PlatformSignKey, CertificateFile;
    static inline std::string clientKey = "cn", clientVersion = "1.1.1.250716.1";
    static inline int MinorVersion = 1, ChannelId = 3;
    static inline std::string kid, macKey, SignInClientId, SignInClientToken, SignInURL;
    static inline std::string AppDownloadURL, Authorization;
    static inline std::string BundleEncryptKey, BundleListKey;
    static inline int DefaultLanguage = 1;
    static inline bool NeedVersionCheck = false, PlatformNeedSign = true, ShowDebug = false;

    /// Takes over what the file sets. An Error tells what is wrong with it; names that nobody knows are
    /// logged. With an address of the account service the version check is on, unless the file says
    /// otherwise.
    static void Load(const std::string& settingsFile);
    static std::string Help();  ///< a line for each setting
};

}  // namespace halcyon
