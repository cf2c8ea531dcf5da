/*
 * Walks UTF-8 with ICU's macros and converts it to and from wider text. Checking, UTF-16 and
 * UTF-32 all go through TakeCharacter, which shortens the view it is given, so their loops run
 * until the view is empty. Malformed input becomes a replacement character instead of a failure.
 */
#include <unicode/utf16.h>
#include <unicode/utf8.h>

#include "engine/core/Text.h"

namespace halcyon::Text {

static constexpr char32_t kReplacement = 0xFFFD;

char32_t TakeCharacter(std::string_view& text, bool* isValid) {
    UChar32 character = 0;
    std::size_t taken = 0;
    // Moves on even over a malformed sequence, where it leaves a negative character, so loops over
    // broken text still end.
    U8_NEXT(text.data(), taken, text.size(), character);
    text.remove_prefix(taken);
    if (character >= 0) return char32_t(character);
    // Only ever cleared, so one flag set to true beforehand can serve a whole loop.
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
    // Enough in any case: four bytes of UTF-8 give two units, three bytes give one.
    result.reserve(text.size());
    while (!text.empty()) {
        const char32_t c = TakeCharacter(text);
        if (U_IS_BMP(c))
            result += char16_t(c);
        else
            result += {U16_LEAD(c), U16_TRAIL(c)};
    }
    return result;
}

std::string FromUtf32(std::u32string_view text) {
    std::string result;
    result.reserve(text.size());
    for (const char32_t c : text) {
        char bytes[U8_MAX_LENGTH];
        std::size_t size = 0;
        // U8_APPEND_UNSAFE checks nothing, so surrogates and values past the last code point are
        // replaced first.
        const bool isCharacter = c <= 0x10FFFF && !U_IS_SURROGATE(c);
        U8_APPEND_UNSAFE(bytes, size, isCharacter ? c : kReplacement);
        result.append(bytes, size);
    }
    return result;
}

}  // namespace halcyon::Text
