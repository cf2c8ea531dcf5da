/*
 * Writes the game's log and passes errors and events on to an upload that scripts install. Texts
 * reach the upload through a sink on the engine's log: reports arrive there as they are, the
 * engine's own errors with their stack. The logger's level therefore chooses the path of an error,
 * not whether it is uploaded. Init starts the clock that warnings and errors show.
 */
#include "framework/log/XLogger.h"

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/core/Format.h"
#include "engine/core/Text.h"
#include "framework/log/DescribeLogger.h"

namespace halcyon {
namespace {

// Also tells LogError whether there is an upload; null means none.
std::shared_ptr<const Log::Sink> g_Upload;
float g_LastSessionRecord = 0;

std::string ToUploadedText(std::string_view text, std::string_view stack) {
    return Format(" Exception: {0}\n{1}.", text, stack);
}

}  // namespace

LineLogger& XLogger::Lines() {
    static auto& lines = *new LineLogger(LEVEL_NONE);
    return lines;
}

// Release builds, which define NDEBUG, hide lines and warnings; errors are not touched here.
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
    // At a level of 10 or less the error goes to the engine's log, where the sink picks it up.
    // Reporting it as well would upload it twice.
    if (!g_Upload || Lines().level <= LEVEL_ERROR) return Lines().WriteError(message);
    Log::Report(LogKind::Error, "Error:" + std::string(message) + Lines().TakeTraceBack("\r\n"));
}

// At the starting level of 20 the line, at 9, is not written, but the report still goes out.
void XLogger::LogEvent(std::string_view message) {
    Log(message, LEVEL_SERVER);
    AddLogToServer("->LogEvent:" + std::string(message));
}

// Call it from within a catch block, as Guard does, since it reads the exception being handled.
void XLogger::LogCurrentException(std::string_view prefix) {
    LogError(std::string(prefix) + CurrentExceptionText());
}

// ---- Upload -----------------------------------------------------------------------------------------------

void XLogger::RecordErrorLog(Upload upload) {
    // The former sink is let go before another is added, so an empty upload just ends uploading.
    g_Upload = nullptr;
    if (!upload) return;
    g_Upload = Log::AddSink([upload](const Log::Entry& entry) {
        // Repeated entries arrive as one with a count: "text (3 times)".
        const std::string text =
            entry.count > 1 ? Format("{0} ({1} times)", entry.text, entry.count) : entry.text;
        if (entry.isReport)
            upload(text);
        else if (entry.kind >= LogKind::Error)
            upload(ToUploadedText(text, entry.stack));
    });
}

void XLogger::AddLogToServer(const std::string& text) {
    Log::Report(LogKind::Line, text);
}
void XLogger::OnLog(const std::string& text, const std::string& stack, LogKind kind) {
    if (kind >= LogKind::Error) AddLogToServer(ToUploadedText(text, stack));
}

void XLogger::UpdateFrame() {
    // Whole minutes, compared strictly: with 60, 3659 seconds still wait and 3660 give 61 and are
    // sent. The time is then stored, so counting starts anew.
    int minutes = int(std::floor((Clock::UnscaledTime() - g_LastSessionRecord) / 60));
    if (minutes <= SessionMinutes) return;
    LogEvent("SessionRecord:" + Text::From(minutes));
    g_LastSessionRecord = float(Clock::UnscaledTime());
}
float XLogger::GetLastLogToServerTime() {
    return g_LastSessionRecord;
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
