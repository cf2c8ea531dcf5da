#pragma once

#include <span>

#include "engine/core/Json.h"

namespace halcyon {

struct JsonField;

/// What a value from outside has to look like. Shapes are constants:
///
///     constexpr JsonField kPoint[] = {{"x", JsonShape::Int32}, {"tags", JsonShape::ListOf(kText)}};
///     Json point = JsonShape(kPoint).Convert(Json::Parse(R"({"X": "5", "z": 1})"));   // {"x":5,"tags":null}
class JsonShape {
public:
    enum Plain { Any, Bool, Int32, Int64, Text };

    constexpr JsonShape(Plain plain) : m_Plain(plain) {}
    template <std::size_t count>
    constexpr JsonShape(const JsonField (&fields)[count])
        : m_Form(Form::Record), m_Fields(fields), m_FieldCount(count) {}

    // The inner shape must outlast this one.
    static constexpr JsonShape ListOf(const JsonShape& element) { return {Form::List, element}; }
    static constexpr JsonShape MapOf(const JsonShape& value) { return {Form::Map, value}; }
    /// JSON inside a text.
    static constexpr JsonShape InText(const JsonShape& content) { return {Form::InText, content}; }

    /// A record finds its members without regard to case and drops those it does not know. What is missing or
    /// null is 0, false or null. Texts, numbers and truth values stand for each other where that is plain.
    /// Anything else is an Error that names the member and never quotes its value.
    Json Convert(const Json& value) const;

private:
    enum class Form { Plain, Record, List, Map, InText };
    constexpr JsonShape(Form form, const JsonShape& inner) : m_Form(form), m_Inner(&inner) {}
    Json ConvertPlain(const Json& value) const;
    Json ConvertRecord(const Json& value) const;

    Form m_Form = Form::Plain;
    Plain m_Plain = Any;
    const JsonShape* m_Inner = nullptr;
    const JsonField* m_Fields = nullptr;
    std::size_t m_FieldCount = 0;
};

struct JsonField {
    std::string_view name;
    JsonShape shape = JsonShape::Text;
};

/// As Json::Parse, for texts that may hold secrets: the Error quotes nothing of them.
Json ParseDiscreetly(std::string_view text);

}  // namespace halcyon
