/*
 * Fills numbered placeholders in one pass over the pattern. Texts of arguments are appended
 * without being scanned, so braces in them do no harm.
 */
#include "engine/core/Format.h"

#include "engine/core/Error.h"

namespace halcyon {

// The date pattern matters for times alone; other arguments were turned into text when they were
// created.
void FormatArgument::AppendTo(std::string& text, std::string_view datePattern) const {
    if (const auto* time = std::get_if<CalendarTime>(&m_Content))
        text += time->ToText(datePattern.empty() ? "yyyy-MM-dd HH:mm:ss" : datePattern);
    else
        text += std::get<std::string>(m_Content);
}

std::string FormatList(std::string_view pattern, std::span<const FormatArgument> arguments) {
    const auto fail = [&](const char* reason) {
        throw Error(std::string(reason) + " in the pattern \"" + std::string(pattern) + "\"");
    };
    std::string text;
    for (std::size_t i = 0; i < pattern.size(); ++i) {
        const char c = pattern[i];
        if (c != '{' && c != '}') {
            // Doubled braces are tested before placeholders: "{{0}}" gives "{0}".
            text += c;
        } else if (i + 1 < pattern.size() && pattern[i + 1] == c) {
            text += c;
            ++i;
        } else {
            const std::size_t end = c == '{' ? pattern.find('}', i) : std::string_view::npos;
            if (end == std::string_view::npos) fail("Single brace");
            const std::string_view placeholder = pattern.substr(i + 1, end - i - 1);
            // "{0:yyyy-MM-dd}" splits at the first colon into number 0 and the form "yyyy-MM-dd".
            // Without a colon, both min calls stop at the end and the form is empty, which selects
            // the default.
            const std::size_t colon = std::min(placeholder.find(':'), placeholder.size());
            const auto number = Text::TryParse<unsigned>(placeholder.substr(0, colon));
            if (!number) fail("Placeholder without a number");
            if (*number >= arguments.size()) fail("Missing argument");
            arguments[*number].AppendTo(text, placeholder.substr(std::min(colon + 1, placeholder.size())));
            i = end;
        }
    }
    return text;
}

}  // namespace halcyon
