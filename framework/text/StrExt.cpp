/*
 * Turns a pattern with numbered placeholders into finished text. Fill walks the format once,
 * copies plain text as it stands and, for a placeholder with a known position, has ReadOptions
 * read what follows the colon and Write add the argument by its kind. WriteDecimal scales a number
 * to a whole one, so that WriteDigits can write its two parts. Script values become the same
 * arguments through Argument::From.
 */
#include "framework/text/StrExt.h"

#include <cmath>

#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {
namespace {

/// What stands behind the colon.
struct Options {
    int width = 0;
    unsigned base = 10;
    int decimals = 5;
};

/// Takes the zeros at the start of the text.
int TakeZeros(std::string_view& text) {
    const std::size_t count = std::min(text.find_first_not_of('0'), text.size());
    text.remove_prefix(count);
    return int(count);
}

Options ReadOptions(std::string_view text) {
    Options options;
    // Leading zeros count for either form: "00.00" gives width 2 and two decimals, while "X4"
    // starts at width 0 and then takes 4.
    options.width = TakeZeros(text);
    if (text.starts_with('X')) {
        options.base = 16;
        if (text.size() > 1 && text[1] >= '0' && text[1] <= '9') options.width = text[1] - '0';
    } else if (text.starts_with('.')) {
        text.remove_prefix(1);
        options.decimals = TakeZeros(text);
    }
    return options;
}

void WriteDigits(std::string& out, std::uint64_t number, int width, unsigned base = 10) {
    // The largest 64-bit number has 20 decimal digits. They are filled from the back, and the do
    // loops run once even for 0, which writes "0".
    char digits[20];
    char* const end = digits + sizeof digits;
    char* start = end;
    if (base == 10)  // a division by a constant is much faster
        do
            *--start = char('0' + number % 10);
        while (number /= 10);
    else
        do
            *--start = "0123456789ABCDEF"[number % 16];
        while (number /= 16);
    if (const int missing = width - int(end - start); missing > 0) out.append(std::size_t(missing), '0');
    out.append(start, end);
}

void WriteDecimal(std::string& out, double number, const Options& options) {
    constexpr int kMostDecimals = 15;
    constexpr double kMostDigits = 1e18;  // so many that the number has no others
    std::uint64_t scale = 1;
    // Ends after 16 steps at most, so that scale stays within 64 bits whatever the options ask
    // for.
    for (int i = 0; i < options.decimals && i <= kMostDecimals; ++i)
        scale *= 10;
    const double scaled = std::round(std::abs(number) * double(scale));
    // Put as a negation so that NaN comes here too, like infinity and numbers that would not fit
    // the conversion below.
    if (options.decimals > kMostDecimals || !(scaled < kMostDigits)) {
        out += Text::Fixed(number, options.decimals);
        return;
    }
    const auto all = std::uint64_t(scaled);
    // The sign goes by the rounded value: -0.001 with two decimals writes "0.00".
    if (number < 0 && all > 0) out += '-';
    WriteDigits(out, all / scale, options.width);
    if (options.decimals == 0) return;
    out += '.';
    // The padding keeps the place of small fractions: 1.05 with two decimals gives 105, thus 1 and
    // 5, and the 5 has to become "05".
    WriteDigits(out, all % scale, options.decimals);
}

void Write(std::string& out, const StrExt::Argument& argument, const Options& options) {
    switch (argument.kind) {
        case StrExt::Argument::Signed:
            if (std::int64_t(argument.bits) < 0) {
                out += '-';
                // Negated as unsigned, since the lowest 64-bit number has no positive signed
                // counterpart. Base 16 gets a minus too: -42 becomes "-2A".
                return WriteDigits(out, 0 - argument.bits, options.width, options.base);
            }
            [[fallthrough]];
        case StrExt::Argument::Unsigned:
            return WriteDigits(out, argument.bits, options.width, options.base);
        case StrExt::Argument::Decimal:
            return WriteDecimal(out, argument.number, options);
        case StrExt::Argument::Text:
            out += argument.text;
            return;
        case StrExt::Argument::Other:
            return;
        case StrExt::Argument::Missing:
            throw Error("An argument of the format is nothing");
    }
}

}  // namespace

StrExt::Argument StrExt::Argument::From(const Value& value) {
    Argument argument;
    switch (value.GetKind()) {
        case Value::Kind::Int32:
        case Value::Kind::Int64:
            return value.ToInt64();
        case Value::Kind::UInt64:
            return value.ToUInt64();
        case Value::Kind::Float:
        case Value::Kind::Double:
            return value.ToDouble();
        case Value::Kind::Text:
            return value.ToText();
        default:
            argument.kind = value ? Other : Missing;
            return argument;
    }
}

// Texts in the arguments are views and must last until this returns. Nothing called from the loop
// may come back here, as that would clear the shared buffer.
std::string StrExt::Fill(std::string_view format, const std::array<Argument, 4>& arguments) {
    static auto& out = *new std::string;  // reused, so that it soon fits everything
    out.clear();
    for (std::string_view rest = format;;) {
        const std::size_t brace = rest.find('{');
        out += rest.substr(0, brace);
        if (brace == rest.npos) return {out.data(), out.size()};
        rest.remove_prefix(brace + 1);
        if (rest.starts_with('{')) {
            out += '{';
            rest.remove_prefix(1);
            continue;
        }
        // The search starts at 1 because the first character is the position, so the format "{}"
        // has no end.
        const std::size_t end = rest.find('}', 1);
        if (rest.empty() || end == rest.npos) throw Error("A placeholder has no end: " + std::string(format));
        // Characters below '0' wrap to large unsigned numbers, so one comparison turns away these
        // and those above '3'.
        if (const unsigned position = unsigned(rest[0] - '0'); position < arguments.size())
            Write(out, arguments[position],
                  rest[1] == ':' ? ReadOptions(rest.substr(2, end - 2)) : Options());
        rest.remove_prefix(end + 1);
    }
}

HALCYON_DESCRIBE(StrExt) {
    constexpr auto format = [](std::string_view format, const Value& a, const Value& b, const Value& c,
                               const Value& d) {
        return Fill(format, {Argument::From(a), Argument::From(b), Argument::From(c), Argument::From(d)});
    };
    type.Method("Format", format, 0, 0, 0);
}

}  // namespace halcyon
