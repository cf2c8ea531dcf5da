#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/SharedBytes.h"

namespace halcyon {

class Font;

/// A glyph as a text needs it: lengths count in ems, so they hold for every size.
struct ShapedGlyph {
    const Font* font = nullptr;
    std::uint32_t character = 0;      ///< the first one it stands for
    std::uint16_t glyph = 0;          ///< its number in the font
    bool wide = false;                ///< East Asian: as broad as it is high
    float advance = 0, x = 0, y = 0;  ///< way to the next glyph; own offset from the pen
};

/// A glyph as it is drawn, in pixels.
struct GlyphLook {
    std::uint16_t glyph = 0;
    std::uint16_t size = 0;    ///< pixels of one em, times 64
    std::uint8_t quarter = 0;  ///< quarter pixels that it is moved to the right, 0…3
    bool bold = false, italic = false;
    // The atlas sees to these; see Coats.h.
    std::uint8_t rim = 0;  ///< not the glyph, but a rim of so many quarter pixels with all inside it
    bool dense = false;    ///< painted twice
};

/// Coverage 0…255, rows from the top. Lives until the font draws again.
struct GlyphPicture {
    int left = 0, top = 0;  ///< the upper-left pixel corner, from the pen on the baseline, y up
    int width = 0, height = 0, pitch = 0;
    const std::uint8_t* coverage = nullptr;
};

/// One font face. Main thread only.
class Font {
public:
    /// The bytes of a TrueType or OpenType file; in a collection `face` picks one. Anything else throws.
    explicit Font(SharedBytes bytes, int face = 0);
    explicit Font(std::string bytes, int face = 0) : Font(SharedBytes::Own(std::move(bytes)), face) {}
    ~Font();
    Font(const Font&) = delete;
    Font& operator=(const Font&) = delete;

    /// Never given twice in a run, unlike an address.
    std::uint16_t Id() const { return m_Id; }
    float Ascent() const { return m_Ascent; }    ///< ems above the baseline
    float Descent() const { return m_Descent; }  ///< ems below it, positive

    bool Has(char32_t character) const;

    /// Appends the glyphs of text[first, first + count) in reading order. The script is the four letters of
    /// its ISO 15924 code in one number, the language a BCP 47 tag.
    void Shape(std::u32string_view text, int first, int count, std::uint32_t script,
               const std::string& language, std::vector<ShapedGlyph>& glyphs) const;

    GlyphPicture Draw(const GlyphLook& look) const;

    /// How much bold letters grow, in ems.
    static constexpr float kBoldGrowth = 1.0f / 28;

private:
    struct Faces;
    std::unique_ptr<Faces> m_Faces;
    std::uint16_t m_Id;
    float m_Ascent = 1, m_Descent = 0;
};

}  // namespace halcyon
