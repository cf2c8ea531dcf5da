#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace halcyon {

enum class LogKind { Line, Warning, Error, Assertion, Exception };

/// The engine's log. Any thread may write.
namespace Log {

void Write(LogKind kind, std::string_view text, std::string_view stack = {});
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

/// Kinds below the filter are dropped: a debug build shows all, others errors, assertions and exceptions.
void SetShown(LogKind kind, bool shown);

/// Receives what is written on the main thread. What is written while the hook runs does not reach it.
using Hook = std::function<void(std::string_view text, std::string_view stack, LogKind kind)>;
void SetHook(Hook hook);
/// How many warnings and worse no hook has received so far.
int CountUnheard();

}  // namespace Log

/// The current call stack as text, the caller first.
std::string CallStackText();

}  // namespace halcyon
