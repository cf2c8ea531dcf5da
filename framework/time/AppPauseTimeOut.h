#pragma once

#include <optional>

#include "engine/object/Type.h"

namespace halcyon {

/// Whether the client is in the background, and for how long.
class AppPauseTimeOut {
    HALCYON_PLAIN(AppPauseTimeOut)

    static void OnApplicationPause(bool isPaused);
    static bool IsAppPaused() { return bool(s_PausedSince); }
    static int GetPauseTime();  ///< seconds so far; 0 when it is not paused

private:
    static inline std::optional<std::uint64_t> s_PausedSince;
};

}  // namespace halcyon
