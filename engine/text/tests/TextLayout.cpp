/*
 * Tests layouts with real fonts, from line breaks and glyph forms to pixels in the atlas. Most
 * tests set the style, call Lay, which shapes and places in one go, and then look at lines,
 * characters or quads. Several expected numbers come from the fonts' own measures, such as 1.362
 * em for the height of a line, and so depend on the installed files.
 */
#include "engine/text/TextLayout.h"

#include <cmath>
#include <gtest/gtest.h>

#include "engine/core/Text.h"
#include "engine/text/tests/TestFonts.h"

namespace halcyon {
namespace {

constexpr int kPageSize = GlyphAtlas::PageSize(0);

// Each test gets a new fixture, so changes to the style, the fonts' language or the atlas don't
// reach the next. The layout is declared last and therefore destroyed before the fonts it uses.
class TextLayoutTest : public testing::Test {
protected:
    // The default box is large enough that short texts neither wrap nor overflow.
    void Lay(std::string_view text, const Rect& box = {0, 0, 1000, 1000}, float pixelsPerUnit = 1) {
        layout.SetText(text, style, fonts);
        layout.Place(box, pixelsPerUnit, atlas);
    }

    // Joins the lines with bars. Blanks and line breaks at a line's end belong to its characters
    // and show up before the bar.
    std::string Lines() const {
        std::string result;
        for (const TextLine& line : layout.Lines())
            result += (&line == &layout.Lines().front() ? "" : "|") +
                      layout.CharactersAsText(line.first, line.count);
        return result;
    }

