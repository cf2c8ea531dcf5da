/*
 * Filters lines by level and puts the pending traceback behind the next line or error, after which
 * it is gone.
 */
#include "framework/log/LineLogger.h"

#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"

namespace halcyon {

void LineLogger::Start() {
    m_Start = Clock::UtcMilliseconds();
}
std::int64_t LineLogger::GetMilliseconds() const {
    return Clock::UtcMilliseconds() - m_Start;
}

std::string LineLogger::TakeTraceBack(std::string_view separator) {
    if (m_TraceBack.empty()) return {};
    return std::string(separator) + std::exchange(m_TraceBack, {});
}

// A line below the level discards the traceback too, so it cannot end up on a later line.
void LineLogger::Write(std::string_view message, int lineLevel) {
    if (lineLevel >= level)
        Log::Line(std::string(message) + TakeTraceBack(""));
    else
        m_TraceBack.clear();
}
// Leaves a pending traceback where it is, for the next line or error.
void LineLogger::WriteWarning(std::string_view message) const {
    Log::Write(LogKind::Warning, message, {}, Format("[{0}] Warning:", GetMilliseconds()));
}
void LineLogger::WriteError(std::string_view message) {
    Log::Write(LogKind::Error, std::string(message) + TakeTraceBack("\r\n"), {},
               Format("[{0}] Error:", GetMilliseconds()));
}

}  // namespace halcyon
