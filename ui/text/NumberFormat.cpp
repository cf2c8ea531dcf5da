/*
 * Turns a number into text by a pattern of digits. A letter format such as "F2" is first rewritten
 * as such a pattern, so both kinds take the same path: the digits are made without a sign, then
 * sign, prefix and suffix go around them. An empty pattern means that the number is written
 * plainly.
 */
#include "ui/text/NumberFormat.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Text.h"

namespace halcyon {
namespace {

constexpr int kMostDecimals = 99;

/// What stands before and behind the decimals of "F2", "N2" and "P2".
struct Letter {
    char letter;
    const char *whole, *unit;
};
constexpr Letter kLetters[]{{'F', "0.", ""}, {'N', "#,0.", ""}, {'P', "#,0.", "%"}};

/// The pattern for a letter with or without a count, empty for an unknown letter; other formats as they are.
std::string ToPattern(std::string_view format) {
    if (format.empty()) return {};
    const char first = Text::ToUpper(format.substr(0, 1))[0];
    const auto decimals = format.size() == 1 ? 2 : Text::TryParse<int>(format.substr(1));
    // "x0%" begins with a letter too, but "0%" is no count, so it is kept as a pattern. "X2" has a
    // count and comes out empty below.
    if (first < 'A' || first > 'Z' || !decimals) return std::string(format);
    for (const auto& [letter, whole, unit] : kLetters)
        if (first == letter) return whole + std::string(std::clamp(*decimals, 0, kMostDecimals), '0') + unit;
    return {};
}

/// Without its sign. The pattern is made of "#", "0", "," and "." alone.
std::string Digits(double number, std::string_view pattern) {
    const std::string_view before = pattern.substr(0, pattern.find('.'));
    const std::string_view after = pattern.substr(std::min(before.size() + 1, pattern.size()));
    // Rounds before the split, so that a carry reaches the whole part: 0.999 with two decimals is
    // "1.00".
    const std::string text = Text::Fixed(std::abs(number), int(after.size()));
    std::string whole = text.substr(0, text.find('.'));
    std::string fraction = text.substr(std::min(whole.size() + 1, text.size()));

    const auto leastDigits = std::size_t(std::ranges::count(before, '0'));
    // A lone zero is dropped, and the next line brings it back if the pattern has a "0" there: 0.5
    // is ".5" in "#.#" but "0.5" in "0.#".
    if (whole == "0") whole.clear();
    if (whole.size() < leastDigits) whole.insert(0, leastDigits - whole.size(), '0');
    if (before.find(',') != before.npos)
        for (int i = int(whole.size()) - 3; i > 0; i -= 3)
            whole.insert(std::size_t(i), 1, ',');
    while (fraction.ends_with('0') && after[fraction.size() - 1] == '#')
        fraction.pop_back();
    return fraction.empty() ? whole : whole + "." + fraction;
}

}  // namespace

std::string FormatNumber(float number, std::string_view format) {
    const std::string pattern = ToPattern(format);
    const std::size_t first = pattern.find_first_of("#0.");
    if (first == pattern.npos || !std::isfinite(number)) return Text::From(number);
    const std::size_t end = std::min(pattern.find_first_not_of("#0,.", first), pattern.size());
    const double shown = pattern.find('%') == pattern.npos ? number : 100.0 * number;
    const std::string digits = Digits(shown, pattern.substr(first, end - first));
    // Judged by the digits that are left, so -0.001 in "0.00" gives "0.00" without a minus.
    const bool isNegative = number < 0 && digits.find_first_of("123456789") != digits.npos;
    return (isNegative ? "-" : "") + pattern.substr(0, first) + digits + pattern.substr(end);
}

}  // namespace halcyon
