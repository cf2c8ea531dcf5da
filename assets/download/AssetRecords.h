#pragma once

#include <set>
#include <string>

#include "engine/object/Type.h"

namespace halcyon {

/// The assets that were asked for before the silent download had brought their bundle. As long as that is
/// switched off there are none.
class MissAssetRecorder {
    HALCYON_PLAIN(MissAssetRecorder)

    static void RecordMissAsset(const std::string& path);
    static std::string GetMissAssetLogPath();
    static void SaveMissAssetLog();  ///< one path a line; no file for none

private:
    static inline std::set<std::string> s_Paths;
};

/// Counts the assets that a stretch of play needs, each once: the candidates for the base bundles. Scripts
/// and tables are among those anyway.
class RecordLoadAsset {
    HALCYON_PLAIN(RecordLoadAsset)

    static inline int StatLoadCount = 0;
    static inline std::int64_t StatLoadSize = 0;  ///< for scripts to keep

    static void RecordAsset(const std::string& path);
    static void ClearAsset();

private:
    static inline std::set<std::string> s_Paths;
};

}  // namespace halcyon
