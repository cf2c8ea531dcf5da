#pragma once

#include "engine/object/Type.h"

namespace halcyon {

/// A stopwatch that everybody shares. The named samples that scripts may set around hot paths do nothing.
class FacadeProfiler {
    HALCYON_PLAIN(FacadeProfiler)

    static void ResetWatch();  ///< to 0, and stops it
    static void StartWatch();
    static void StopWatch();
    static void RestartWatch();
    static std::int64_t GetElapsedMs();
    static bool IsWatchRunning();
};

}  // namespace halcyon
