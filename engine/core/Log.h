#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace halcyon {

enum class LogKind { Line, Warning, Error, Assertion, Exception };

/// The engine's log. Any thread may write. A line is printed at once; those that repeat it within the frame
/// are only counted, so that a flood of them costs little.
namespace Log {

/// The stamp stands before the text. Lines may repeat each other with different stamps.
void Write(LogKind kind, std::string_view text, std::string_view stack = {}, std::string_view stamp = {});
inline void Line(std::string_view text) {
    Write(LogKind::Line, text);
}
inline void Warning(std::string_view text) {
    Write(LogKind::Warning, text);
}
inline void Error(std::string_view text) {
    Write(LogKind::Error, text);
}

/// Writes the exception being handled with its full text. Every boundary ends with it.
void CurrentException(std::string_view where = {});

/// For the sinks alone: it is not printed.
void Report(LogKind kind, std::string_view text);

/// Kinds below the filter are dropped: a debug build shows all, others errors, assertions and exceptions.
void SetShown(LogKind kind, bool shown);

// ---- Sinks ----

struct Entry {
    LogKind kind;
    bool isReport;
    std::string text, stack;
    int count = 1;  ///< how often it was written
};

/// Gets what is written as long as its owner holds it. While there is no sink, reports, warnings and worse
/// wait for the first one. What a sink writes itself is only printed.
using Sink = std::function<void(const Entry&)>;
[[nodiscard]] std::shared_ptr<const Sink> AddSink(Sink sink);

/// Hands over what has been written. The main thread does it at the end of each frame.
void Deliver();

}  // namespace Log

/// The current call stack as text, the caller first; the log itself is left out. The calls of scripts stand
/// before ours: they say where a mistake was made.
std::string CallStackText();
/// Those of scripts alone. Empty when no script is running.
std::string ScriptStackText();
/// Whom to ask for them on this thread: a line for each call, or null.
void SetScriptStack(std::string (*getText)());

}  // namespace halcyon
