#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace halcyon {

struct JsonMember;

/// A JSON value. Members keep their order, integers are exact to 64 bits.
///
///     Json json = Json::Parse(text);
///     for (const JsonMember& member : json["sizes"].Members()) Add(member.name, member.value.Number());
class Json {
public:
    enum class Kind { Null, Bool, Integer, Number, Text, List, Object };

    Json();
    Json(std::nullptr_t);
    template <std::integral T>
    Json(T value) : Json() {
        if constexpr (std::is_same_v<T, bool>)
            Store(value);
        else if (std::in_range<std::int64_t>(value))
            Store(std::int64_t(value));
        else
            Store(std::uint64_t(value));
    }
    Json(std::floating_point auto value) : Json() { Store(double(value)); }
    Json(const char* text);
    Json(std::string_view text);
    Json(std::string text);
    static Json EmptyList();
    static Json EmptyObject();
    static Json OfMembers(std::vector<JsonMember> members);  ///< an object; no name may come twice

    Json(const Json&);
    Json(Json&&) noexcept;
    Json& operator=(Json) noexcept;
    ~Json();

    /// What is wrong is thrown as an Error with line and column, behind `source`, the name of file or sender.
    static Json Parse(std::string_view text, std::string_view source = "JSON");
    std::string Write() const;  ///< on one line, without blanks

    Kind GetKind() const;
    explicit operator bool() const { return GetKind() != Kind::Null; }

    // Another kind than the one asked for is an Error that names both. Numbers convert where nothing is lost.
    bool Bool() const;
    std::int64_t Integer() const;
    std::uint64_t Unsigned() const;
    double Number() const;
    const std::string& Text() const;
    const std::vector<Json>& Elements() const;
    const std::vector<JsonMember>& Members() const;

    const Json& operator[](std::string_view name) const;  ///< null where there is no such member
    const Json& operator[](std::size_t index) const;      ///< null behind the end

    Json& operator[](std::string_view name);  ///< adds the member; a null becomes an object
    Json& operator[](std::size_t index);      ///< an Error behind the end
    void Add(Json element);                   ///< a null becomes a list
    void Remove(std::string_view name);

    bool operator==(const Json&) const;

private:
    template <class Scalar>
    void Store(Scalar value) {
        m_Value = value;
    }
    void AppendTo(std::string& text) const;
    [[noreturn]] void ThrowWrongKind(Kind wanted) const;

    // Unsigned integers only where no signed one will do.
    std::variant<std::monostate, bool, std::int64_t, std::uint64_t, double, std::string, std::vector<Json>,
                 std::vector<JsonMember>>
        m_Value;
};

struct JsonMember {
    std::string name;
    Json value;
    bool operator==(const JsonMember&) const = default;
};

}  // namespace halcyon
