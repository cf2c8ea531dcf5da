#include "framework/log/XLogger.h"

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/core/ErrorWatch.h"
#include "engine/core/Text.h"
#include "framework/log/DescribeLogger.h"

namespace halcyon {
namespace {

struct {
    XLogger::Upload upload;
    bool isUploading = false;
    float lastSessionRecord = 0;
} g_State;

}  // namespace

LineLogger& XLogger::Lines() {
    static auto& lines = *new LineLogger(LEVEL_NONE);
    return lines;
}

void XLogger::Init() {
    Lines().Start();
#ifdef NDEBUG
    constexpr bool showsAll = false;
#else
    constexpr bool showsAll = true;
#endif
    Log::SetShown(LogKind::Line, showsAll);
    Log::SetShown(LogKind::Warning, showsAll);
}

void XLogger::LogWarn(std::string_view message) {
    if (Lines().level <= LEVEL_WARN) Lines().WriteWarning(message);
}

void XLogger::LogError(std::string_view message) {
    if (!g_State.upload || Lines().level <= LEVEL_ERROR) return Lines().WriteError(message);
    ErrorWatch::Note(message);
    AddLogToServer("Error:" + std::string(message) + Lines().TakeTraceBack("\r\n"));
}

void XLogger::LogEvent(std::string_view message) {
    Log(message, LEVEL_SERVER);
    AddLogToServer("->LogEvent:" + std::string(message));
}

void XLogger::LogCurrentException(std::string_view prefix) {
    LogError(std::string(prefix) + CurrentExceptionText());
}

// ---- Upload -----------------------------------------------------------------------------------------------

void XLogger::RecordErrorLog(Upload upload) {
    g_State.upload = std::move(upload);
    Log::SetHook([](std::string_view text, std::string_view stack, LogKind kind) {
        OnLog(std::string(text), std::string(stack), kind);
    });
}

void XLogger::AddLogToServer(const std::string& text) {
    if (std::exchange(g_State.isUploading, true)) return;
    try {
        g_State.upload(text);
    } catch (...) {
        Log::CurrentException("log upload");
    }
    g_State.isUploading = false;
}

void XLogger::OnLog(const std::string& text, const std::string& stack, LogKind kind) {
    if (kind >= LogKind::Error) AddLogToServer(" Exception: " + text + "\n" + stack + ".");
}

void XLogger::UpdateFrame() {
    int minutes = int(std::floor((Clock::UnscaledTime() - g_State.lastSessionRecord) / 60));
    if (minutes <= SessionMinutes) return;
    LogEvent("SessionRecord:" + Text::From(minutes));
    g_State.lastSessionRecord = float(Clock::UnscaledTime());
}
float XLogger::GetLastLogToServerTime() {
    return g_State.lastSessionRecord;
}

// ---- For scripts ------------------------------------------------------------------------------------------

HALCYON_DESCRIBE(XLogger) {
    DescribeLogger(type);
    type.Method("LogEvent", &LogText<&XLogger::LogEvent>)
        .Method("LogWarn", &LogTextAndLayer<&XLogger::LogWarn>, 0)
        .Method("RecordErrorLog", &XLogger::RecordErrorLog)
        .Method("AddLogToServer", &XLogger::AddLogToServer)
        .Method("OnLog", &XLogger::OnLog)
        .Method("UpdateFrame", &XLogger::UpdateFrame)
        .Method("GetLastLogToServerTime", &XLogger::GetLastLogToServerTime);
}

}  // namespace halcyon
