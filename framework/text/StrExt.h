#pragma once

#include <array>
#include <concepts>
#include <string>
#include <string_view>

#include "engine/object/Type.h"

namespace halcyon {

/// Fills the placeholders of asset paths, titles and other short patterns. Allocates only the finished text.
///
///     {0} to {3}   an argument; one that was not given is 0, any other letter writes nothing
///     {0:000}      whole numbers, and the whole part of decimals, have three digits at least
///     {0:X} {0:X4} upper-case hexadecimal, with four digits at least
///     {0:.00}      two decimals, halves away from zero; {0} has five
///     {{           one brace; a single } stays
///
/// Other letters behind the colon mean nothing. A placeholder without an end is an Error.
class StrExt {
    HALCYON_PLAIN(StrExt)

    class Argument {
    public:
        enum Kind : std::uint8_t { Signed, Unsigned, Decimal, Text, Other, Missing };

        Argument() : bits(0) {}
        template <std::integral T>
        requires(!std::same_as<T, bool>) Argument(T number)
            : kind(std::is_signed_v<T> ? Signed : Unsigned), bits(std::uint64_t(number)) {}
        template <std::floating_point T>
        Argument(T number) : kind(Decimal), number(number) {}
        Argument(std::string_view text) : kind(Text), text(text) {}
        Argument(const std::string& text) : Argument(std::string_view(text)) {}
        Argument(const char* text) : Argument(std::string_view(text)) {}
        /// Of the kinds that a script hands in. Other kinds than numbers and texts write nothing; nothing is
        /// an Error.
        static Argument From(const Value& value);

        Kind kind = Signed;
        union {
            std::uint64_t bits;
            double number;
            std::string_view text;
        };
    };

    template <class... A>
    requires(sizeof...(A) >= 1 && sizeof...(A) <= 4) static std::string
        Format(std::string_view format, const A&... arguments) {
        return Fill(format, {Argument(arguments)...});
    }

private:
    static std::string Fill(std::string_view format, const std::array<Argument, 4>& arguments);
};

}  // namespace halcyon
