#include <charconv>

#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"
#include "framework/text/OptionalText.h"

namespace halcyon {

/// Colours from texts, for scripts.
struct ColorUtil {
    HALCYON_PLAIN(ColorUtil)
};

namespace {

constexpr Color kBlack{0, 0, 0, 1};

/// One component out of one or two hexadecimal digits.
float ReadByte(std::string_view text, std::size_t place, std::size_t digitCount = 2) {
    const std::string_view digits = text.substr(place, digitCount);
    std::uint8_t byte = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), byte, 16);
    if (digits.size() < digitCount || error != std::errc() || end != digits.data() + digitCount)
        throw Error("\"" + std::string(text) + "\" is not a colour");
    return float(digitCount == 1 ? byte * 0x11 : byte) / 255;
}

/// "#F80" or "#FF8800"; any other form is black.
Color FromHtml(OptionalText text) {
    if (!text.starts_with('#')) return kBlack;
    if (text.size() == 4) return {ReadByte(text, 1, 1), ReadByte(text, 2, 1), ReadByte(text, 3, 1), 1};
    if (text.size() == 7) return {ReadByte(text, 1), ReadByte(text, 3), ReadByte(text, 5), 1};
    return kBlack;
}

/// "FF8800" or "FF880080", with or without "#"; a shorter text is black.
Color HexToColor(std::string_view text) {
    if (text.size() < 6) return kBlack;
    if (text.starts_with('#')) text.remove_prefix(1);
    return {ReadByte(text, 0), ReadByte(text, 2), ReadByte(text, 4),
            text.size() >= 8 ? ReadByte(text, 6) : 1};
}

}  // namespace

HALCYON_DESCRIBE(ColorUtil) {
    type.Method("FromHtml", &FromHtml).Method("HexToColor", &HexToColor);
}

}  // namespace halcyon
