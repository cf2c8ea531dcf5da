#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace halcyon {

/// What the game's logger and the engine's share: a level, a clock, and a traceback that scripts attach to
/// the next line.
class LineLogger {
public:
    explicit LineLogger(int level) : level(level) {}

    /// A line is written when its own level is at least this one.
    int level;

    void Start();  ///< the times of warnings and errors count from now on
    std::int64_t GetMilliseconds() const;
    void SetTraceBack(std::string text) { m_TraceBack = std::move(text); }
    /// The pending traceback behind `separator`, and it is no longer pending; empty when there is none.
    std::string TakeTraceBack(std::string_view separator);

    void Write(std::string_view message, int lineLevel);
    void WriteWarning(std::string_view message) const;
    void WriteError(std::string_view message);

private:
    std::int64_t m_Start = 0;
    std::string m_TraceBack;
};

}  // namespace halcyon
