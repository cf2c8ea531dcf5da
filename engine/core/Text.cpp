/*
 * Turns numbers, vectors and colors into text and reads numbers, truth values and colors back,
 * beside small helpers for strings. Floating-point numbers are written by std::to_chars and read
 * under the "C" locale, so the program's locale changes neither. TryParse answers nothing for bad
 * input; Parse builds on it and throws. Split and Trim answer views into the caller's text, which
 * must outlive them.
 */
#include "engine/core/Text.h"

#include <algorithm>
#include <array>
#include <cerrno>
#include <charconv>
#include <cmath>
#include <locale.h>
#include <stdlib.h>

#include "engine/core/Error.h"

namespace halcyon::Text {
namespace {

constexpr std::string_view kBlanks = " \t\r\n\v\f";

template <class T>
std::string Shortest(T value) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
    const T size = std::abs(value);
    // std::to_chars without a precision writes the fewest digits that read back as the same value.
    // Within these bounds the full form fits the buffer; beyond them 1e20 becomes "1e+20".
    const bool inFull = size == 0 || (size >= T(1e-5) && size < T(1e16));
    std::array<char, 32> buffer;
    const auto [end, error] =
        std::to_chars(buffer.data(), buffer.data() + buffer.size(), value,
                      inFull ? std::chars_format::fixed : std::chars_format::scientific);
    return {buffer.data(), end};
}

std::string Tuple(std::initializer_list<float> parts) {
    std::string text = "(";
    // A size above 1 means that a part already follows the parenthesis. 1 and 2.5 give "(1.00,
    // 2.50)".
    for (const float part : parts)
        text.append(text.size() > 1 ? ", " : "").append(Fixed(part, 2));
    return text + ")";
}

template <class T>
constexpr const char* NameOf = std::is_same_v<T, bool> ? "truth value"
                               : std::is_integral_v<T> ? "whole number"
                                                       : "number";

// ASCII only and without a locale, so the bytes of other UTF-8 letters stay as they are.
char Lower(char c) {
    return c >= 'A' && c <= 'Z' ? char(c + 32) : c;
}
char Upper(char c) {
    return c >= 'a' && c <= 'z' ? char(c - 32) : c;
}

}  // namespace

std::string FromInteger(std::int64_t value) {
    return std::to_string(value);
}
std::string FromInteger(std::uint64_t value) {
    return std::to_string(value);
}
std::string From(float value) {
    return Shortest(value);
}
std::string From(double value) {
    return Shortest(value);
}
std::string From(Vector2 v) {
    return Tuple({v.x, v.y});
}
std::string From(Vector3 v) {
    return Tuple({v.x, v.y, v.z});
}
std::string From(Vector4 v) {
    return Tuple({v.x, v.y, v.z, v.w});
}
std::string From(Quaternion v) {
    return Tuple({v.x, v.y, v.z, v.w});
}
std::string From(Color c) {
    return Tuple({c.r, c.g, c.b, c.a});
}

std::string Fixed(double value, int decimals) {
    // NaN and the infinities have no decimals; From writes them as words.
    if (!std::isfinite(value)) return From(value);
    std::string text(330 + decimals, '\0');  // the largest double has 309 digits
    const auto [end, error] =
        std::to_chars(text.data(), text.data() + text.size(), value, std::chars_format::fixed, decimals);
    text.resize(end - text.data());
    // Rounding can leave a minus before nothing but zeros: -0.001 with 2 decimals is "-0.00" and
    // becomes "0.00".
    const bool isZero = text.find_first_not_of("-0.") == std::string::npos;
    return isZero && text.front() == '-' ? text.substr(1) : text;
}

