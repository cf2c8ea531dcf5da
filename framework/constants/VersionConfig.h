#pragma once

#include <string>

namespace halcyon {

/// What the client is built for: one account service, one channel, one region. Addresses and secrets come
/// from the settings file; secrets are never logged.
struct VersionConfig {
    static inline std::string EntryURL;  ///< of the account service; several between commas
    static inline std::string Authorization;
    static inline std::string AppDownloadURL;   ///< of newer clients, until the account service names another
    static inline std::string PlatformSignKey;  ///< signs requests to the account service
    static inline std::string BundleEncryptKey;  ///< 16 letters
    static inline std::string BundleListKey;     ///< only bundle lists signed with its private half are taken
    static inline std::string CertificateFile;   ///< of an authority to trust beside the system's

    // Of the channel's sign-in service, and the guest whom it signs in on a desktop.
    static inline std::string SignInClientId, SignInClientToken, SignInURL;
    static inline std::string kid, macKey;

    static inline std::string clientVersion = "1.1.1.250716.1";
    static inline int MinorVersion = 1;
    static inline std::string clientKey = "cn";  ///< the region
    static inline int ChannelId = 3;
    static inline std::string PlatformAppid = "trellis";
    static inline int DefaultLanguage = 1;  ///< see UpdateLangUtil

    static inline bool ShowDebug = false;
    static inline bool PlatformNeedSign = true;
    /// Whether bundles are brought up to date at the start. That takes an account service.
    static inline bool NeedVersionCheck = false;

    /// Takes over what the file gives under these names. With an address of the account service the version
    /// check is on, unless the file says otherwise.
    static void Load(const std::string& settingsFile);
};

}  // namespace halcyon
