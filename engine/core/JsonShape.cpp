/*
 * Rebuilds a value from outside so that it matches a constant shape, descending through records,
 * lists, maps and JSON held in texts until it reaches plain values. Convert picks the branch by
 * form, and the inner shapes come back to it for each element. Errors climb the same path, each
 * record putting its field's name in front.
 */
#include "engine/core/JsonShape.h"

#include "engine/core/Error.h"
#include "engine/core/Text.h"

namespace halcyon {
namespace {

/// Of a number or a truth value that may have come as a text.
template <class T, class Read>
T Loosely(const Json& value, Read read) {
    if (!value) return {};
    // A text that doesn't parse as T falls through to the strict reader, as any other kind does.
    if (value.GetKind() == Json::Kind::Text)
        if (const auto parsed = Text::TryParse<T>(value.Text())) return *parsed;
    return (value.*read)();
}

}  // namespace

Json ParseDiscreetly(std::string_view text) {
    try {
        return Json::Parse(text);
    } catch (const Error&) {
        // The parser's message is dropped because it can quote the text.
        throw Error("The text is not JSON");
    }
}

Json JsonShape::Convert(const Json& value) const {
    // Plain shapes come before the null test because for them null may become 0 or false. For the
    // other forms null stays null, so a null record doesn't turn into one full of defaults.
    if (m_Form == Form::Plain) return ConvertPlain(value);
    if (!value) return {};
    if (m_Form == Form::Record) return ConvertRecord(value);
    // An empty text counts as null instead of failing to parse.
    if (m_Form == Form::InText)
        return value.Text().empty() ? Json() : m_Inner->Convert(ParseDiscreetly(value.Text()));
    if (m_Form == Form::List) {
        Json list = Json::EmptyList();
        for (const Json& element : value.Elements())
            list.Add(m_Inner->Convert(element));
        return list;
    }
    std::vector<JsonMember> members;
    for (const JsonMember& member : value.Members())
        members.push_back({member.name, m_Inner->Convert(member.value)});
    return Json::OfMembers(std::move(members));
}

Json JsonShape::ConvertPlain(const Json& value) const {
    if (m_Plain == Any) return value;
    if (m_Plain == Bool)
        return value.GetKind() == Json::Kind::Integer ? value.Number() != 0
                                                      : Loosely<bool>(value, &Json::Bool);
    if (m_Plain == Text) {
        if (!value) return {};
        // Relies on the order of the kinds: those before Text are written out as JSON, so the
        // number 5 becomes "5".
        return value.GetKind() < Json::Kind::Text ? value.Write() : value.Text();
    }
    const auto number = Loosely<std::int64_t>(value, &Json::Integer);
    // 3000000000 fits Int64 but is an Error for Int32, rather than being cut off.
    if (m_Plain == Int32 && !std::in_range<std::int32_t>(number)) throw Error("the number is too large");
    return number;
}

Json JsonShape::ConvertRecord(const Json& value) const {
    const std::vector<JsonMember>& given = value.Members();
    const Json missing;
    std::vector<JsonMember> members;
    // The result follows the order of the shape's fields, not that of the input. If several
    // members differ only in case, the last one counts.
    for (const JsonField& field : std::span(m_Fields, m_FieldCount)) {
        const Json* found = &missing;
        for (const JsonMember& member : given)
            if (halcyon::Text::EqualIgnoringCase(member.name, field.name)) found = &member.value;
        try {
            Json converted = field.shape.Convert(*found);
            members.push_back({std::string(field.name), std::move(converted)});
        } catch (const Error& error) {
            // Nested records build a path this way, such as "a: b: the number is too large".
            throw Error(std::string(field.name) + ": " + error.Message());
        }
    }
    return Json::OfMembers(std::move(members));
}

}  // namespace halcyon
