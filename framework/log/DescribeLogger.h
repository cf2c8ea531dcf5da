/*
 * Builds the script side of a logger class from templates, so that several loggers offer the same
 * names. Each template turns script values into text and passes it to the logger's line writer or
 * to its own error function; the level and traceback live in the object that Lines() returns.
 */
#pragma once

#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "framework/text/FormatArguments.h"

// What scripts call of a logger: any value may be written, and nothing counts as an empty text.
namespace halcyon {

// The target is a template argument, so each use is a plain function that can be registered
// without a capture.
template <auto Write>
void LogText(const Value& message) {
    Write(message.ToString());
}
template <auto Write>
void LogTextAndLayer(const Value& message, int) {
    Write(message.ToString());
}

// The level is fixed at registration and the second argument is ignored. A line of LEVEL_LOG, 3,
// is written while the logger's level is 3 or lower.
template <class Logger, int Level>
void LogLine(const Value& message, const Value&) {
    Logger::Lines().Write(message.ToString(), Level);
}

template <class Logger>
void LogWithColor(const Value& message, const Value&, int level) {
    Logger::Lines().Write(message.ToString(), level);
}

// Reads the stack itself because the number of arguments varies: the format is at 0, its arguments
// start at 1.
template <class Logger>
void LogErrorFormat(ScriptStack& stack) {
    Logger::LogError(FormatList(stack.ReadText(0), ReadFormatArguments(stack, 1)));
}

template <class Logger>
int GetLogLevel() {
    return Logger::Lines().level;
}
template <class Logger>
void SetLogLevel(int level) {
    Logger::Lines().level = level;
}
template <class Logger>
void SetTraceBack(const Value& text) {
    Logger::Lines().SetTraceBack(text.ToString());
}
template <class Logger>
std::int64_t GetGameTime() {
    return Logger::Lines().GetMilliseconds();
}

// Logger must offer Init, Lines and LogError. Call this first, then add what the logger has beyond
// it.
template <class Logger>
void DescribeLogger(ClassBuilder<Logger>& type) {
    type.AddIds(XLogger::kIds);
    type.Method("Init", &Logger::Init)
        .Property("LogLevel", &GetLogLevel<Logger>, &SetLogLevel<Logger>)
        .Method("SetLogLevel", &SetLogLevel<Logger>)
        .Method("LogWithColor", &LogWithColor<Logger>)
        .Method("Log", &LogLine<Logger, XLogger::LEVEL_LOG>, nullptr)
        .Method("LogDebug", &LogLine<Logger, XLogger::LEVEL_DEBUG>, nullptr)
        .Method("LogTest", &LogLine<Logger, XLogger::LEVEL_TEST>, nullptr)
        .Method("LogTemp", &LogLine<Logger, XLogger::LEVEL_TEMP>, nullptr)
        .Method("LogHalcyon", &LogLine<Logger, XLogger::LEVEL_TEST>, nullptr)
        .Method("LogError", &LogText<&Logger::LogError>)
        .Method("LogEditorError", &LogText<&Logger::LogError>)
        .Method("LogErrorFormat", &LogErrorFormat<Logger>)
        .Method("SetTraceBack", &SetTraceBack<Logger>)
        .Method("getGameTime", &GetGameTime<Logger>);
}

}  // namespace halcyon
