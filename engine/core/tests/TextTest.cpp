/*
 * Checks the conversions between values and text in both directions, the cutting and joining of
 * strings, UTF-8 decoding and the filling of patterns. The larger tests are tables of a result
 * beside the expected text, so a new case is one more row.
 */
#include <cmath>
#include <gtest/gtest.h>
#include <limits>

#include "engine/core/Error.h"
#include "engine/core/Format.h"
#include "engine/core/Text.h"

namespace halcyon {
namespace {

TEST(Text, FormsOfValues) {
    // Floating-point values take the shortest text that reads back as the same value, so 0.1f
    // gives "0.1" but the double 0.1 + 0.2 needs 17 digits. Fixed rounds exact halves to the even
    // digit: 0.125 gives 0.12, 0.375 gives 0.38 and 2.5 gives 2. From keeps the sign of a negative
    // zero, and Fixed drops it when -0.01 rounds to nothing.
    struct {
        std::string text, expected;
    } const cases[]{
        {Text::From(true), "True"},
        {Text::From(-7), "-7"},
        {Text::From(std::numeric_limits<std::int64_t>::min()), "-9223372036854775808"},
        {Text::From(std::numeric_limits<std::uint64_t>::max()), "18446744073709551615"},
        {Text::From(5.0f), "5"},
        {Text::From(0.1f), "0.1"},
        {Text::From(100000.0f), "100000"},
        {Text::From(0.1 + 0.2), "0.30000000000000004"},
        {Text::From(-0.0), "-0"},
        {Text::From(1e300), "1e+300"},
        {Text::From(-INFINITY), "-Infinity"},
        {Text::From(Vector2{1, -2.5f}), "(1.00, -2.50)"},
        {Text::From(Vector3{1, 2, 1234.567f}), "(1.00, 2.00, 1234.57)"},
        {Text::Fixed(0.125, 2), "0.12"},
        {Text::Fixed(0.375, 2), "0.38"},
        {Text::Fixed(12, 1), "12.0"},
        {Text::Fixed(-0.01, 1), "0.0"},
        {Text::Fixed(2.5, 0), "2"},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(text, expected);
}

// Writes the value that was read back as text, so that results of different types fit into one
// table; "refused" stands for an empty optional.
template <class T>
std::string Read(std::string_view text) {
    const std::optional<T> value = Text::TryParse<T>(text);
    return value ? Text::From(*value) : "refused";
}

TEST(Text, ReadingTakesTheWholeTextAndChecksTheRange) {
    // Outer spaces and a single plus are accepted, anything left over is not. The borders are
    // tried from both sides: -2147483648 still fits an int, 2147483648 does not, and 1e39 is
    // beyond the largest float, about 3.4e38.
    struct {
        std::string read, expected;
    } const cases[]{
        {Read<bool>("tRUE"), "True"},
        {Read<bool>("1"), "refused"},
        {Read<int>(" +12 "), "12"},
        {Read<int>("12a"), "refused"},
        {Read<int>("1 2"), "refused"},
        {Read<int>(""), "refused"},
        {Read<int>("+-1"), "refused"},
        {Read<int>("1.0"), "refused"},
        {Read<int>("-2147483648"), "-2147483648"},
        {Read<int>("2147483648"), "refused"},
        {Read<unsigned>("-1"), "refused"},
        {Read<std::uint64_t>("18446744073709551615"), "18446744073709551615"},
        {Read<std::uint64_t>("-0"), "refused"},
        {Read<float>("1.5"), "1.5"},
        {Read<float>("1,5"), "refused"},
        {Read<float>("1e39"), "refused"},
        {Read<float>("0x1p3"), "refused"},
        {Read<float>("+ 1"), "refused"},
        {Read<float>("1e"), "refused"},
        {Read<float>(""), "refused"},
        {Read<float>("7.038531e-26"), "7.038531e-26"},  // read as a double first, it would be off by one bit
        {Read<float>("1e-45"), "1e-45"},
        {Read<double>("-1e3"), "-1000"},
        {Read<double>("Infinity"), "Infinity"},
    };
    // The index goes into the message because many rows expect the same word, "refused".
    for (std::size_t i = 0; i < std::size(cases); ++i)
        EXPECT_EQ(cases[i].read, cases[i].expected) << "case " << i;
    EXPECT_THROW(Text::Parse<int>("abc"), Error);
}

TEST(Text, Parts) {
    using Parts = std::vector<std::string_view>;
    // Three separators make four parts, empty ones included, and so an empty text is one empty
    // part.
    EXPECT_EQ(Text::Split("a,,b,", ","), (Parts{"a", "", "b", ""}));
    EXPECT_EQ(Text::Split("", ","), Parts{""});
    EXPECT_EQ(Text::Join(std::vector<std::string>{"a", "", "b"}, ", "), "a, , b");
    EXPECT_EQ(Text::Trim(" \t a b\r\n"), "a b");
    EXPECT_EQ(Text::Trim("  "), "");
    // The scan goes from the left and does not overlap: the first two letters become "b" and the
    // third stays.
    EXPECT_EQ(Text::Replace("aaa", "aa", "b"), "ba");
    // Only ASCII letters change; the bytes of "Ä" pass through as they are.
    EXPECT_EQ(Text::ToLower("ÄBc/UI"), "Äbc/ui");
    EXPECT_TRUE(Text::EqualIgnoringCase("Wifi", "WIFI"));
}

TEST(Text, Characters) {
    // These characters take one, two, three and four bytes in UTF-8, and the last needs a
    // surrogate pair in UTF-16.
    const std::string text = "aß€😀";
    EXPECT_EQ(Text::ToUtf16(text), u"aß€😀");
    EXPECT_EQ(Text::ToUtf32(text), U"aß€😀");
    EXPECT_EQ(Text::FromUtf32(U"aß€😀"), text);
    EXPECT_TRUE(Text::IsUtf8(text));

    // Stray and missing continuation, overlong form, half a surrogate pair, beyond the last character.
    for (const char* bad :
         {"\x80", "\xE2\x82", "\xC0\xAF", "\xE0\x80\xAF", "\xED\xA0\x80", "\xF4\x90\x80\x80"}) {
        EXPECT_FALSE(Text::IsUtf8(bad));
        EXPECT_EQ(Text::ToUtf32(bad)[0], U'\uFFFD');
    }
    // The sequence that is cut short becomes one replacement character, and the "z" after it is
    // not swallowed.
    EXPECT_EQ(Text::ToUtf32("\xE2\x82z"), U"\uFFFDz");
}

TEST(Text, Patterns) {
    const CalendarTime time{2024, 3, 9, 7, 5, 1, 42};
    EXPECT_EQ(Format("{1}({0})", 7, "code"), "code(7)");
    EXPECT_EQ(Format(R"({{"code":"{0}"}})", 1.5), R"({"code":"1.5"})");
    // The space after the colon belongs to the pattern, so it turns up in the result.
    EXPECT_EQ(Format("Shot_{0: yyyy-MM-dd-HH-mm-ss}.jpg", time), "Shot_ 2024-03-09-07-05-01.jpg");
    // Inserted text is not searched for places again, or the "{0}" inside the argument would be
    // filled as well.
    EXPECT_EQ(Format("%s {0}", "%d{0}"), "%s %d{0}");
    for (const char* bad : {"{1}", "{0", "{", "}", "{x}", "{}", "{-1}"})
        EXPECT_THROW(Format(bad, "a"), Error) << bad;
}

}  // namespace
}  // namespace halcyon
