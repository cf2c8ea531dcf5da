#pragma once

#include <string>
#include <utility>

#include "engine/core/Log.h"

namespace halcyon {

/// Collects what is logged on the main thread as long as it lives, a line for each message: "Error: No such
/// table".
class LogRecorder {
public:
    LogRecorder() {
        Log::SetHook([this](std::string_view text, std::string_view, LogKind kind) {
            constexpr const char* prefixes[]{"", "Warning: ", "Error: ", "Assertion: ", "Exception: "};
            m_Lines.append(prefixes[int(kind)]).append(text).append("\n");
        });
    }
    ~LogRecorder() { Log::SetHook({}); }
    LogRecorder(const LogRecorder&) = delete;
    LogRecorder& operator=(const LogRecorder&) = delete;

    std::string Take() { return std::exchange(m_Lines, {}); }

private:
    std::string m_Lines;
};

}  // namespace halcyon
