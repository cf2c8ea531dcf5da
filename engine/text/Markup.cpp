/*
 * Turns marked-up text into plain characters, spans of one look and a list of links. ParseMarkup
 * takes either a whole tag or one character off the front until nothing is left; what is no valid
 * tag is shown as it stands. Parser keeps the open tags with the look before each, so that a
 * closing tag can restore it. Spans store only where they begin, so the lengths of links are added
 * up in a second pass. The list of open tags is shared within a thread, which allows one Parser at
 * a time.
 */
#include "engine/text/Markup.h"

#include <cstdint>
#include <optional>

#include "engine/core/Text.h"

namespace halcyon {
namespace {

// A "<" followed by this invisible character opens no tag.
constexpr std::string_view kEscape = "\u2060";

constexpr std::size_t kLongestTag = 256;  // bounds the search for the end of each "<"

// Control characters keep their place in the count, but no font has a picture of them.
char32_t Shown(char32_t character) {
    if (character == '\t') return ' ';
    const bool control = character < 0x20 || (character >= 0x7F && character < 0xA0);
    return control && character != '\n' ? U'\u2060' : character;
}

bool SetColor(std::string_view value, TextSpan& look, MarkedText&) {
    const std::optional<Color32> color = Text::TryParseColor(value);
    if (!color) return false;
    look.color = *color;
    return look.colored = true;
}

bool SetSize(std::string_view value, TextSpan& look, MarkedText&) {
    const std::optional<float> size = Text::TryParse<float>(value);
    // Put as a negation so that a NaN, for which both comparisons are false, is refused too.
    if (!size || !(*size > 0 && *size <= 1000)) return false;
    look.size = *size;
    return true;
}

bool SetLink(std::string_view value, TextSpan& look, MarkedText& result) {
    if (value.empty()) return false;
    // One pair of quotes is taken off; a single quote sign alone stays as the value.
    if (value.size() > 1 && value.front() == '"' && value.back() == '"')
        value = value.substr(1, value.size() - 2);
    // The span refers to its link by index, which is the place the next line fills. The count
    // stays 0 until ParseMarkup adds it up.
    look.link = int(result.links.size());
    result.links.push_back({std::string(value), int(result.characters.size()), 0});
    return true;
}

struct Tag {
    std::string_view name;
    bool (*open)(std::string_view value, TextSpan& look, MarkedText& result);  // false: no such value
    void (*close)(TextSpan& look, const TextSpan& before);
};

// Each `close` restores only the fields of its own tag, so tags may cross: closing "b" leaves an
// "i" opened inside it in force. "b" and "i" take no value: with one, `open` sets the field to
// false and thereby answers false.
constexpr Tag kTags[] = {
    {"color", SetColor,
     [](TextSpan& look, const TextSpan& before) {
         look.color = before.color, look.colored = before.colored;
     }},
    {"size", SetSize, [](TextSpan& look, const TextSpan& before) { look.size = before.size; }},
    {"b", [](std::string_view value, TextSpan& look, MarkedText&) { return look.bold = value.empty(); },
     [](TextSpan& look, const TextSpan& before) { look.bold = before.bold; }},
    {"i", [](std::string_view value, TextSpan& look, MarkedText&) { return look.italic = value.empty(); },
     [](TextSpan& look, const TextSpan& before) { look.italic = before.italic; }},
    {"link", SetLink, [](TextSpan& look, const TextSpan& before) { look.link = before.link; }},
};

class Parser {
public:
    // Tags left open by the text before must not be closed by this one.
    explicit Parser(MarkedText& result) : m_Result(result) { s_Open.clear(); }

    /// Takes a tag off the front of `rest`, if one stands there.
    bool TakeTag(std::string_view& rest) {
        // Counts on `rest` beginning with "<". For "<b>" the end is 2 and the inside "b".
        const std::size_t end = rest.substr(0, kLongestTag).find('>');
        if (end == std::string_view::npos) return false;
        const std::string_view inside = rest.substr(1, end - 1);
        // On failure `rest` is untouched, and the caller shows the "<" as a character.
        if (!(inside.starts_with('/') ? Close(inside.substr(1)) : Open(inside))) return false;
        rest.remove_prefix(end + 1);
        return true;
    }

private:
    struct OpenTag {
        const Tag* tag;
        TextSpan before;
    };

    bool Open(std::string_view inside) {
        const std::size_t equals = inside.find('=');
        const std::string_view value = equals == std::string_view::npos ? "" : inside.substr(equals + 1);
        for (const Tag& tag : kTags) {
            if (tag.name != inside.substr(0, equals)) continue;
            const TextSpan before = m_Result.spans.back();
            // Changes go into a copy, so a refused value leaves the spans alone.
            TextSpan look = before;
            if (!tag.open(value, look, m_Result)) return false;
            s_Open.push_back({&tag, before});
            Apply(look);
            return true;
        }
        return false;
    }

    /// Closes the last open tag of that name, wherever others opened since stand.
    bool Close(std::string_view name) {
        for (auto open = s_Open.rbegin(); open != s_Open.rend(); ++open) {
            if (open->tag->name != name) continue;
            TextSpan look = m_Result.spans.back();
            open->tag->close(look, open->before);
            // A reverse iterator's base stands one element further on, so the step is needed to
            // erase the tag just found.
            s_Open.erase(std::next(open).base());
            Apply(look);
            return true;
        }
        return false;
    }

    void Apply(TextSpan look) {
        look.first = int(m_Result.characters.size());
        // A span without characters is replaced: "<b><i>x" ends up with one span, not three. So
        // the starts keep rising and the list is not left empty, which the calls of back() rely
        // on. `look` comes by value because the last span goes away here.
        if (m_Result.spans.back().first == look.first) m_Result.spans.pop_back();
        m_Result.spans.push_back(look);
    }

    MarkedText& m_Result;
    static thread_local std::vector<OpenTag> s_Open;  // kept for its memory
};

thread_local std::vector<Parser::OpenTag> Parser::s_Open;

}  // namespace

void ParseMarkup(std::string_view text, bool markup, MarkedText& result) {
    result.characters.clear();
    // One plain span from the start, since the parser builds on the last one.
    result.spans.assign(1, {});
    result.links.clear();

    Parser parser(result);
    while (!text.empty()) {
        if (markup && text.front() == '<' && parser.TakeTag(text)) continue;
        const char32_t character = Text::TakeCharacter(text);
        result.characters += Shown(character);
        // The escape has done its work and is dropped, so it takes no place in the count. Without
        // markup it stays in the text.
        if (markup && character == '<' && text.starts_with(kEscape)) text.remove_prefix(kEscape.size());
    }

    // Other tags can split a link: in "<link=a>x<b>y</b></link>" two spans of one character each
    // carry it, and its count becomes 2.
    for (std::size_t i = 0; i < result.spans.size(); ++i) {
        const TextSpan& span = result.spans[i];
        const int end =
            i + 1 < result.spans.size() ? result.spans[i + 1].first : int(result.characters.size());
        if (span.link >= 0) result.links[span.link].count += end - span.first;
    }
}

// ParseMarkup with markup on gives the text back with each "<" shown. Going byte by byte is
// enough, as in UTF-8 that byte is no part of a longer character.
std::string EscapeMarkup(std::string_view text) {
    std::string result;
    for (char c : text) {
        result += c;
        if (c == '<') result += kEscape;
    }
    return result;
}

}  // namespace halcyon
