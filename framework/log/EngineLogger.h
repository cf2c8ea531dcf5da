#pragma once

#include "engine/object/Type.h"
#include "framework/log/LineLogger.h"

namespace halcyon {

/// The second logger, "Engine.XLogger" to scripts. It has a level of its own, at which errors are silent at
/// the start, and uploads nothing.
class EngineLogger {
    HALCYON_PLAIN(EngineLogger)

    static void Init() { Lines().Start(); }
    static LineLogger& Lines();
    static void LogError(std::string_view message);

    /// Gives the device an id for its reports, unless the settings hold one.
    static void RecordErrorLog();

    static std::string GetVersionStr(const std::string& version);  ///< with "_" for "."
    static std::string GetMemoryStr();

    static void AddIgnoreError(const std::string& text);
    static bool IsInIgnoreList(const std::string& text);  ///< whether it contains one of the ignored texts
};

}  // namespace halcyon
