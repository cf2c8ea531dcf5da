#pragma once

#include "engine/object/Type.h"

namespace halcyon {

/// The state of the device.
class SystemUtil {
    HALCYON_PLAIN(SystemUtil)

    static float GetBatteryLevel();  ///< 0 to 1; 1 without a battery
    static bool IsCharging();
    static bool IsWifi();  ///< on mobile devices only
    /// The device's id in reports, which is kept from the first one on.
    static std::string GetReportId();
    /// The platform's name for our peers.
    static std::string GetPlatformKeyword() { return "Android"; }
    /// Frees what neither scripts nor assets need any more.
    static void ClearMemory();

    static int GetFps() { return s_Fps; }  ///< frames of the last second, as the world's meter has set it
    static void SetFps(int fps) { s_Fps = fps; }

private:
    static inline int s_Fps = 60;
};

}  // namespace halcyon
