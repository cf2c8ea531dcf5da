/*
 * Holds a JSON value as a variant and writes it out as text. The variant's index decides the kind,
 * and the typed getters check it, so a wrong kind ends in an Error. The index operators and the
 * editing methods go through the same getters and inherit that check. Writing walks the tree
 * recursively and appends to one string.
 */
#include "engine/core/Json.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/core/Error.h"
#include "engine/core/Text.h"

namespace halcyon {
namespace {

// In the order of Json::Kind, whose values index this list.
constexpr std::array kKindNames{"null", "truth value", "whole number", "number", "text", "list", "object"};
const Json Null;

void AppendQuoted(std::string& out, std::string_view text) {
    // Bytes that are not UTF-8 are repaired by a trip through UTF-32. The second call relies on
    // that result being valid, or it would never end.
    if (!Text::IsUtf8(text)) return AppendQuoted(out, Text::FromUtf32(Text::ToUtf32(text)));
    constexpr std::string_view special = "\"\\\b\f\n\r\t", letters = "\"\\bfnrt", digits = "0123456789abcdef";
    out += '"';
    for (const char c : text) {
        if (const std::size_t found = special.find(c); found != std::string_view::npos)
            out.append({'\\', letters[found]});
        else if (static_cast<unsigned char>(c) < 0x20)
            out.append("\\u00").append({digits[c >> 4], digits[c & 15]});
        else
            out += c;
    }
    out += '"';
}

// The largest 64-bit integer has no exact double, so the upper test is "below 2 to the 63rd"
// instead. NaN fails the comparisons, and 2.5 fails the last one.
template <class Integer>
bool Holds(double number) {  // both limits are powers of two, so the comparison is exact
    return number >= double(std::numeric_limits<Integer>::min()) &&
           number < std::ldexp(1.0, std::numeric_limits<Integer>::digits) && std::trunc(number) == number;
}

}  // namespace

Json::Json() = default;
Json::Json(std::nullptr_t) {}
Json::Json(const char* text) : m_Value(std::string(text)) {}
Json::Json(std::string_view text) : m_Value(std::string(text)) {}
Json::Json(std::string text) : m_Value(std::move(text)) {}
Json::Json(const Json&) = default;
// Leaves the source null. A plain move would leave it with its old kind and unspecified content.
Json::Json(Json&& other) noexcept : m_Value(std::exchange(other.m_Value, std::monostate())) {}
// The argument is a finished value before the old content goes, so a value can be replaced by a
// part of itself, as in json = json["child"].
Json& Json::operator=(Json other) noexcept {
    m_Value.swap(other.m_Value);
    return *this;
}
Json::~Json() = default;
// Compares the stored types as well: the integer 1 and the number 1.0 differ. Objects are equal
// only with their members in the same order.
bool Json::operator==(const Json&) const = default;

Json Json::EmptyList() {
    Json json;
    json.m_Value = std::vector<Json>();
    return json;
}

Json Json::EmptyObject() {
    return OfMembers({});
}

// Takes the members as they come, without looking for repeated names; lookups would find only the
// first of them.
Json Json::OfMembers(std::vector<JsonMember> members) {
    Json json;
    json.m_Value = std::move(members);
    return json;
}

Json::Kind Json::GetKind() const {
    // One entry for each alternative of m_Value, in its order. Signed and unsigned integers are
    // two alternatives but one kind, so Integer stands here twice.
    constexpr std::array kinds{Kind::Null,   Kind::Bool, Kind::Integer, Kind::Integer,
                               Kind::Number, Kind::Text, Kind::List,    Kind::Object};
    return kinds[m_Value.index()];
}

// Never returns, which is why the getters can end with it.
void Json::ThrowWrongKind(Kind wanted) const {
    throw Error(std::string(kKindNames[int(wanted)]) + " expected, got " + kKindNames[int(GetKind())]);
}

bool Json::Bool() const {
    if (const bool* value = std::get_if<bool>(&m_Value)) return *value;
    ThrowWrongKind(Kind::Bool);
}

std::int64_t Json::Integer() const {
    if (const auto* value = std::get_if<std::int64_t>(&m_Value)) return *value;
    // A double passes if it is whole and in range: 3.0 gives 3, while 2.5 is an Error.
    if (const auto* value = std::get_if<double>(&m_Value); value && Holds<std::int64_t>(*value))
        return *value;
    ThrowWrongKind(Kind::Integer);
}

std::uint64_t Json::Unsigned() const {
    if (const auto* value = std::get_if<std::uint64_t>(&m_Value)) return *value;
    const std::int64_t value = Integer();
    if (value < 0) throw Error("A number from 0 on expected, got " + Text::From(value));
    return value;
}

double Json::Number() const {
    if (const auto* value = std::get_if<double>(&m_Value)) return *value;
    if (const auto* value = std::get_if<std::int64_t>(&m_Value)) return double(*value);
    if (const auto* value = std::get_if<std::uint64_t>(&m_Value)) return double(*value);
    ThrowWrongKind(Kind::Number);
}

const std::string& Json::Text() const {
    if (const auto* value = std::get_if<std::string>(&m_Value)) return *value;
    ThrowWrongKind(Kind::Text);
}

const std::vector<Json>& Json::Elements() const {
    if (const auto* value = std::get_if<std::vector<Json>>(&m_Value)) return *value;
    ThrowWrongKind(Kind::List);
}

const std::vector<JsonMember>& Json::Members() const {
    if (const auto* value = std::get_if<std::vector<JsonMember>>(&m_Value)) return *value;
    ThrowWrongKind(Kind::Object);
}

// Searches from the front, so the cost grows with the number of members. A missing name gives a
// shared null, and asking that null for a member in turn is an Error.
const Json& Json::operator[](std::string_view name) const {
    const auto& members = Members();
    const auto found = std::ranges::find(members, name, &JsonMember::name);
    return found == members.end() ? Null : found->value;
}

const Json& Json::operator[](std::size_t index) const {
    const auto& elements = Elements();
    return index < elements.size() ? elements[index] : Null;
}

// Even a mere look at a missing name through a non-const value adds it, as null. Adding may move
// the other members, so references taken earlier must not be used afterwards.
Json& Json::operator[](std::string_view name) {
    if (!*this) *this = EmptyObject();
    // The cast is sound because this object is not const; going through Members keeps the check of
    // the kind.
    auto& members = const_cast<std::vector<JsonMember>&>(Members());
    const auto found = std::ranges::find(members, name, &JsonMember::name);
    if (found != members.end()) return found->value;
    return members.emplace_back(JsonMember{std::string(name), {}}).value;
}

Json& Json::operator[](std::size_t index) {
    // A null does not become a list here: Elements throws for it before the index is compared.
    if (index >= Elements().size()) throw Error("The list has no element " + Text::From(index));
    return const_cast<Json&>(Elements()[index]);
}

// The element comes by value, so one from this same list is copied before the list grows and
// moves.
void Json::Add(Json element) {
    if (!*this) *this = EmptyList();
    const_cast<std::vector<Json>&>(Elements()).push_back(std::move(element));
}

// A name that is not there changes nothing; a value that is no object, null included, is an Error.
void Json::Remove(std::string_view name) {
    std::erase_if(const_cast<std::vector<JsonMember>&>(Members()),
                  [&](const JsonMember& member) { return member.name == name; });
}

std::string Json::Write() const {
    std::string text;
    AppendTo(text);
    return text;
}

void Json::AppendTo(std::string& text) const {
    switch (GetKind()) {
        case Kind::Null:
            text += "null";
            break;
        case Kind::Bool:
            text += Bool() ? "true" : "false";
            break;
        case Kind::Integer:
            // The alternative has to be asked for, as Integer would throw for a value stored as
            // unsigned.
            text += std::holds_alternative<std::uint64_t>(m_Value) ? Text::From(Unsigned())
                                                                   : Text::From(Integer());
            break;
        case Kind::Number:
            // JSON has no form for infinity or NaN.
            text += std::isfinite(Number()) ? Text::From(Number()) : "null";
            break;
        case Kind::Text:
            AppendQuoted(text, Text());
            break;
        case Kind::List:
            text += '[';
            for (const Json& element : Elements()) {
                // Compares addresses, not values, so a later element equal to the first still gets
                // its comma.
                if (&element != &Elements().front()) text += ',';
                element.AppendTo(text);
            }
            text += ']';
            break;
        case Kind::Object:
            text += '{';
            for (const JsonMember& member : Members()) {
                if (&member != &Members().front()) text += ',';
                AppendQuoted(text, member.name);
                text += ':';
                member.value.AppendTo(text);
            }
            text += '}';
            break;
    }
}

}  // namespace halcyon
