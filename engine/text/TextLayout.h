#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/ShapedText.h"
#include "engine/text/TextStyle.h"

// Characters are Unicode characters, counted without markup; a line break is one too. Lengths are UI units, y
// up, in the coordinates of the box.
namespace halcyon {

/// A glyph to draw: 4 vertices. Sharp when the origin of the box's coordinates stands on a whole pixel.
struct TextQuad {
    Rect place, texture;  ///< texture coordinates 0…1 on the text's page
    Color32 color;
    int character = 0;
};

struct TextCharacter {
    float x = 0, advance = 0;  ///< its left edge and its width
    int line = -1;             ///< -1: cut off
    int firstQuad = 0;         ///< its quads end where those of the next character begin
    bool visible = false;      ///< has quads: is no blank, no line break and not cut off
};

/// One text, shaped once and placed as often as its box changes. A layout that is kept uses its memory again.
class TextLayout {
public:
    /// The fonts must live as long as the text is placed.
    void SetText(std::string_view text, const TextStyle& style, const FontStack& fonts);

    float PreferredWidth() const;  ///< of the longest line, unwrapped
    float PreferredHeight(float width) const;

    /// Fills everything below. Once more when the box, the canvas scale (pixels of one UI unit) or the
    /// generation of the atlas changes. With a `rim`, in UI units, there are Rims.
    void Place(const Rect& box, float pixelsPerUnit, GlyphAtlas& atlas, float rim = 0);
    void SetColor(Color32 color);  ///< colours the quads anew; tags keep theirs, times the alpha given

    int Page() const { return m_Page; }  ///< of the atlas
    const std::vector<TextQuad>& Quads() const { return m_Quads; }
    /// One for each quad, to be drawn under all of them.
    const std::vector<TextQuad>& Rims() const { return m_Rims; }
    const std::vector<TextLine>& Lines() const { return m_Lines; }
    const std::vector<TextCharacter>& Characters() const { return m_Characters; }
    std::string CharactersAsText(int first, int count) const;

    int CharacterAt(Vector2 point) const;         ///< -1: none there
    const TextLink* LinkAt(Vector2 point) const;  ///< null: none there

    /// For a caret. Gap n is before character n; the last one is the end of the text.
    int GapNear(Vector2 point) const;
    Vector2 GapPosition(int gap) const;  ///< at the foot of its line

private:
    float LineWidth(float boxWidth) const { return m_Style.wrap ? boxWidth : ShapedText::kUnlimited; }
    float FittingScale(const Rect& box) const;
    void PlaceLines(const Rect& box, float pixelsPerUnit);
    void PlaceCharacters(const Rect& box, float pixelsPerUnit);
    bool PlaceGlyphs(float pixelsPerUnit, float largestGlyph, GlyphAtlas& atlas);
    int LineAt(float y) const;

    TextStyle m_Style;
    ShapedText m_Text;
    float m_Scale = 1;  // below 1 when the text was shrunk
    float m_Rim = 0;
    int m_Page = 0;
    std::vector<TextQuad> m_Quads, m_Rims;
    std::vector<TextLine> m_Lines;
    std::vector<TextCharacter> m_Characters;
};

}  // namespace halcyon
