#pragma once

#include "engine/object/Type.h"

namespace halcyon {

/// Whether the client is in the background, and for how long.
class AppPauseTimeOut {
    HALCYON_PLAIN(AppPauseTimeOut)

    static void OnApplicationPause(bool isPaused);
    static bool IsAppPaused() { return s_IsAppPaused; }
    static int GetPauseTime();  ///< seconds so far; 0 when it is not paused

private:
    static inline bool s_IsAppPaused = false;
    static inline std::uint64_t s_PauseTime = 0;  // when the last pause began
};

}  // namespace halcyon
