#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"

// Tags within texts: <color=#RRGGBB>, <color=#RRGGBBAA>, <size=24>, <b>, <i>, <link=id>, each closed by
// </name>, or at the end of the text. Whatever else stands in angle brackets is shown as it stands.
namespace halcyon {

/// The look of the characters from `first` on, up to the next span.
struct TextSpan {
    int first = 0;
    float size = 0;  ///< 0: the text's own
    Color32 color;   ///< counts when `colored`
    bool colored = false, bold = false, italic = false;
    int link = -1;  ///< into MarkedText::links
};

struct TextLink {
    std::string id;
    int first = 0, count = 0;  ///< its characters
};

struct MarkedText {
    std::u32string characters;    ///< without the tags
    std::vector<TextSpan> spans;  ///< at least one, the first from character 0
    std::vector<TextLink> links;
};

/// Finds the spans of characters that are asked for in rising order.
class SpanWalk {
public:
    explicit SpanWalk(const MarkedText& text) : m_Span(text.spans.data()), m_Last(&text.spans.back()) {}
    const TextSpan& At(int character) {
        while (m_Span != m_Last && m_Span[1].first <= character)
            ++m_Span;
        return *m_Span;
    }

private:
    const TextSpan *m_Span, *m_Last;
};

/// Fills `result` anew; its memory is used again. With `markup` off, tags are text like any other.
void ParseMarkup(std::string_view text, bool markup, MarkedText& result);

/// Makes a text typed by a player fit to stand within marked-up text: its tags show as they stand.
std::string EscapeMarkup(std::string_view text);

}  // namespace halcyon