    FontStack fonts = PackagedFonts("zh-Hans");
    GlyphAtlas atlas;
    TextStyle style{.size = 20};
    TextLayout layout;
};

// Covers breaks at blanks, between Han letters and inside Thai, which has no blanks between its
// words. A word wider than the line is split where the room ends, and a final line break leaves an
// empty last line. At width 1 the letter still gets its place, and its marks follow because they
// take no room.
TEST_F(TextLayoutTest, BreaksLinesAsEachLanguageDoes) {
    const struct {
        float width;
        const char *text, *expected;
    } cases[]{
        {100, "", ""},
        {100, "a\n\nb\n", "a\n|\n|b\n|"},
        {100, "The quick brown fox", "The quick |brown fox"},
        {60, "incomprehensible", "incom|prehe|nsible"},
        {100, "约有资源需要更新", "约有资源需|要更新"},
        {100, "约有资源需，要更新", "约有资源|需，要更新"},  // no comma begins a line
        {100, "约有资源《要更新", "约有资源|《要更新"},      // no bracket opens at its end
        {100, "업데이트할 리소스가", "업데이트할 |리소스가"},
        {130, "ข้อมูลที่จำเป็นต้องอัพเดต", "ข้อมูลที่จำเป็น|ต้องอัพเดต"},
        {1, "กี่", "กี่"},  // marks stay on their letter
    };
    for (const auto& [width, text, expected] : cases) {
        Lay(text, {0, 0, width, 1000});
        EXPECT_EQ(Lines(), expected);
        // With a spacing of 1 the height is a plain multiple: two lines of size 20 measure 2 *
        // 27.24 = 54.48.
        EXPECT_FLOAT_EQ(layout.PreferredHeight(width), 20 * 1.362f * float(layout.Lines().size())) << text;
    }

    // The width found without wrapping is given back as the box. Rounding must not push the last
    // letter onto a second line, which is what kTolerance is for.
    Lay("The quick brown fox");
    const float width = layout.PreferredWidth();
    layout.Place({0, 0, width, 100}, 1, atlas);
    EXPECT_EQ(layout.Lines().size(), 1u) << "a box of the preferred width holds the text";
}

TEST_F(TextLayoutTest, LanguagePicksTheFormOfHanLettersAndNeighboursThatOfQuotes) {
    const auto glyphs = [&](const char* language, std::u32string_view text) {
        fonts.SetLanguage(language);
        std::vector<ShapedGlyph> result;
        fonts.Shape(text, result);
        return result;
    };
    // One letter whose shape differs between the three languages, so each must choose another
    // glyph.
    const auto bone = [&](const char* language) { return glyphs(language, U"骨")[0].glyph; };
    EXPECT_NE(bone("zh-Hans"), bone("zh-Hant"));
    EXPECT_NE(bone("zh-Hans"), bone("ja"));
    EXPECT_NE(bone("zh-Hant"), bone("ja"));

    // Index 2 is the opening quote, index 6 the second half of the ellipsis. Among Han letters
    // both take a full em, while the same kind of quote inside a Latin word stays narrow.
    EXPECT_EQ(glyphs("zh-Hans", U"他说“好”……")[2].advance, 1);
    EXPECT_EQ(glyphs("zh-Hans", U"他说“好”……")[6].advance, 1);
    EXPECT_LT(glyphs("zh-Hans", U"Don’t")[3].advance, 0.3f);
}

TEST_F(TextLayoutTest, OneBaselineAndOneHeightWhateverFontsJoin) {
    Lay("Latin\n汉字 Latin ภาษา 한국어\nLatin <size=40>汉</size>");
    const auto& lines = layout.Lines();
    ASSERT_EQ(lines.size(), 3u);
    // Compares a purely Latin line with a mixed one: the height comes from the primary font,
    // whichever fonts supply the glyphs.
    EXPECT_EQ(lines[0].ascent + lines[0].descent, lines[1].ascent + lines[1].descent);
    // The tag doubles the size from 20 to 40 for one letter, and the largest size sets the whole
    // line's ascent.
    EXPECT_FLOAT_EQ(lines[2].ascent, 2 * lines[1].ascent);
    // "L" and its neighbours stand on the line's foot: letters without a descender end at the baseline.
    for (const TextQuad& quad : layout.Quads()) {
        if (layout.CharactersAsText(quad.character, 1) != "L") continue;
        // The quad of an L begins one unit, here one pixel, below the baseline.
        EXPECT_EQ(quad.place.y + 1, lines[layout.Characters()[quad.character].line].baseline);
    }
}

TEST_F(TextLayoutTest, GlyphsCoverTheirTexelsPixelByPixelAtEveryScale) {
    std::string lines;
    for (const float scale : {1.0f, 2.0f / 3, 1.37f}) {
        style.horizontal = HorizontalAlign::Center;
        // The box has uneven edges on purpose, so that quads land on whole pixels only if they are
        // rounded there.
        Lay("Wrapped text 汉字 ภาษาไทย <b>bold</b> <i>slanted</i>", {-70.3f, 11.1f, 140.7f, 90}, scale);
        for (const TextQuad& quad : layout.Quads()) {
            for (const float edge : {quad.place.x, quad.place.y})
                EXPECT_NEAR(edge * scale, std::round(edge * scale), 1e-3);
            // Size on screen in pixels against size on the page in texels: when equal, each texel
            // covers one pixel and nothing is blurred.
            EXPECT_NEAR(quad.place.width * scale, quad.texture.width * kPageSize, 1e-3);
            EXPECT_NEAR(quad.place.height * scale, quad.texture.height * kPageSize, 1e-3);
        }
        // The first scale sets the lines that the others must repeat.
        if (lines.empty()) lines = Lines();
        EXPECT_EQ(Lines(), lines) << "the window's size never moves a line break";
    }
}

TEST_F(TextLayoutTest, RecordsOfCharacters) {
    style.color = {10, 20, 30, 128};
    Lay("A <color=#ff0000>b</color>\n<link=shop>c</link>ล่");
    std::string visible;
    for (const TextCharacter& character : layout.Characters())
        visible += character.visible ? 'x' : '.';
    // Seven characters: A, blank, b, line break, c, the Thai letter and its mark. The blank and
    // the line break have no quads.
    EXPECT_EQ(visible, "x.x.xxx");
    // Character 4 is the c; the quads of A and b come before it.
    EXPECT_EQ(layout.Characters()[4].firstQuad, 2);
    EXPECT_EQ(layout.Quads()[0].color, Color32(10, 20, 30, 128));
    // The tag's alpha of 255 times the style's 128, over 255, gives 128.
    EXPECT_EQ(layout.Quads()[1].color, Color32(255, 0, 0, 128));
    layout.SetColor({1, 2, 3, 0});
    EXPECT_EQ(layout.Quads()[0].color, Color32(1, 2, 3, 0));
    EXPECT_EQ(layout.Quads()[1].color, Color32(255, 0, 0, 0));

    const auto middleOf = [&](int i) {
        const TextCharacter& character = layout.Characters()[i];
        return Vector2{character.x + character.advance / 2, layout.Lines()[character.line].baseline + 3};
    };
    // Leaves out the line break and the mark, which has no width to be hit.
    for (int i : {0, 1, 2, 4, 5})
        EXPECT_EQ(layout.CharacterAt(middleOf(i)), i);
    EXPECT_EQ(layout.CharacterAt({500, 990}), -1);
    ASSERT_TRUE(layout.LinkAt(middleOf(4)));
    EXPECT_EQ(layout.LinkAt(middleOf(4))->id, "shop");
    EXPECT_FALSE(layout.LinkAt(middleOf(5)));

    // Gap 6 is missing because it lies between a letter and its mark, where GapNear puts no caret.
    // Gap 7 is the end of the text.
    for (int gap : {0, 1, 2, 3, 4, 5, 7})
        EXPECT_EQ(layout.GapNear(layout.GapPosition(gap)), gap);
}

TEST_F(TextLayoutTest, TextsLargerThanTheirBox) {
    const char* text = "one two three four five six seven";
    const Rect box{0, 0, 100, 60};
    Lay(text, box);
    // Two lines of 27.24 fit into a height of 60, a third does not.
    EXPECT_GT(layout.Lines().size(), 2u);

    style.overflow = TextOverflow::Cut;
    Lay(text, box);
    EXPECT_EQ(layout.Lines().size(), 2u);
    EXPECT_FALSE(layout.Characters().back().visible);
    style.wrap = false;
    Lay(text, box);
    // Without wrapping there is one long line; character 4 lies within the 100 units, character 20
    // beyond them.
    EXPECT_TRUE(layout.Characters()[4].visible);
    EXPECT_FALSE(layout.Characters()[20].visible);

    style.overflow = TextOverflow::Shrink;
    style.wrap = true;
    Lay(text, box);
    const TextLine& last = layout.Lines().back();
    EXPECT_TRUE(layout.Characters().back().visible);
    // Baselines are rounded to whole pixels, which may push the foot of the text out by up to half
    // a one.
    EXPECT_GE(last.baseline - last.descent, -0.5f);
    // An ascent below that of size 20 shows that the text was shrunk; the short text afterwards
    // must have its full size again.
    EXPECT_LT(last.ascent, 20 * 1.069f);
    Lay("short", box);
    EXPECT_FLOAT_EQ(layout.Lines()[0].ascent, 20 * 1.069f);
}

TEST_F(TextLayoutTest, ARimIsOneQuadRoundEachLetter) {
    Lay("l l");
    EXPECT_TRUE(layout.Rims().empty());
    layout.Place({0, 0, 200, 50}, 2, atlas, 1.5f);
    ASSERT_EQ(layout.Rims().size(), 2u);
    // Adds up the coverage of the texels, each from 0 to 1, along the middle row of a quad. For an
    // upright stroke this is its width in pixels.
    const auto inkInMiddleRow = [&](const TextQuad& quad) {
        const Rect& part = quad.texture;
        const std::uint8_t* row = atlas.Texels(0) + int(part.Center().y * kPageSize) * kPageSize;
        float ink = 0;
        for (int x = int(part.x * kPageSize); x < int(part.Right() * kPageSize); ++x)
            ink += float(row[x]) / 255;
        return ink;
    };
    // Index 1 is the second l, since the blank between them has neither quad nor rim.
    const TextQuad rim = layout.Rims()[1], letter = layout.Quads()[1];
    EXPECT_EQ(rim.place.Center(), letter.place.Center());
    // 1.5 units at 2 pixels per unit make 3 pixels on each side, so 6 more than the letter.
    EXPECT_NEAR(inkInMiddleRow(rim) - inkInMiddleRow(letter), 2 * 3, 0.6);  // pixels, on both sides
}

TEST_F(TextLayoutTest, FullPagesNeverTouchTextsAlreadyPlaced) {
    // Copies the texels under a quad, to compare them before and after the pages fill up.
    const auto texelsOf = [&](const TextQuad& quad) {
        std::vector<std::uint8_t> result;
        const Rect& part = quad.texture;
        const auto texel = [](float share) { return int(std::lround(share * kPageSize)); };
        for (int y = texel(part.y); y < texel(part.Top()); ++y) {
            const std::uint8_t* row = atlas.Texels(0) + y * kPageSize;
            result.insert(result.end(), row + texel(part.x), row + texel(part.Right()));
        }
        return result;
    };
    Lay("early");
    const TextQuad early = layout.Quads()[0];
    const auto before = texelsOf(early);
    // The new page reports all its rows as changed once; asking again finds nothing new.
    EXPECT_EQ(atlas.TakeChanges(0).count, kPageSize);
    EXPECT_EQ(atlas.TakeChanges(0).count, 0);

    std::u32string han;
    for (char32_t c = 0x4E00; c < 0x4E00 + 30; ++c)
        han += c;
    style.size = 150;  // the first page holds 36 such letters, others 169
    Lay(Text::FromUtf32(han));
    EXPECT_EQ(layout.Page(), 0);
    for (char32_t c = 0x4F00; han.size() < 150; ++c)
        han += c;
    // 150 letters are too many for the first page but fit on a fresh one, so the whole text moves
    // to page 1.
    Lay(Text::FromUtf32(han));
    EXPECT_EQ(layout.Page(), 1);
    EXPECT_EQ(layout.Quads().size(), 150u);
    for (char32_t c = 0x5000; c < 0x5000 + 150; ++c)
        han += c;
    // 300 letters exceed the 169 of a fresh page at this size, so Place drops it and tries again
    // with smaller letters.
    Lay(Text::FromUtf32(han));
    EXPECT_EQ(layout.Page(), 2);
    EXPECT_EQ(layout.Quads().size(), 300u) << "coarser letters rather than none";
    EXPECT_EQ(texelsOf(early), before);
    atlas.AddPage();

    // What fills the pages within a frame is in use. What gathers later gives way, between frames.
    const unsigned generation = atlas.Generation();
    atlas.Trim();
    atlas.Trim();
    EXPECT_EQ(atlas.Generation(), generation);
    atlas.AddPage();
    atlas.AddPage();
    // With two more pages this Trim goes back to a single one. The raised generation tells the
    // owners of layouts to place them again.
    atlas.Trim();
    EXPECT_EQ(atlas.Generation(), generation + 1);
    EXPECT_EQ(atlas.PageCount(), 1);
}

}  // namespace
}  // namespace halcyon
