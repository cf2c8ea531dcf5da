// What scripts may ask about the assets that a stretch of play needs.
#include <set>

#include "engine/object/ClassBuilder.h"
#include "engine/platform/Files.h"
#include "framework/constants/FixedMembers.h"

namespace halcyon {

/// Would note the assets that are asked for before the silent download has brought their bundle. As long as
/// that is switched off there are none.
class MissAssetRecorder {
    HALCYON_PLAIN(MissAssetRecorder)

    static std::string GetMissAssetLogPath() { return Folders::Get().persistentData + "/MissAssetLog.txt"; }
};

/// Counts the assets, each once: candidates for the base bundles, which hold scripts and tables anyway.
class RecordLoadAsset {
    HALCYON_PLAIN(RecordLoadAsset)

    static void RecordAsset(const std::string& path) {
        if (!path.starts_with("QuinceLua/") && !path.starts_with("Config/")) s_Paths.insert(path);
    }
    static void ClearAsset() { s_Paths.clear(); }
    static int StatLoadCount() { return int(s_Paths.size()); }
    static inline std::int64_t StatLoadSize = 0;  ///< for scripts to keep

private:
    static inline std::set<std::string> s_Paths;
};

HALCYON_DESCRIBE(MissAssetRecorder) {
    type.Method("RecordMissAsset", &NoEffect<std::string>)
        .Method("GetMissAssetLogPath", &MissAssetRecorder::GetMissAssetLogPath)
        .Method("SaveMissAssetLog", &NoEffect<>);
}
HALCYON_DESCRIBE(RecordLoadAsset) {
    type.Method("RecordAsset", &RecordLoadAsset::RecordAsset)
        .Method("ClearAsset", &RecordLoadAsset::ClearAsset)
        .Property("StatLoadCount", &RecordLoadAsset::StatLoadCount)
        .Property("StatLoadSize", &RecordLoadAsset::StatLoadSize);
}

}  // namespace halcyon
