#pragma once

#include <limits>
#include <string_view>
#include <vector>

#include "engine/text/FontStack.h"
#include "engine/text/Markup.h"

namespace halcyon {

struct TextLine {
    int first = 0, count = 0;  ///< its characters, blanks and line break at its end included
    float x = 0, width = 0;    ///< without those
    float baseline = 0, ascent = 0, descent = 0;
};

/// A text's glyphs and the widths of its characters, which give lines for any width without shaping again.
class ShapedText {
public:
    static constexpr float kUnlimited = std::numeric_limits<float>::infinity();
    /// A box of the measured size holds the text, whatever was added to the numbers on the way.
    static constexpr float kTolerance = 0.01f;

    void Set(std::string_view text, bool markup, float size, const FontStack& fonts);

    const MarkedText& Marked() const { return m_Marked; }
    const std::vector<ShapedGlyph>& Glyphs() const { return m_Glyphs; }
    float SizeOf(const TextSpan& span) const { return span.size > 0 ? span.size : m_Size; }

    /// Where a character begins, if all stood on one line. The text's length gives the end.
    float Edge(int character) const { return m_Edges[character]; }

    struct Extent {
        float width = 0, height = 0;
        bool wordSplit = false;  ///< a word was longer than a line
    };
    /// Breaks the text drawn at `scale` into lines, with everything in them but their place, and measures it.
    Extent BreakLines(float width, float scale, float lineSpacing,
                      std::vector<TextLine>* lines = nullptr) const;

private:
    int LineEnd(int first, float width, bool& wordSplit) const;
    bool MayBreakBefore(int character) const;
    float LargestSize(int first, int end) const;

    MarkedText m_Marked;
    float m_Size = 0, m_Ascent = 0, m_Descent = 0;  // the latter of the primary font, in ems
    std::vector<ShapedGlyph> m_Glyphs;
    std::vector<float> m_Edges;
    mutable std::vector<bool> m_BreakBefore;  // empty until the first line that is too long
};

}  // namespace halcyon
