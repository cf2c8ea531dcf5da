#pragma once

#include "engine/object/Type.h"

namespace halcyon {

/// The server's clock, as far as we can tell: its last word and the time that has passed here since. Before
/// its first word it is our own clock.
class TimeUtil {
    HALCYON_PLAIN(TimeUtil)

    static void UpdateServerTime(std::uint64_t milliseconds);
    static std::uint64_t GetServerTms();  ///< milliseconds
    static std::uint64_t GetServerTs();   ///< whole seconds
    static int GetTimeZoneOffsetSeconds();
    static void SetTimeZoneOffsetSeconds(int seconds);

    static std::uint64_t GetClientMs();    ///< since the client's start, whatever the game's speed
    static std::uint64_t GetClientTime();  ///< the device's UTC seconds

    static std::string GetHMSTime(float seconds);  ///< "01:01:01"
    static std::string GetMSTime(float seconds);   ///< "00:59"
};

}  // namespace halcyon
