#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/Font.h"

namespace halcyon {

/// Fonts in their fallback order: each character comes from the first one that has it. The first font also
/// gives the line height, so that a line stays in place when another one joins.
class FontStack {
public:
    /// Throws when the list is empty. The language is a BCP 47 tag ("zh-Hans", "zh-Hant", "ja", "ko", "th").
    explicit FontStack(std::vector<std::shared_ptr<const Font>> fonts, std::string language = "en");

    /// For texts laid out from now on: picks the form of Han characters that differ by country.
    void SetLanguage(std::string language) { m_Language = std::move(language); }
    const std::string& Language() const { return m_Language; }

    const Font& Primary() const { return *m_Fonts.front(); }

    /// Appends the glyphs of the text in reading order. Line breaks get none, characters of no font a box.
    void Shape(std::u32string_view text, std::vector<ShapedGlyph>& glyphs) const;

private:
    /// `han`: rather from a font that also has Han letters.
    const Font& FontFor(char32_t character, bool han) const;

    std::vector<std::shared_ptr<const Font>> m_Fonts;
    std::string m_Language;
};

}  // namespace halcyon
