/*
 * Describes SilentDownload to scripts and defines the one answer that is not fixed in the header.
 * IsPause passes on the pause flag of BundleDownloader, which PauseDownload and ResumeDownload
 * leave as it is, their bodies being empty. Only the downloader's own SetPause changes what
 * scripts hear.
 */
#include "assets/download/SilentDownload.h"

#include "assets/download/BundleDownloader.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

bool SilentDownload::IsPause() const {
    return BundleDownloader::GetInstance()->IsPause();
}

HALCYON_DESCRIBE(SilentDownload) {
    DescribeSingleton(type)
        .Method("isOpen", &SilentDownload::isOpen)
        .Method("TryStartSilentDownload", &SilentDownload::TryStartSilentDownload)
        .Method("isLoadComplete", &SilentDownload::isLoadComplete)
        .Method("getTotalBytes", &SilentDownload::getTotalBytes)
        .Method("getBytesRecv", &SilentDownload::getBytesRecv)
        .Method("getSpeed", &SilentDownload::getSpeed)
        .Method("PauseDownload", &SilentDownload::PauseDownload)
        .Method("ResumeDownload", &SilentDownload::ResumeDownload)
        .Method("IsPause", &SilentDownload::IsPause)
        .Constant("Key_SPlaySLoad_Complete", "Key_SPlaySLoad_Complete");
}

}  // namespace halcyon
