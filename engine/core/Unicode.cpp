#include "engine/core/Text.h"

namespace halcyon::Text {
namespace {

constexpr char32_t kReplacement = 0xFFFD;

void Append(std::string& text, char32_t c) {
    if (c > 0x10FFFF || (c >= 0xD800 && c <= 0xDFFF)) c = kReplacement;
    if (c < 0x80) {
        text += char(c);
    } else if (c < 0x800) {
        text += {char(0xC0 | c >> 6), char(0x80 | (c & 0x3F))};
    } else if (c < 0x10000) {
        text += {char(0xE0 | c >> 12), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))};
    } else {
        text += {char(0xF0 | c >> 18), char(0x80 | (c >> 12 & 0x3F)), char(0x80 | (c >> 6 & 0x3F)),
                 char(0x80 | (c & 0x3F))};
    }
}

}  // namespace

char32_t TakeCharacter(std::string_view& text, bool* isValid) {
    const auto byte = [&](std::size_t i) {
        return i < text.size() ? static_cast<unsigned char>(text[i]) : 0u;
    };
    const unsigned first = byte(0);
    const int more = first < 0x80   ? 0
                     : first < 0xC2 ? -1
                     : first < 0xE0 ? 1
                     : first < 0xF0 ? 2
                     : first < 0xF5 ? 3
                                    : -1;
    char32_t character = more > 0 ? first & (0x3F >> more) : first;
    int taken = 1;
    while (taken <= more && (byte(taken) & 0xC0) == 0x80)
        character = character << 6 | (byte(taken++) & 0x3F);

    constexpr char32_t least[]{0, 0x80, 0x800, 0x10000};
    const bool isComplete = more >= 0 && taken == more + 1;
    const bool isGood = isComplete && character >= least[more] && character <= 0x10FFFF &&
                        !(character >= 0xD800 && character <= 0xDFFF);
    text.remove_prefix(taken);
    if (isGood) return character;
    if (isValid) *isValid = false;
    return kReplacement;
}

bool IsUtf8(std::string_view text) {
    bool isValid = true;
    while (isValid && !text.empty())
        TakeCharacter(text, &isValid);
    return isValid;
}

std::u32string ToUtf32(std::string_view text) {
    std::u32string result;
    result.reserve(text.size());
    while (!text.empty())
        result += TakeCharacter(text);
    return result;
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string result;
    result.reserve(text.size());
    while (!text.empty()) {
        const char32_t c = TakeCharacter(text);
        if (c < 0x10000)
            result += char16_t(c);
        else
            result += {char16_t(0xD7C0 + (c >> 10)), char16_t(0xDC00 | (c & 0x3FF))};
    }
    return result;
}

std::string FromUtf32(std::u32string_view text) {
    std::string result;
    result.reserve(text.size());
    for (const char32_t c : text)
        Append(result, c);
    return result;
}

}  // namespace halcyon::Text
