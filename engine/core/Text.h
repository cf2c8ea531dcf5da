#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"

// Texts are UTF-8. Numbers look the same in every locale.
namespace halcyon::Text {

// ---- The text form of a value ----

std::string FromInteger(std::int64_t value);
std::string FromInteger(std::uint64_t value);
std::string From(float value);  ///< the shortest text that reads back the same: "0.1", "5"
std::string From(double value);
std::string From(Vector2 value);  ///< "(1.00, 2.50)"
std::string From(Vector3 value);
std::string From(Vector4 value);
std::string From(Quaternion value);
std::string From(Color value);
template <std::integral T>
std::string From(T value) {  ///< "-7", "True"
    if constexpr (std::is_same_v<T, bool>)
        return value ? "True" : "False";
    else if constexpr (std::is_signed_v<T>)
        return FromInteger(std::int64_t{value});
    else
        return FromInteger(std::uint64_t{value});
}

std::string Fixed(double value, int decimals);  ///< "1.50" for two decimals; halves to even

// ---- Reading a value ----

/// Reads the whole text, blanks around it aside. Out of range is a failure, and so is a minus for an unsigned
/// kind. T: bool (any letter case), a 32- or 64-bit integer, float or double.
template <class T>
std::optional<T> TryParse(std::string_view text);

/// The same; a failure is an Error that quotes the text.
template <class T>
T Parse(std::string_view text);

/// "#RRGGBB" or "#RRGGBBAA".
std::optional<Color32> TryParseColor(std::string_view text);

// ---- Parts of texts ----

/// Keeps empty parts. The parts point into `text`.
std::vector<std::string_view> Split(std::string_view text, std::string_view separator);
template <std::same_as<std::string> Temporary>
void Split(Temporary&& text, std::string_view separator) = delete;

std::string Join(std::span<const std::string> parts, std::string_view separator);
std::string_view Trim(std::string_view text);
std::string Replace(std::string_view text, std::string_view what, std::string_view with);
std::string ToLower(std::string_view text);  ///< the letters A to Z
std::string ToUpper(std::string_view text);
bool EqualIgnoringCase(std::string_view a, std::string_view b);

// ---- Characters. What is not UTF-8 reads as U+FFFD. ----

/// Takes the first character off a text that is not empty. `isValid` turns false where it is not UTF-8.
char32_t TakeCharacter(std::string_view& text, bool* isValid = nullptr);
bool IsUtf8(std::string_view text);
std::u16string ToUtf16(std::string_view text);
std::u32string ToUtf32(std::string_view text);
std::string FromUtf32(std::u32string_view text);

}  // namespace halcyon::Text
