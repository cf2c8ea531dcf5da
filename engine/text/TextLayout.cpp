/*
 * Turns a shaped text into textured quads within a box and answers where its characters are.
 * SetText shapes; Place then settles the scale, the lines, the characters and the glyphs in that
 * order, each step reading what the earlier ones stored. Line breaks are found in UI units, and
 * pixels matter only afterwards, when positions are rounded. Points, links and gaps are looked up
 * in the lines and characters of the last Place, so after SetText they need a new one.
 */
#include "engine/text/TextLayout.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Text.h"

namespace halcyon {
namespace {

// Pixels. Larger letters are drawn this large and stretched.
constexpr float kLargestGlyph = 256, kSmallestGlyph = 16;

// From this size on nobody sees whether a letter stands half a pixel off.
constexpr float kWholePixelSize = 32;

constexpr float kTolerance = ShapedText::kTolerance;

// Rounds to the nearest multiple of the step: 3.4 in steps of 0.25 becomes 3.5.
float RoundTo(float step, float value) {
    return std::round(value / step) * step;
}

struct FittedGlyph {
    GlyphLook look;
    float x, y;     // whole pixels
    float stretch;  // from drawn to shown pixels
};

/// Brings a glyph of a size in pixels from its exact spot on the baseline onto the pixels.
FittedGlyph FitToPixels(const ShapedGlyph& glyph, const TextSpan& span, float size, Vector2 spot,
                        float largest) {
    // What the limit takes away, the stretch gives back: a letter of 600 pixels is drawn at 256
    // and stretched by 600 / 256, about 2.34.
    const float drawnSize = std::clamp(size, 1.0f, largest);
    // Bold letters grow to both sides, and the marks on them move along.
    const float growth = !span.bold ? 0 : glyph.advance > 0 ? Font::kBoldGrowth / 2 : -Font::kBoldGrowth / 2;
    // Narrow letters stand on quarter pixels, so that their distances are even.
    const float step = glyph.wide || drawnSize >= kWholePixelSize ? 1 : 0.25f;
    // The whole part becomes the place and the rest a part of the look: 10.3 rounds to 10.25,
    // which is pixel 10 with quarter 1. Letters on whole pixels have quarter 0.
    const float x = RoundTo(step, spot.x + (glyph.x + growth) * size);
    return {.look = {.glyph = glyph.glyph,
                     .size = std::uint16_t(std::lround(drawnSize * 64)),
                     .quarter = std::uint8_t(Clamp01(x - std::floor(x)) * 4),
                     .bold = span.bold,
                     .italic = span.italic},
            .x = std::floor(x),
            .y = std::round(spot.y + glyph.y * size),
            .stretch = size / drawnSize};
}

Color32 ColorOf(const TextSpan& span, Color32 own) {
    if (!span.colored) return own;
    Color32 color = span.color;
    // Both alphas count, so fading the text fades tagged letters too: 128 and 128 give 128 * 128 /
    // 255 = 64.
    color.a = std::uint8_t(color.a * own.a / 255);
    return color;
}

}  // namespace

// Lines, characters and quads stay those of the former text until Place is called.
void TextLayout::SetText(std::string_view text, const TextStyle& style, const FontStack& fonts) {
    m_Style = style;
    m_Text.Set(text, style.markup, style.size, fonts);
}

// Without a limit, lines end at the text's own line breaks alone. The scale is 1, whatever Place
// may shrink later.
float TextLayout::PreferredWidth() const {
    return m_Text.BreakLines(ShapedText::kUnlimited, 1, m_Style.lineSpacing).width;
}

float TextLayout::PreferredHeight(float width) const {
    return m_Text.BreakLines(LineWidth(width), 1, m_Style.lineSpacing).height;
}

void TextLayout::Place(const Rect& box, float pixelsPerUnit, GlyphAtlas& atlas, float rim) {
    m_Rim = rim;
    // Written as a negation to catch NaN as well as zero and less, since the steps below divide by
    // this number.
    if (!(pixelsPerUnit > 0)) pixelsPerUnit = 1;  // a window without a size; the lines count all the same
    m_Scale = m_Style.overflow == TextOverflow::Shrink ? FittingScale(box) : 1;
    PlaceLines(box, pixelsPerUnit);
    PlaceCharacters(box, pixelsPerUnit);

    // A page that fills up leads to the next one; a text too large for a whole page gets coarser letters.
    m_Page = atlas.PageCount() - 1;
    // The newest page is tried first, as it may still have room. A failed try leaves half a set of
    // quads, which the next one clears.
    if (PlaceGlyphs(pixelsPerUnit, kLargestGlyph, atlas)) return;
    // Each further try starts on a new page, with letters of at most 256, 128, 64, 32 and 16
    // pixels. A page that failed is dropped before the next try; at 16 the loop ends whether or
    // not everything found room.
    for (float largest = kLargestGlyph;; largest /= 2) {
        m_Page = atlas.AddPage();
        if (PlaceGlyphs(pixelsPerUnit, largest, atlas) || largest <= kSmallestGlyph) return;
        atlas.DropPage();
    }
}

/// Tries sizes in steps of one unit; what fits at one size fits at all smaller ones.
float TextLayout::FittingScale(const Rect& box) const {
    if (m_Style.size <= m_Style.smallestSize) return 1;
    const auto fits = [&](int steps) {
        const float scale = (m_Style.size - float(steps)) / m_Style.size;
        const auto extent = m_Text.BreakLines(LineWidth(box.width), scale, m_Style.lineSpacing);
        // A split word counts as not fitting, so the text gets smaller before a word is torn
        // apart. Without wrapping, the width decides.
        return !extent.wordSplit && extent.width <= box.width + kTolerance &&
               extent.height <= box.height + kTolerance;
    };
    // Searches for the fewest steps that fit. From 24 down to 10 there are 14: if 17 is the
    // largest size that fits, steps 7, 3, 5 and 6 are tried and 7 remains, a scale of 17 / 24. If
    // nothing fits, the search ends at 14 without having tried it.
    int fewest = 0, most = int(m_Style.size - m_Style.smallestSize);
    while (fewest < most) {
        const int middle = (fewest + most) / 2;
        if (fits(middle))
            most = middle;
        else
            fewest = middle + 1;
    }
    return (m_Style.size - float(fewest)) / m_Style.size;
}

void TextLayout::PlaceLines(const Rect& box, float pixelsPerUnit) {
    float height = m_Text.BreakLines(LineWidth(box.width), m_Scale, m_Style.lineSpacing, &m_Lines).height;
    if (m_Style.overflow == TextOverflow::Cut) {
        // One line stays, however low the box. Besides the last line's height, the spacing below
        // the line before it goes: three lines of 20 at spacing 1.5 measure 80, and 80 - (20 + 20
        // * 0.5) = 50 is right for two.
        while (m_Lines.size() > 1 && height > box.height + kTolerance) {
            const TextLine& last = m_Lines.back();
            const TextLine& previous = m_Lines[m_Lines.size() - 2];
            height -=
                last.ascent + last.descent + (previous.ascent + previous.descent) * (m_Style.lineSpacing - 1);
            m_Lines.pop_back();
        }
    }

    const float pixel = 1 / pixelsPerUnit;
    // Alignments count as 0, 1 and 2 halves of the free room: a text of 40 in the middle of a box
    // of 100 begins 30 below its top. If the text is higher than the box, the room is negative and
    // a middle text sticks out at both ends.
    float top = box.Top() - (box.height - height) * float(m_Style.vertical) / 2;
    for (TextLine& line : m_Lines) {
        line.x = RoundTo(pixel, box.x + (box.width - line.width) * float(m_Style.horizontal) / 2);
        // The rounded value is stored but `top` goes on unrounded, so rounding errors don't add up
        // from line to line.
        line.baseline = RoundTo(pixel, top - line.ascent);
        top -= (line.ascent + line.descent) * m_Style.lineSpacing;
    }
}

void TextLayout::PlaceCharacters(const Rect& box, float pixelsPerUnit) {
    // Starts with line -1 for each character; those of lines that were cut away are not visited
    // below and keep it.
    m_Characters.assign(m_Text.Marked().characters.size(), {});
    const float pixel = 1 / pixelsPerUnit;  // lines were moved by up to a half
    const bool cutSides = m_Style.overflow == TextOverflow::Cut && !m_Style.wrap;
    for (std::size_t n = 0; n < m_Lines.size(); ++n) {
        const TextLine& line = m_Lines[n];
        for (int i = line.first; i < line.first + line.count; ++i) {
            TextCharacter& character = m_Characters[i];
            character.x = line.x + (m_Text.Edge(i) - m_Text.Edge(line.first)) * m_Scale;
            character.advance = (m_Text.Edge(i + 1) - m_Text.Edge(i)) * m_Scale;
            const float right = character.x + character.advance;
            const bool inside = character.x >= box.x - pixel && right <= box.Right() + pixel;
            // Characters are cut whole: one that crosses a side of the box is left out, not
            // clipped.
            if (inside || !cutSides) character.line = int(n);
        }
    }
}

// Walks characters and glyphs side by side, which needs the glyphs in the order of their
// characters; a character may have several or none. Returns false as soon as the page has no room
// for a glyph, and Place then begins again elsewhere.
bool TextLayout::PlaceGlyphs(float pixelsPerUnit, float largestGlyph, GlyphAtlas& atlas) {
    m_Quads.clear();
    m_Rims.clear();
    const float pixel = 1 / pixelsPerUnit;
    const float texel = 1.0f / float(GlyphAtlas::PageSize(m_Page));
    SpanWalk look(m_Text.Marked());
    auto glyph = m_Text.Glyphs().begin();
    const auto end = m_Text.Glyphs().end();

    for (int i = 0; i < int(m_Characters.size()); ++i) {
        TextCharacter& character = m_Characters[i];
        character.firstQuad = int(m_Quads.size());
        float pen = character.x;
        for (; glyph != end && int(glyph->character) == i; ++glyph) {
            // The glyphs of cut characters are still stepped over, or the two walks would fall out
            // of step.
            if (character.line < 0) continue;
            const TextSpan& span = look.At(i);
            const float size = m_Text.SizeOf(span) * m_Scale;
            const Vector2 spot = Vector2{pen, m_Lines[character.line].baseline} * pixelsPerUnit;
            const FittedGlyph fitted = FitToPixels(*glyph, span, size * pixelsPerUnit, spot, largestGlyph);
            pen += glyph->advance * size;

            const auto add = [&](std::vector<TextQuad>& quads, const GlyphLook& drawn) {
                const AtlasGlyph* found = atlas.Find(m_Page, *glyph->font, drawn);
                // Null means no room and ends the try. A glyph of width 0 has nothing to draw: it
                // succeeds without a quad.
                if (!found || found->width == 0) return bool(found);
                // From drawn pixels to UI units: at 2 pixels per unit, 12 unstretched pixels cover
                // 6 units.
                const float stretch = fitted.stretch * pixel;
                quads.push_back({.place = {fitted.x * pixel + found->left * stretch,
                                           fitted.y * pixel + found->bottom * stretch, found->width * stretch,
                                           found->height * stretch},
                                 .texture = {found->x * texel, found->y * texel, found->width * texel,
                                             found->height * texel},
                                 .color = ColorOf(span, m_Style.color),
                                 .character = i});
                return true;
            };
            GlyphLook letter = fitted.look, rim = fitted.look;
            letter.dense = m_Rim > 0;  // after one coat, the rim would darken thin strokes
            if (!add(m_Quads, letter)) return false;
            if (!letter.dense) continue;
            // In quarters of a drawn pixel, held between 1 and 255 to fit 8 bits. A rim of 1.5
            // units at 2 pixels per unit is 3 pixels, thus 12; a stretch of 2 would halve that.
            rim.rim = std::uint8_t(
                std::max(1.0f, std::min(255.0f, std::round(m_Rim * pixelsPerUnit / fitted.stretch * 4))));
            if (!add(m_Rims, rim)) return false;
        }
        character.visible = int(m_Quads.size()) > character.firstQuad;
    }
    return true;
}

void TextLayout::SetColor(Color32 color) {
    m_Style.color = color;
    if (m_Quads.empty()) return;  // nothing may have been shaped yet
    for (std::vector<TextQuad>* quads : {&m_Quads, &m_Rims}) {
        // A walk goes forward only, so each list gets its own. Both lists hold their quads in
        // rising order of characters.
        SpanWalk look(m_Text.Marked());
        for (TextQuad& quad : *quads)
            quad.color = ColorOf(look.At(quad.character), color);
    }
}

// The count may reach past the end of the text and is then shortened; `first` must not exceed the
// text's length.
std::string TextLayout::CharactersAsText(int first, int count) const {
    const std::u32string& characters = m_Text.Marked().characters;
    return Text::FromUtf32(std::u32string_view(characters).substr(first, count));
}

/// The line at that height; above and below the text the first and last one.
int TextLayout::LineAt(float y) const {
    // y falls from line to line. A point in the space between two lines goes to the lower one.
    // Without lines the result is 0 as well, so callers check for that first.
    int line = 0;
    while (line + 1 < int(m_Lines.size()) && y < m_Lines[line].baseline - m_Lines[line].descent)
        ++line;
    return line;
}

int TextLayout::CharacterAt(Vector2 point) const {
    if (m_Lines.empty()) return -1;
    const TextLine& line = m_Lines[LineAt(point.y)];
    // LineAt gives a line for points far above or below too; this sorts them out.
    if (point.y < line.baseline - line.descent || point.y >= line.baseline + line.ascent) return -1;
    for (int i = line.first; i < line.first + line.count; ++i) {
        const TextCharacter& character = m_Characters[i];
        // The right edge belongs to the next character. Marks without an advance are thus passed
        // over in favour of their letter.
        if (point.x >= character.x && point.x < character.x + character.advance) return i;
    }
    return -1;
}

// The result points into the text held here and lasts until the next SetText.
const TextLink* TextLayout::LinkAt(Vector2 point) const {
    const int character = CharacterAt(point);
    if (character < 0) return nullptr;
    const int link = SpanWalk(m_Text.Marked()).At(character).link;
    return link < 0 ? nullptr : &m_Text.Marked().links[link];
}

int TextLayout::GapNear(Vector2 point) const {
    if (m_Lines.empty()) return 0;
    const TextLine& line = m_Lines[LineAt(point.y)];
    // The gap after the last character belongs to the next line, if there is one.
    const int last = &line == &m_Lines.back() ? line.first + line.count : line.first + line.count - 1;
    int nearest = line.first;
    for (int gap = line.first; gap <= last; ++gap) {
        // No caret between a letter and the marks on it.
        if (gap > line.first && gap < last && m_Characters[gap].advance == 0) continue;
        // On a tie the earlier gap wins.
        if (std::abs(GapPosition(gap).x - point.x) < std::abs(GapPosition(nearest).x - point.x))
            nearest = gap;
    }
    return nearest;
}

Vector2 TextLayout::GapPosition(int gap) const {
    if (m_Lines.empty()) return {};
    const TextLine* line = &m_Lines.back();
    float x = line->x;
    if (gap < int(m_Characters.size())) {
        // Cut characters have line -1, which must not become an index.
        line = &m_Lines[std::max(0, m_Characters[gap].line)];
        x = m_Characters[gap].x;
    } else if (line->count > 0) {
        // The gap at the end of the text has no character of its own and stands at the right edge
        // of the last one.
        const TextCharacter& last = m_Characters[line->first + line->count - 1];
        x = last.x + last.advance;
    }
    return {x, line->baseline - line->descent};
}

}  // namespace halcyon
