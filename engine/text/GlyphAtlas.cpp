/*
 * Draws glyphs on first demand and packs them onto square pages of one byte a texel.
 * GlyphAtlas::Find looks up a key made of font and look, and on a miss sends the glyph through
 * Font::Draw and PaintCoats to Page::Add, which copies it into a row. When a page is full the
 * caller gets null and can add another. Trim, once a frame, throws everything away if too many
 * pages have gathered, and TakeChanges tells which rows a texture must load again.
 */
#include "engine/text/GlyphAtlas.h"

#include <algorithm>
#include <cstdlib>
#include <unordered_map>
#include <utility>

#include "engine/text/Coats.h"

namespace halcyon {
namespace {

// From the top: 16 bits of font, 16 of size, the rim from bit 21, one bit for dense, two for the
// quarter, one each for bold and italic, 16 of glyph. The quarter must stay below 4, or it would
// run into the bit for dense.
std::uint64_t KeyOf(const Font& font, const GlyphLook& look) {
    return std::uint64_t(font.Id()) << 48 | std::uint64_t(look.size) << 32 | std::uint64_t(look.rim) << 21 |
           std::uint64_t(look.dense) << 20 | std::uint64_t(look.quarter) << 18 |
           std::uint64_t(look.bold) << 17 | std::uint64_t(look.italic) << 16 | look.glyph;
}

}  // namespace

/// Glyphs stand in rows of one height, which suits them: most of a text's are about as high.
struct GlyphAtlas::Page {
    explicit Page(int size) : size(size) {}

    struct Row {
        int y, height, used;
    };

    const int size;

    /// Cleared by the system, so that rows take no memory until a glyph stands in them.
    const std::unique_ptr<std::uint8_t[], decltype(&std::free)> texels{
        static_cast<std::uint8_t*>(std::calloc(std::size_t(size), std::size_t(size))), &std::free};
    std::vector<Row> rows;
    int usedHeight = 0;
    std::unordered_map<std::uint64_t, AtlasGlyph> glyphs;
    int firstChanged = 0, endChanged = size;  // all: its texture may hold an earlier page

    /// The row that wastes least, or a new one. Null: no room.
    Row* RowFor(int width, int height) {
        Row* best = nullptr;
        for (Row& row : rows) {
            if (row.height < height || row.used + width > size) continue;
            if (!best || row.height < best->height) best = &row;
        }
        // Rounded up to a multiple of 4, so that glyphs of nearly the same height share a row: 21
        // becomes 24.
        const int newHeight = (height + 3) / 4 * 4;
        const bool roomForNew = usedHeight + newHeight <= size && width <= size;
        // An existing row may be up to a quarter higher than a new one. For a height of 21 a row
        // of 30 is still taken, one of 31 only when the page has no room for another.
        if (roomForNew && (!best || best->height > newHeight + newHeight / 4)) {
            rows.push_back({usedHeight, newHeight, 0});
            usedHeight += newHeight;
            return &rows.back();
        }
        return best;
    }

    const AtlasGlyph* Add(std::uint64_t key, const GlyphPicture& picture) {
        AtlasGlyph glyph;
        // A blank, or a glyph that could not be drawn, is stored as 0 × 0, so that it is found
        // next time instead of drawn again.
        if (picture.width > 0 && picture.height > 0) {
            const int width = picture.width + 2, height = picture.height + 2;
            Row* row = RowFor(width, height);
            // Nothing is stored yet, so the page stays as it was.
            if (!row) return nullptr;
            glyph = {.x = std::uint16_t(row->used),
                     .y = std::uint16_t(row->y),
                     .width = std::uint16_t(width),
                     .height = std::uint16_t(height),
                     .left = std::int16_t(picture.left - 1),
                     .bottom = std::int16_t(picture.top - picture.height - 1)};
            row->used += width;
            for (int y = 0; y < picture.height; ++y) {
                // Pictures run from the top and pages from the bottom, so the last picture row is
                // copied first. The ones added to the target leave the clear edge.
                const std::uint8_t* from =
                    picture.coverage + std::ptrdiff_t(picture.height - 1 - y) * picture.pitch;
                std::copy_n(from, picture.width,
                            &texels[std::size_t(glyph.y + 1 + y) * std::size_t(size) + glyph.x + 1]);
            }
            firstChanged = std::min(firstChanged, row->y);
            endChanged = std::max(endChanged, row->y + height);
        }
        // Entries of this map keep their address when others join.
        return &glyphs.emplace(key, glyph).first->second;
    }
};

GlyphAtlas::GlyphAtlas() {
    AddPage();
}
GlyphAtlas::~GlyphAtlas() = default;

const AtlasGlyph* GlyphAtlas::Find(int page, const Font& font, const GlyphLook& look) {
    Page& place = *m_Pages[page];
    const std::uint64_t key = KeyOf(font, look);
    const auto found = place.glyphs.find(key);
    return found != place.glyphs.end() ? &found->second : place.Add(key, PaintCoats(font.Draw(look), look));
}

int GlyphAtlas::AddPage() {
    // The count is taken before the page joins, so the first one has index 0 and the smaller size.
    m_Pages.push_back(std::make_unique<Page>(PageSize(PageCount())));
    return PageCount() - 1;
}

void GlyphAtlas::DropPage() {
    m_Pages.pop_back();
}

void GlyphAtlas::Trim() {
    // True only in the first Trim after a fresh start, when whatever stands on the pages was drawn
    // since then.
    const bool filledAtOnce = std::exchange(m_IsNew, false);
    if (PageCount() <= m_MostPages) return;
    if (filledAtOnce) {
        m_MostPages = PageCount() + 1;  // the screen needs them all: starting anew would only draw them again
        return;
    }
    // With the limit still at 3, a fourth page that came in a later frame leads here. The new
    // first page has number 0 again, so the generation must rise to mark older texture coordinates
    // as void.
    m_Pages.clear();
    AddPage();
    ++m_Generation;
    m_IsNew = true;
}

const std::uint8_t* GlyphAtlas::Texels(int page) const {
    return m_Pages[page]->texels.get();
}

GlyphAtlas::Rows GlyphAtlas::TakeChanges(int page) {
    Page& place = *m_Pages[page];
    // `size` and 0 make an empty range that the next Add widens with min and max. A new page
    // starts with the full range, so its first call answers all rows.
    const int first = std::exchange(place.firstChanged, place.size), end = std::exchange(place.endChanged, 0);
    return end > first ? Rows{first, end - first} : Rows{};
}

}  // namespace halcyon
