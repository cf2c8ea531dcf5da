/*
 * Cuts a text into runs of one font and one script and has each font shape its own.
 * FontStack::Shape walks the characters, chooses script and font for each, and ends the run when
 * either changes or a line does. Characters without a script of their own join the run they stand
 * in, so digits and blanks do not split it. Quotes and dashes beside Han letters count as Han,
 * which leads FontFor to a font that has those letters too.
 */
#include "engine/text/FontStack.h"

#include <algorithm>
#include <hb.h>

#include "engine/core/Error.h"

namespace halcyon {
namespace {

// The upper ends are exclusive. Hangul syllables, from 0xAC00, lie outside and keep their own
// script.
bool IsHanOrItsPunctuation(char32_t character) {
    return (character >= 0x2E80 && character < 0xA000) || (character >= 0xF900 && character < 0xFB00) ||
           (character >= 0xFF00 && character < 0xFFF0) || (character >= 0x20000 && character < 0x40000);
}

/// Kana and Han make one text. "Common" goes with any script, as do marks with the letters they stand on.
hb_script_t ScriptOf(char32_t character) {
    // A shortcut for ASCII: digits and most signs stand below 'A' and are common to all scripts,
    // the rest counts as Latin.
    if (character < 0x80) return character >= 'A' ? HB_SCRIPT_LATIN : HB_SCRIPT_COMMON;
    if (IsHanOrItsPunctuation(character)) return HB_SCRIPT_HAN;
    const hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), character);
    return script == HB_SCRIPT_INHERITED || script == HB_SCRIPT_UNKNOWN ? HB_SCRIPT_COMMON : script;
}

/// Quotes, dashes, ellipsis and middle dot: as broad as the letters beside them, hence from their font.
bool IsSharedPunctuation(char32_t character) {
    return (character >= 0x2014 && character <= 0x201D) || character == 0x2026 || character == 0xB7;
}

// Looks past further shared punctuation: an opening quote and a dash before a Han letter both
// answer true. Nothing but punctuation up to the end answers false.
bool IsBeforeHan(std::u32string_view text) {
    const auto next = std::find_if_not(text.begin(), text.end(), IsSharedPunctuation);
    return next != text.end() && IsHanOrItsPunctuation(*next);
}

/// Stays with the character before it: blanks, and what changes or joins that character.
bool Follows(char32_t character) {
    if (character == ' ') return true;
    if (character < 0x300) return false;
    const auto category = hb_unicode_general_category(hb_unicode_funcs_get_default(), character);
    return category == HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK ||
           category == HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK ||
           category == HB_UNICODE_GENERAL_CATEGORY_FORMAT;
}

}  // namespace

FontStack::FontStack(std::vector<std::shared_ptr<const Font>> fonts, std::string language)
    : m_Fonts(std::move(fonts)), m_Language(std::move(language)) {
    if (m_Fonts.empty()) throw Error("A font stack needs a font");
}

// With a Latin font before a Chinese one and a quote in both, `han` skips the first and takes the
// second. If no font has both, the first with the character serves; if none has it, the primary
// font does and draws its box.
const Font& FontStack::FontFor(char32_t character, bool han) const {
    constexpr char32_t kAnyHan = U'一';
    const Font* found = nullptr;
    for (const auto& font : m_Fonts) {
        if (!font->Has(character)) continue;
        if (!han || font->Has(kAnyHan)) return *font;
        if (!found) found = font.get();
    }
    return found ? *found : Primary();
}

void FontStack::Shape(std::u32string_view text, std::vector<ShapedGlyph>& glyphs) const {
    // The run being gathered: neighbours of one font and script.
    std::size_t first = 0;
    const Font* font = nullptr;
    hb_script_t script = HB_SCRIPT_COMMON;
    const auto endRun = [&](std::size_t end) {
        // No font means that nothing was gathered, as at the start or between two line breaks.
        if (font) {
            const std::size_t from = glyphs.size();
            font->Shape(text, int(first), int(end - first), script, m_Language, glyphs);
            const bool wide = script == HB_SCRIPT_HAN || script == HB_SCRIPT_HANGUL;
            // Only the glyphs added by this run are marked; the caller's earlier ones stay as they
            // were.
            for (std::size_t i = from; i < glyphs.size(); ++i)
                glyphs[i].wide = wide;
        }
        first = end;
        font = nullptr;
        script = HB_SCRIPT_COMMON;
    };

    bool afterHan = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char32_t character = text[i];
        if (character == '\n') {
            endRun(i);
            // endRun has put `first` on the line break itself, which must not be shaped.
            first = i + 1;
            afterHan = false;
            continue;
        }
        // A mark torn from its letter could not be placed on it, so it stays in the run as long as
        // the font has it. `script` and `afterHan` are left as they were, so a dash after "中 "
        // still counts as Han.
        if (font && Follows(character) && font->Has(character)) continue;

        hb_script_t ownScript = ScriptOf(character);
        if (IsSharedPunctuation(character) && (afterHan || IsBeforeHan(text.substr(i))))
            ownScript = HB_SCRIPT_HAN;
        afterHan = ownScript == HB_SCRIPT_HAN;

        const Font& chosen = FontFor(character, afterHan);
        // A run may begin as common and take its script later: in "1a" the digit opens it and the
        // letter makes it Latin, without a cut.
        const bool sameScript =
            ownScript == script || ownScript == HB_SCRIPT_COMMON || script == HB_SCRIPT_COMMON;
        // The old run must end before `font` and `script` change, since endRun shapes with both
        // and then resets them.
        if (font && (&chosen != font || !sameScript)) endRun(i);
        font = &chosen;
        if (ownScript != HB_SCRIPT_COMMON) script = ownScript;
    }
    endRun(text.size());
}

}  // namespace halcyon
