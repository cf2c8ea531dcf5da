#pragma once

#include "sdk/records/RecordQueue.h"

namespace halcyon::pelican {

struct AnalyticsConfig : RecorderConfig<AnalyticsConfig, 3> {
    HALCYON_PLAIN(AnalyticsConfig)
    static inline Attributes& AnalyticsGlobalAttrDict =
        *new Attributes;                 ///< in the properties of every record
    static inline MaybeText DistinctId;  ///< of the player

    static void SetDistinctId(const MaybeText& id);  ///< an empty one changes nothing
    static std::string GetDistinctId();              ///< the device's, until there is one
};

/// Records events for the statistics. Track and ForceTrack may be called from any thread.
class PelicanAnalytics {
    HALCYON_PLAIN(PelicanAnalytics)

    static void Track(const std::string& event, const Json& properties = {});
    /// For the game, where an event without statistics is an error.
    static void TrackIfOn(const std::string& event, const Json& properties = {});
    /// Recorded and uploaded at once, whatever the settings say.
    static void ForceTrack(const std::string& event, const Json& properties = {});
    static void AppStartTrack();
    static void AppEndTrack();

    static void RecordTrack(const std::string& event, const Json& properties);
    static void Flush();
    static void FlushFail(const DBItems& items);
    static DBItems GetAllData();  ///< takes them out
    static void AnalyticsUpdate(const DBItems& items);

    static inline bool isInited = false;
    static inline std::int64_t startTime = 0;
};

}  // namespace halcyon::pelican
