#pragma once

#include "framework/modules/TSingleton.h"

namespace halcyon {

/// Would fetch what the game can do without at first while it is already played. It is switched off: the
/// update fetches everything, and scripts that ask hear that all is there.
class SilentDownload final : public TSingleton<SilentDownload> {
    HALCYON_CLASS(SilentDownload, Counted)
public:
    bool isOpen() const { return false; }
    void TryStartSilentDownload(const Callback<void()>& whenComplete, const Callback<void()>& whenChanged) {}
    bool isLoadComplete() const { return true; }
    std::int64_t getTotalBytes() const { return 0; }
    std::int64_t getBytesRecv() const { return 0; }
    float getSpeed() const { return 0; }
    void PauseDownload() {}
    void ResumeDownload() {}
    bool IsPause() const;  ///< of the downloader
};

}  // namespace halcyon
