/*
 * Checks the parser by writing its result back as one readable string, in which each new span
 * shows its look in brackets. One test goes through valid, overlapping and malformed tags; the
 * other makes sure that typed text keeps its tags as characters, with markup off or after
 * escaping.
 */
#include "engine/text/Markup.h"

#include <gtest/gtest.h>

#include "engine/core/Text.h"

namespace halcyon {
namespace {

/// The characters, each change of look written before them: red and alpha, size, bold, italic, link.
std::string Describe(const MarkedText& text) {
    std::string result;
    for (std::size_t i = 0; i < text.spans.size(); ++i) {
        const TextSpan& span = text.spans[i];
        // A span has no length of its own: it ends where the next begins, the last one at the end
        // of the text.
        const std::size_t end = i + 1 < text.spans.size() ? text.spans[i + 1].first : text.characters.size();
        // The first span gets no brackets, so a text without tags is described by itself and can
        // be compared directly.
        if (i > 0) result += '[';
        if (span.colored) result += "c" + std::to_string(span.color.r) + "," + std::to_string(span.color.a);
        if (span.size > 0) result += "s" + Text::From(span.size);
        if (span.bold) result += "b";
        if (span.italic) result += "i";
        if (span.link >= 0) result += "@" + text.links[span.link].id;
        if (i > 0) result += ']';
        result += Text::FromUtf32(std::u32string_view(text.characters).substr(span.first, end - span.first));
    }
    return result;
}

// Closing one tag leaves the others open, even when they overlap, and closing an inner size brings
// back the outer one. In the last case \xff gives one replacement character and the broken-off
// sequence \xe4\xbd another.
TEST(Markup, TagsChangeTheLookAndAllElseIsShown) {
    const struct {
        const char *text, *expected;
    } cases[]{
        {"", ""},
        {"a<color=#ff0000>b</color>c", "a[c255,255]b[]c"},
        {"x<color=#8DF6FF80>y", "x[c141,128]y"},
        {"x<color=#ffc054><size=24>12</size></color> y", "x[c255,255s24]12[] y"},
        {"x<b>y<i>z</b>w</i>v", "x[b]y[bi]z[i]w[]v"},
        {"x<size=10>a<size=20>b</size>c</size>d", "x[s10]a[s20]b[s10]c[]d"},
        {"x<link=shop 7>y</link>z<link=\"a\">w</link>", "x[@shop 7]y[]z[@a]w[]"},
        {"<Hero> 1 < 2 > 0 </color> <", "<Hero> 1 < 2 > 0 </color> <"},
        {"<color=red>a<size=-1><size=nan><color=#12345g><b=1><link=>",
         "<color=red>a<size=-1><size=nan><color=#12345g><b=1><link=>"},
        {"<<b>a", "<[b]a"},
        {"tab\tend\x07", "tab end\u2060"},
        {"bad \xff\xe4\xbd", "bad \uFFFD\uFFFD"},
    };
    // Shared by all cases, so anything ParseMarkup failed to clear would show in the next one.
    MarkedText text;
    for (const auto& [source, expected] : cases) {
        ParseMarkup(source, true, text);
        EXPECT_EQ(Describe(text), expected) << source;
    }
}

TEST(Markup, TypedTextKeepsItsBrackets) {
    const std::string typed = "<b>Rex</b> <size=90>";
    MarkedText text;
    ParseMarkup(typed, false, text);
    EXPECT_EQ(Describe(text), typed);
    // The escaped text stands inside a real tag, which must still colour it and end after it.
    ParseMarkup("x<color=#ff0000>" + EscapeMarkup(typed) + "</color>!", true, text);
    EXPECT_EQ(Describe(text), "x[c255,255]" + typed + "[]!");
}

}  // namespace
}  // namespace halcyon
