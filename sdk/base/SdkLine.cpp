#include "sdk/base/SdkLine.h"

#include <algorithm>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace halcyon::pelican {
namespace {

constexpr std::string_view kSecretNames[] = {"token",      "name",        "idNumber", "phone",     "email",
                                             "identity",   "loginParams", "sdkToken", "pushToken", "account",
                                             "registerIp", "password",    "macKey"};

bool IsLetter(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}

bool IsSecretName(std::string_view word) {
    return std::ranges::any_of(kSecretNames, [word](std::string_view name) {
        return name.size() == word.size() && Text::EqualIgnoringCase(name, word);
    });
}

struct Span {
    std::size_t begin, end;
};

/// Where the value stands that belongs to the name; empty when the word is not used as a name.
Span FindValue(std::string_view text, Span name) {
    const auto at = [text](std::size_t place) { return place < text.size() ? text[place] : '\0'; };
    const auto skip = [text](std::string_view these, std::size_t from) {
        return std::min(text.find_first_not_of(these, from), text.size());
    };
    const auto upTo = [text](std::string_view these, std::size_t from) {
        return Span{from, std::min(text.find_first_of(these, from), text.size())};
    };
    const Span none{name.end, name.end};
    const char before = at(name.begin - 1);
    if ((before == '?' || before == '&') && at(name.end) == '=') return upTo("& ", name.end + 1);

    // JSON inside a text has backslashes before its quotes: the deeper, the more.
    const std::size_t quote = skip("\\", name.end), depth = quote - name.end;
    const std::size_t colon = skip(" \t\r\n", quote + 1);
    if (before != '"' || at(quote) != '"' || at(colon) != ':') return none;
    const std::size_t value = skip(" \t\r\n", colon + 1);
    if (at(value) == '{' || at(value) == '[') return none;  // its members are judged by their own names
    if (at(value + depth) != '"') return upTo(",}", value);

    const std::size_t begin = value + depth + 1;
    for (std::size_t place = begin, backslashes = 0; place < text.size(); ++place) {
        if (text[place] == '"' && backslashes % (2 * depth + 2) == depth) return {begin, place - depth};
        backslashes = text[place] == '\\' ? backslashes + 1 : 0;
    }
    return {begin, text.size()};
}

void Write(LogKind kind, std::string_view text) {
    if (text.find(kTag) == std::string_view::npos)
        Log::Write(kind, std::string(kTag) + ":" + BlankSecrets(text));
}

}  // namespace

void SdkLine(std::string_view text) {
    Write(LogKind::Line, text);
}
void SdkWarning(std::string_view text) {
    Write(LogKind::Warning, text);
}

std::string BlankSecrets(std::string_view text) {
    std::string result;
    std::size_t copied = 0;
    for (std::size_t begin = 0, end = 0; begin < text.size(); begin = std::max(end, begin + 1)) {
        end = begin;
        while (end < text.size() && IsLetter(text[end]))
            ++end;
        if (!IsSecretName(text.substr(begin, end - begin))) continue;
        const Span value = FindValue(text, {begin, end});
        result += text.substr(copied, value.begin - copied);
        copied = end = value.end;
    }
    return result.append(text.substr(copied));
}

std::string FailureText() {
    try {
        throw;
    } catch (const Error& error) {
        return error.Message();
    } catch (...) {
        return CurrentExceptionText();
    }
}

}  // namespace halcyon::pelican
