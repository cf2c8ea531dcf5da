/*
 * Turns bytes into forms that files and web requests can carry: Base64 and back, gzip, and percent
 * encoding. Each function works alone on a complete input and returns a new string. The two
 * encoders for web values share one routine and differ in the characters they let through. Bad
 * Base64 and failures of zlib end in an Error.
 */
#include "engine/core/Encoding.h"

#include <cstdint>
#include <zlib.h>

#include "engine/core/Error.h"

namespace halcyon {
namespace {

constexpr std::string_view kBase64Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

// Works on bytes, not characters: "é" in UTF-8 becomes "%C3%A9". The ranges are spelled out so
// that only ASCII letters and digits pass, whatever the locale.
std::string EncodePercent(std::string_view text, std::string_view kept) {
    std::string result;
    for (const char c : text) {
        const auto byte = static_cast<unsigned char>(c);
        const bool isLetterOrDigit =
            (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
        if (isLetterOrDigit || kept.find(c) != std::string_view::npos)
            result += c;
        else
            result += {'%', "0123456789ABCDEF"[byte >> 4], "0123456789ABCDEF"[byte & 15]};
    }
    return result;
}

}  // namespace

std::string ToBase64(std::string_view bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (std::size_t i = 0; i < bytes.size(); i += 3) {
        // Bytes behind the end count as 0, so the last group can be built like the others.
        const auto byte = [&](std::size_t at) {
            return at < bytes.size() ? std::uint32_t(static_cast<unsigned char>(bytes[at])) : 0;
        };
        // Three bytes make 24 bits, read as four digits of 6 bits. "M" alone is 0x4D0000: digits
        // 19 and 16, then two paddings, so "TQ==".
        const std::uint32_t bits = byte(i) << 16 | byte(i + 1) << 8 | byte(i + 2);
        text += kBase64Digits[bits >> 18];
        text += kBase64Digits[bits >> 12 & 63];
        text += i + 1 < bytes.size() ? kBase64Digits[bits >> 6 & 63] : '=';
        text += i + 2 < bytes.size() ? kBase64Digits[bits & 63] : '=';
    }
    return text;
}

std::string FromBase64(std::string_view text) {
    const std::size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    const std::string_view digits = text.substr(0, text.size() - padding);
    std::string bytes;
    bytes.reserve(digits.size() * 3 / 4);
    std::uint32_t bits = 0;
    int count = 0;
    // `count` is the number of bits not yet written, below 8 after each step. For "TQ==" the
    // digits 19 and 16 give 12 bits; the upper 8 are 77, which is "M". Older bits may stay in
    // `bits`, as the cast keeps just the lowest 8. A "=" anywhere but at the end is no digit and
    // throws.
    for (const char c : digits) {
        const std::size_t digit = kBase64Digits.find(c);
        if (digit == std::string_view::npos) throw Error("The text is not Base64");
        bits = bits << 6 | std::uint32_t(digit);
        if ((count += 6) >= 8) bytes += static_cast<char>(bits >> (count -= 8));
    }
    if (text.size() % 4 != 0) throw Error("The Base64 text is cut off");
    return bytes;
}

std::string Gzip(std::string_view bytes) {
    z_stream stream{};
    // Added to the window size, this makes zlib write a gzip header and trailer instead of its
    // own.
    constexpr int gzipHeader = 16;
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, MAX_WBITS + gzipHeader, 8,
                     Z_DEFAULT_STRATEGY) != Z_OK)
        throw Error("The compression cannot start");
    // With room for the largest possible result, a single deflate call can finish the stream.
    std::string result(deflateBound(&stream, bytes.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = uInt(bytes.size());
    stream.next_out = reinterpret_cast<Bytef*>(result.data());
    stream.avail_out = uInt(result.size());
    const int outcome = deflate(&stream, Z_FINISH);
    result.resize(stream.total_out);
    // Comes before the check so that zlib's memory is released on failure too.
    deflateEnd(&stream);
    if (outcome != Z_STREAM_END) throw Error("The compression failed");
    return result;
}

std::string EncodeQuery(std::string_view text) {
    return EncodePercent(text, "-._~");
}

std::string EncodeForm(std::string_view text) {
    // Blanks are let through first and replaced afterwards. A "+" of the text has become "%2B" by
    // then, so the two stay apart: "a b+c" gives "a+b%2Bc".
    std::string result = EncodePercent(text, "-_.!*() ");
    for (char& c : result)
        if (c == ' ') c = '+';
    return result;
}

}  // namespace halcyon
