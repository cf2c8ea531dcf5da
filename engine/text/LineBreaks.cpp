/*
 * Marks the characters before which a line may end, by the line rules of ICU. FindLineBreaks turns
 * the text into UTF-16, lets the one shared iterator walk its boundaries, and maps each back to
 * its character through `starts`. Breaks between two Hangul syllables are taken out again. The
 * iterator and both buffers are static, so calls must not overlap.
 */
#include "engine/text/LineBreaks.h"

#include <string>
#include <unicode/ubrk.h>

#include "engine/core/Error.h"

namespace halcyon {
namespace {

UBreakIterator* Iterator() {
    static UBreakIterator* const iterator = [] {
        UErrorCode error = U_ZERO_ERROR;
        UBreakIterator* made = ubrk_open(UBRK_LINE, "", nullptr, 0, &error);
        if (U_FAILURE(error)) throw Error(std::string("No rules for line breaks: ") + u_errorName(error));
        return made;
    }();
    return iterator;
}

/// Korean breaks at its blanks.
bool IsHangul(char32_t character) {
    return character >= 0xAC00 && character < 0xD7A4;
}

}  // namespace

void FindLineBreaks(std::u32string_view text, std::vector<bool>& before) {
    before.assign(text.size(), false);

    // The rules read 16-bit units; `starts` leads back to the characters.
    static std::u16string units;
    static std::vector<std::size_t> starts;
    units.clear();
    starts.clear();
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char32_t character = text[i];
        if (character >= 0x10000) {
            // Same as 0xD800 + ((character - 0x10000) >> 10): U+20000 becomes 0xD840 and 0xDC00.
            // Both units lead back to the same index.
            units += char16_t(0xD7C0 + (character >> 10));
            starts.push_back(i);
        }
        units += char16_t(character >= 0x10000 ? 0xDC00 + (character & 0x3FF) : character);
        starts.push_back(i);
    }

    UErrorCode error = U_ZERO_ERROR;
    // ICU reads `units` in place, so it must not change until the walk is over.
    ubrk_setText(Iterator(), units.data(), int(units.size()), &error);
    for (int at = ubrk_first(Iterator()); at != UBRK_DONE; at = ubrk_next(Iterator())) {
        // The boundaries at the start and the end have no character on both sides. Dropping them
        // also keeps `character - 1` in range.
        if (at <= 0 || at >= int(units.size())) continue;
        const std::size_t character = starts[at];
        before[character] = !(IsHangul(text[character - 1]) && IsHangul(text[character]));
    }
}

}  // namespace halcyon
