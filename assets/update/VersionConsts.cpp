/*
 * Keeps the two address lists of the account service and opens them, together with the constants
 * of the build, to scripts. Each list is made when its accessor is first called and is shared from
 * then on. The accessors return a reference to the pointer itself, so an assignment through it, as
 * the script property EntryURLList makes, replaces the list for all later callers.
 */
#include "assets/update/VersionConsts.h"

#include "assets/store/VersionManager.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

Ptr<UrlList>& VersionConsts::EntryURLList() {
    // The Ptr is made with new and not deleted, so the list stays usable while other statics are
    // destroyed at exit.
    static auto& list = *new Ptr(Make<UrlList>("", "EntryURL"));
    return list;
}
Ptr<UrlList>& VersionConsts::AccountURLList() {
    static auto& list = *new Ptr(Make<UrlList>("", "AccountURL"));
    return list;
}

HALCYON_DESCRIBE(VersionConsts) {
    // The getters are functions and not copied values, so scripts read what is set at the time of
    // the call.
    type.Method("GetEntryURL", [] { return VersionConfig::EntryURL; })
        .Method("GetAuthorization", [] { return VersionConfig::Authorization; })
        .Method("GetClientVersion", [] { return VersionConfig::clientVersion; })
        .Method("GetClientKey", [] { return VersionConfig::clientKey; })
        .Method("GetChannelId", [] { return VersionConfig::ChannelId; })
        .Method("GetPlatformAppid", [] { return VersionConfig::PlatformAppid; })
        .Method("GetPlatformSignKey", [] { return VersionConfig::PlatformSignKey; })
        .Method("GetMinorVersion", [] { return VersionConfig::MinorVersion; })
        .Method("GetServerResVersion", [] { return VersionManager::GetInstance()->ServerResVersion(); })
        .Property(
            "EntryURLList", [] { return EntryURLList(); }, [](Ptr<UrlList> list) { EntryURLList() = list; })
        .Property("AccountURLList", [] { return AccountURLList(); })
        .Property("BundleSaveThreshold", &VersionConsts::BundleSaveThreshold)
        .Property("Session_Threshold", &XLogger::SessionMinutes);
}

}  // namespace halcyon
