/*
 * Shapes a text once and keeps the running sum of its characters' widths, so that lines for a
 * given width and scale come from subtracting edges. Set has to run first, as even an empty text
 * needs its one edge. BreakLines then goes from line to line, asking LineEnd where each one stops
 * and LargestSize how high it is. The allowed break places are found when a line first proves too
 * long, and kept until the next Set.
 */
#include "engine/text/ShapedText.h"

#include <algorithm>

#include "engine/text/LineBreaks.h"

namespace halcyon {
namespace {

bool IsBlank(char32_t character) {
    return character == ' ' || character == 0x3000;
}

}  // namespace

void ShapedText::Set(std::string_view text, bool markup, float size, const FontStack& fonts) {
    ParseMarkup(text, markup, m_Marked);
    m_Size = size;
    m_Ascent = fonts.Primary().Ascent();
    m_Descent = fonts.Primary().Descent();
    m_BreakBefore.clear();
    m_Glyphs.clear();
    fonts.Shape(m_Marked.characters, m_Glyphs);

    // One entry more than there are characters, for the end of the text. Each width is stored one
    // place on, so the sum gives left edges: widths of 10 and 12 become 0, 10, 22.
    m_Edges.assign(m_Marked.characters.size() + 1, 0);
    SpanWalk look(m_Marked);
    for (const ShapedGlyph& glyph : m_Glyphs) {
        const TextSpan& span = look.At(int(glyph.character));
        // Marks without an advance get no growth in bold either, or LineEnd could part them from
        // their letter.
        const float growth = span.bold && glyph.advance > 0 ? Font::kBoldGrowth : 0;
        m_Edges[glyph.character + 1] += (glyph.advance + growth) * SizeOf(span);
    }
    for (std::size_t i = 1; i < m_Edges.size(); ++i)
        m_Edges[i] += m_Edges[i - 1];
}

ShapedText::Extent ShapedText::BreakLines(float width, float scale, float lineSpacing,
                                          std::vector<TextLine>* lines) const {
    const std::u32string& characters = m_Marked.characters;
    const int count = int(characters.size());
    if (lines) lines->clear();

    Extent extent;
    float previousHeight = 0;
    // Runs at least once, so an empty text has one line, and a line break at the end is followed
    // by an empty one.
    bool more = true;
    for (int first = 0; more;) {
        // Edges are unscaled, so the width is converted instead: 100 at scale 0.5 breaks like 200
        // at scale 1.
        const int end = LineEnd(first, width / scale, extent.wordSplit);
        const bool lineBreak = end < count && characters[end] == '\n';
        const int next = lineBreak ? end + 1 : end;
        int inkEnd = end;
        while (inkEnd > first && IsBlank(characters[inkEnd - 1]))
            --inkEnd;

        const float size = LargestSize(first, end) * scale;
        const TextLine line{.first = first,
                            .count = next - first,
                            .width = (Edge(inkEnd) - Edge(first)) * scale,
                            .ascent = m_Ascent * size,
                            .descent = m_Descent * size};
        extent.width = std::max(extent.width, line.width);
        // Spacing stretches each line but the last: three lines of 20 at 1.5 measure 30 + 30 + 20
        // = 80.
        extent.height += previousHeight * lineSpacing;
        previousHeight = line.ascent + line.descent;
        if (lines) lines->push_back(line);

        more = lineBreak || next < count;
        first = next;
    }
    extent.height += previousHeight;
    return extent;
}

/// The line break or the character that begins the next line. Blanks hang over the edge.
int ShapedText::LineEnd(int first, float width, bool& wordSplit) const {
    const std::u32string& characters = m_Marked.characters;
    const float limit = Edge(first) + width + kTolerance;
    int end = first;
    for (; end < int(characters.size()) && characters[end] != '\n'; ++end) {
        const bool takesRoom = Edge(end + 1) > Edge(end) && !IsBlank(characters[end]);
        // The first character is taken however narrow the line is; otherwise BreakLines would make
        // no headway.
        if (end == first || !takesRoom || Edge(end + 1) <= limit) continue;

        int cut = end;
        while (cut > first && !MayBreakBefore(cut))
            --cut;
        if (cut > first) return cut;
        // No break is allowed within the line, so the word is split before the character that is
        // too much.
        wordSplit = true;
        return end;
    }
    return end;
}

bool ShapedText::MayBreakBefore(int character) const {
    if (m_BreakBefore.empty()) FindLineBreaks(m_Marked.characters, m_BreakBefore);
    return m_BreakBefore[character];
}

float ShapedText::LargestSize(int first, int end) const {
    SpanWalk look(m_Marked);
    float largest = SizeOf(look.At(first));
    // Spans that begin inside the line; the one already in force at its start was counted above.
    for (const TextSpan& span : m_Marked.spans) {
        if (span.first > first && span.first < end) largest = std::max(largest, SizeOf(span));
    }
    return largest;
}

}  // namespace halcyon
