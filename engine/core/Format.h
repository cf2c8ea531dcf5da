#pragma once

#include <array>
#include <span>
#include <string>
#include <string_view>
#include <variant>

#include "engine/core/Clock.h"
#include "engine/core/Text.h"

namespace halcyon {

/// What a placeholder stands for: a text, the text form of a value, or a time.
class FormatArgument {
public:
    FormatArgument(std::string text) : m_Content(std::move(text)) {}
    FormatArgument(std::string_view text) : m_Content(std::string(text)) {}
    FormatArgument(const char* text) : m_Content(std::string(text)) {}
    FormatArgument(const CalendarTime& time) : m_Content(time) {}
    template <class T>
    requires requires(const T& value) { Text::From(value); }
    FormatArgument(const T& value) : m_Content(Text::From(value)) {}

    void AppendTo(std::string& text, std::string_view datePattern) const;

private:
    std::variant<std::string, CalendarTime> m_Content;
};

/// Fills a pattern of the tables or the code: "{0}" is the first argument, "{0:yyyy-MM-dd}" a time in that
/// form (see CalendarTime), "{{" and "}}" are braces. A malformed pattern or a missing argument is an Error.
std::string FormatList(std::string_view pattern, std::span<const FormatArgument> arguments);

template <class... T>
std::string Format(std::string_view pattern, const T&... values) {
    const std::array<FormatArgument, sizeof...(values)> arguments{FormatArgument(values)...};
    return FormatList(pattern, arguments);
}

}  // namespace halcyon