template <class T>
std::optional<T> TryParse(std::string_view text) {
    text = Trim(text);
    if constexpr (std::is_same_v<T, bool>) {
        if (EqualIgnoringCase(text, "true")) return true;
        if (EqualIgnoringCase(text, "false")) return false;
        return {};
    } else if constexpr (std::is_floating_point_v<T>) {
        // Some C++ libraries have std::from_chars for whole numbers only.
        static const locale_t plain = newlocale(LC_ALL_MASK, "C", nullptr);
        const std::string copy(text);  // with a zero at its end
        char* end = nullptr;
        // strtod_l sets errno on an error but does not reset it, so an older ERANGE would be taken
        // for this one.
        errno = 0;
        const T value = std::is_same_v<T, float> ? strtof_l(copy.c_str(), &end, plain)
                                                 : strtod_l(copy.c_str(), &end, plain);
        const bool isWhole = !copy.empty() && end == copy.c_str() + copy.size();
        // strtod_l would also read "0x10" as 16.
        const bool isHexadecimal = copy.find_first_of("xX") != std::string::npos;
        // ERANGE is also set for numbers too close to 0. "1e999" is refused, while "1e-999" gives
        // a value at or near 0.
        const bool isTooLarge = errno == ERANGE && std::abs(value) > 1;
        if (!isWhole || isHexadecimal || isTooLarge) return {};
        return value;
    } else {
        // std::from_chars knows no plus sign, so one is taken off; "+-5" keeps its plus and is
        // refused.
        if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
        T value;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
        // std::from_chars stops at the first character that does not fit, so "12a" is caught by
        // its end, and a number too large for T by the error.
        if (error != std::errc() || end != text.data() + text.size()) return {};
        return value;
    }
}

template <class T>
T Parse(std::string_view text) {
    if (const std::optional<T> value = TryParse<T>(text)) return *value;
    throw Error("\"" + std::string(text) + "\" is not a " + NameOf<T> + " in range");
}

#define HALCYON_PARSE(T)                                     \
    template std::optional<T> TryParse<T>(std::string_view); \
    template T Parse<T>(std::string_view);
// The templates' bodies are in this source file, so each type that callers use must be
// instantiated here; another one would not link.
HALCYON_PARSE(bool)
HALCYON_PARSE(int)
HALCYON_PARSE(unsigned)
HALCYON_PARSE(long)
HALCYON_PARSE(unsigned long)
HALCYON_PARSE(long long)
HALCYON_PARSE(unsigned long long)
HALCYON_PARSE(float)
HALCYON_PARSE(double)
#undef HALCYON_PARSE

std::vector<std::string_view> Split(std::string_view text, std::string_view separator) {
    std::vector<std::string_view> parts;
    // An empty separator would be found at 0 forever, and the loop would not advance.
    if (separator.empty()) return {text};
    for (;;) {
        const std::size_t end = text.find(separator);
        // Without a further separator `end` is npos and substr takes the rest. So there is at
        // least one part, and "a,,b" gives "a", "" and "b".
        parts.push_back(text.substr(0, end));
        if (end == std::string_view::npos) return parts;
        text.remove_prefix(end + separator.size());
    }
}

std::string Join(std::span<const std::string> parts, std::string_view separator) {
    std::string text;
    for (const std::string& part : parts) {
        // The address tells the first part, so empty or equal parts still get their separators.
        if (&part != &parts.front()) text += separator;
        text += part;
    }
    return text;
}

std::string_view Trim(std::string_view text) {
    const std::size_t first = text.find_first_not_of(kBlanks);
    if (first == std::string_view::npos) return {};
    // For "  ab " the first is 2 and the last 3, which makes a length of 2.
    return text.substr(first, text.find_last_not_of(kBlanks) - first + 1);
}

std::string Replace(std::string_view text, std::string_view what, std::string_view with) {
    std::string result;
    if (what.empty()) return std::string(text);
    for (std::size_t found; (found = text.find(what)) != std::string_view::npos;) {
        // What was put in is not searched again: "aaa" with "aa" replaced by "a" gives "aa".
        result.append(text.substr(0, found)).append(with);
        text.remove_prefix(found + what.size());
    }
    return result.append(text);
}

std::string ToLower(std::string_view text) {
    std::string result(text);
    std::ranges::transform(result, result.begin(), Lower);
    return result;
}

std::string ToUpper(std::string_view text) {
    std::string result(text);
    std::ranges::transform(result, result.begin(), Upper);
    return result;
}

bool EqualIgnoringCase(std::string_view a, std::string_view b) {
    return std::ranges::equal(a, b, {}, Lower, Lower);
}

std::optional<Color32> TryParseColor(std::string_view text) {
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return std::nullopt;
    std::uint32_t bits = 0;
    const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), bits, 16);
    // The digits must reach the end: "#12345G" stops early and is refused.
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    // Six digits get a last byte of 255, so "#FF8000" becomes FF8000FF, as if written with eight.
    if (text.size() == 7) bits = bits << 8 | 0xFF;
    return Color32(bits >> 24, bits >> 16, bits >> 8, bits);
}

}  // namespace halcyon::Text
