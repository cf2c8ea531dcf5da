/*
 * Implements a second logger for scripts, with its own line writer and level, apart from those of
 * the game's logger. Shared script methods come from DescribeLogger; the description then adds its
 * own and fills the upload calls with functions that do nothing. It also keeps a list of texts to
 * ignore, which scripts have to query themselves, since the logging here does not consult it.
 */
#include "engine/core/Text.h"
#include "engine/object/Type.h"
#include "engine/platform/Device.h"
#include "engine/platform/MemoryUse.h"
#include "engine/scene/Scene.h"
#include "framework/constants/FixedMembers.h"
#include "framework/log/DescribeLogger.h"
#include "framework/log/LineLogger.h"
#include "framework/util/SystemUtil.h"

namespace halcyon {

/// The second logger, "Engine.XLogger" to scripts. It has a level of its own, at which errors are silent at
/// the start, and uploads nothing.
class EngineLogger {
    HALCYON_PLAIN(EngineLogger)

    static void Init() { Lines().Start(); }
    static LineLogger& Lines();
    static void LogError(std::string_view message);

    static std::string GetVersionStr(const std::string& version);  ///< with "_" for "."
    static std::string GetMemoryStr();

    static void AddIgnoreError(const std::string& text);
    static bool IsInIgnoreList(const std::string& text);  ///< whether it contains one of the ignored texts
};

namespace {

// Allocated once and never freed, so it can still be used while other static objects are being
// destroyed.
std::vector<std::string>& IgnoredTexts() {
    static auto& texts = *new std::vector<std::string>;
    return texts;
}

}  // namespace

// Starts at LEVEL_NONE, 20. An error has level 10, so it stays silent until a script lowers the
// level to 10 or less.
LineLogger& EngineLogger::Lines() {
    static auto& lines = *new LineLogger(XLogger::LEVEL_NONE);
    return lines;
}

// A silent error still drops the pending traceback; otherwise that would be attached to a later,
// unrelated line.
void EngineLogger::LogError(std::string_view message) {
    if (Lines().level <= XLogger::LEVEL_ERROR)
        Lines().WriteError(message);
    else
        Lines().SetTraceBack({});
}

std::string EngineLogger::GetVersionStr(const std::string& version) {
    return Text::Replace(version, ".", "_");
}

// The part "0.0,0/0" is fixed text. With 8192 megabytes and 8 processors at 2400 megahertz, the
// end reads "sysInfo:8192/8/2400/" and the processor's name.
std::string EngineLogger::GetMemoryStr() {
    const DeviceFacts device = Device::GetFacts();
    return Format("{0},0.0,0/0,{1} sysInfo:{2}/{3}/{4}/{5}", MemoryUse::Read().ToText(),
                  Scene::GetActive()->GetName(), device.memoryMegabytes, device.processorCount,
                  device.processorMegahertz, device.processor);
}

void EngineLogger::AddIgnoreError(const std::string& text) {
    IgnoredTexts().push_back(text);
}
// An empty text is never ignored, whatever the list holds. The comparison is by substring and
// respects case.
bool EngineLogger::IsInIgnoreList(const std::string& text) {
    for (const std::string& ignored : IgnoredTexts())
        if (!text.empty() && text.find(ignored) != text.npos) return true;
    return false;
}

// LogEvent is an ordinary line of LEVEL_SERVER here, so unlike the game logger's it depends on the
// level.
HALCYON_DESCRIBE_AS(EngineLogger, "Engine.XLogger") {
    DescribeLogger(type);
    type.Method("LogWarn", &LogLine<EngineLogger, XLogger::LEVEL_WARN>, nullptr)
        .Method("LogEvent", &LogLine<EngineLogger, XLogger::LEVEL_SERVER>, nullptr)
        .Method("RecordErrorLog", [] { SystemUtil::GetReportId(); })
        .Method("GetVersionStr", &EngineLogger::GetVersionStr)
        .Method("getMemoryStr", &EngineLogger::GetMemoryStr)
        .Method("AddIgnoreError", &EngineLogger::AddIgnoreError)
        .Method("IsInIgnoreList", &EngineLogger::IsInIgnoreList)
        // It sends nothing, so these have nothing to do.
        .Method("SetS", &NoEffect<Value>)
        .Method("SetRoleId", &NoEffect<Value>)
        .Method("OnSendComplete", &NoEffect<>)
        .Method("UpdateFrame", &NoEffect<>)
        .Method("GetLastLogToServerTime", &Always<0.0f>);
}

}  // namespace halcyon
