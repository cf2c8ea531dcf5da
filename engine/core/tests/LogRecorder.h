#pragma once

#include <string>
#include <utility>

#include "engine/core/Log.h"

namespace halcyon {

/// Collects what is logged as long as it lives, a line for each message: "Error: No such table".
class LogRecorder {
public:
    LogRecorder() = default;
    ~LogRecorder() { Log::Deliver(); }
    LogRecorder(const LogRecorder&) = delete;
    LogRecorder& operator=(const LogRecorder&) = delete;

    std::string Take() {
        Log::Deliver();
        return std::exchange(m_Lines, {});
    }

private:
    void Add(const Log::Entry& entry) {
        constexpr const char* prefixes[]{"", "Warning: ", "Error: ", "Assertion: ", "Exception: "};
        for (int i = 0; i < entry.count && !entry.isReport; ++i)
            m_Lines.append(prefixes[int(entry.kind)]).append(entry.text).append("\n");
    }

    std::string m_Lines;
    const std::shared_ptr<const Log::Sink> m_Sink =
        Log::AddSink([this](const Log::Entry& entry) { Add(entry); });
};

}  // namespace halcyon
