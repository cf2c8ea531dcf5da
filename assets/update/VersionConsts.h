#pragma once

#include "framework/constants/VersionConfig.h"
#include "framework/log/XLogger.h"
#include "net/UrlList.h"

namespace halcyon {

/// What scripts know of the build, and the addresses of the account service.
class VersionConsts {
    HALCYON_PLAIN(VersionConsts)

    static Ptr<UrlList>& EntryURLList();    ///< where the update asks for the version
    static Ptr<UrlList>& AccountURLList();  ///< as that service announces them

    static inline int BundleSaveThreshold = 31'457'280;  ///< see VersionManager::AddPersistFile
};

}  // namespace halcyon
