#pragma once

#include "engine/core/Log.h"
#include "engine/object/Callback.h"
#include "engine/object/Type.h"
#include "framework/log/LineLogger.h"

namespace halcyon {

/// The game's log. Main thread only.
///
/// Its level decides where errors go once an upload is installed: to the upload alone while it is above
/// LEVEL_ERROR, as it is at the start; else to the engine's log, whose errors are uploaded in turn.
class XLogger {
    HALCYON_PLAIN(XLogger)
    HALCYON_IDS(LEVEL_ALL = -1, LEVEL_TEMP = 0, LEVEL_TEST = 1, LEVEL_LOG = 3, LEVEL_DEBUG = 4,
                LEVEL_WARN = 8, LEVEL_SERVER = 9, LEVEL_ERROR = 10, LEVEL_NONE = 20)

    static void Init();
    static LineLogger& Lines();

    static void Log(std::string_view message, int level = LEVEL_LOG) { Lines().Write(message, level); }
    static void LogWarn(std::string_view message);
    static void LogError(std::string_view message);
    static void LogEvent(std::string_view message);  ///< uploaded whatever the level

    /// A boundary: an exception ends the work and is logged with its full text behind `prefix`.
    template <class Work>
    static void Guard(const Work& work, std::string_view prefix = {}) {
        try {
            work();
        } catch (...) {
            LogCurrentException(prefix);
        }
    }

    using Upload = Callback<void(const std::string& text)>;
    /// From now on errors, events and the engine's own errors go to the upload; those that have waited for
    /// one too. What it writes itself is not uploaded.
    static void RecordErrorLog(Upload upload);
    static void AddLogToServer(const std::string& text);
    static void OnLog(const std::string& text, const std::string& stack, LogKind kind);

    /// Uploads once an hour how long the client has been played.
    static void UpdateFrame();
    static inline int SessionMinutes = 60;  ///< that hour
    static float GetLastLogToServerTime();

private:
    static void LogCurrentException(std::string_view prefix);
};

}  // namespace halcyon
