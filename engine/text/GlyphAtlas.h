#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/text/Font.h"

namespace halcyon {

/// Where a glyph stands on its page, with a clear edge of one pixel all round.
struct AtlasGlyph {
    std::uint16_t x = 0, y = 0, width = 0, height = 0;  ///< in texels from the lower left; blanks are 0 × 0
    std::int16_t left = 0, bottom = 0;  ///< of its lower-left corner, in pixels from the pen, y up
};

/// Glyphs as pictures of one byte a texel (coverage), drawn when first asked for. All glyphs of one text
/// stand on one page, so that it draws with one texture.
///
/// Nothing moves on a page: texture coordinates stay good until Trim throws glyphs away and counts the
/// generation up. Texts of an older generation are placed again before they are drawn.
class GlyphAtlas {
public:
    /// Texels on each side. The first page is smaller: it has room for all letters of most languages.
    static constexpr int PageSize(int page) { return page == 0 ? 1024 : 2048; }

    GlyphAtlas();
    ~GlyphAtlas();

    /// Null when the page is full. Good until the next call.
    const AtlasGlyph* Find(int page, const Font& font, const GlyphLook& look);

    int PageCount() const { return int(m_Pages.size()); }
    int AddPage();    ///< answers its number
    void DropPage();  ///< takes back the last one, by who added it and found it too small

    /// Once a frame, before texts are placed: starts anew when old glyphs have filled several pages.
    void Trim();
    unsigned Generation() const { return m_Generation; }

    /// For a page's texture: its texels, row by row from the bottom, and the rows changed since last time.
    const std::uint8_t* Texels(int page) const;
    struct Rows {
        int first = 0, count = 0;
    };
    Rows TakeChanges(int page);

private:
    struct Page;
    std::vector<std::unique_ptr<Page>> m_Pages;
    unsigned m_Generation = 1;
    int m_MostPages = 3;
    bool m_IsNew = true;  // since the last Trim
};

}  // namespace halcyon
