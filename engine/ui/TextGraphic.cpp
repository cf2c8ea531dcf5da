/*
 * Shapes a text, places its letters in the rectangle and turns them into quads, keeping the result
 * of each stage. GetShapedLayout depends on text, style and fonts; GetLayout adds the rectangle,
 * the scale and the glyph atlas, and repeats only the stage that is stale. Change drops both
 * stages, and a new colour alone drops neither. OnDrawing notices when fonts, atlas or scale have
 * moved on and has the mesh built again, which asks for the layout. A font with sprite glyphs
 * bypasses the layout for drawing and for preferred sizes.
 */
#include "engine/ui/TextGraphic.h"

#include <cmath>
#include <utility>

#include "engine/object/ClassBuilder.h"
#include "engine/ui/GlyphPages.h"
#include "engine/ui/Label.h"

namespace halcyon {

void TextGraphic::Change() {
    m_IsShaped = m_IsPlaced = false;
    OnTextChanged();
    MarkAllDirty();
}

void TextGraphic::SetText(std::string text) {
    if (text == m_Text) return;
    m_Text = std::move(text);
    Change();
}

void TextGraphic::SetFont(Ptr<FontSet> font) {
    m_Font = std::move(font);
    Change();
}

const Ptr<FontSet>& TextGraphic::GetFont() const {
    return m_Font ? m_Font : FontSet::GetDefault();
}

void TextGraphic::SetStyle(const TextStyle& style) {
    if (style == m_Style) return;
    m_Style = style;
    Change();
}

// Goes through SetStyle with a changed copy, so an equal size ends at the comparison there.
void TextGraphic::SetFontSize(float size) {
    TextStyle style = m_Style;
    style.size = size;
    SetStyle(style);
}

void TextGraphic::SetMarkup(bool markup) {
    TextStyle style = m_Style;
    style.markup = markup;
    SetStyle(style);
}

void TextGraphic::SetColor(Color color) {
    if (color == GetColor()) return;
    Graphic::SetColor(color);
    // Colour does not move letters, so a shaped layout is only recoloured. One that is not shaped
    // yet takes the colour in GetShapedLayout.
    if (m_IsShaped && m_Fonts) m_Layout.SetColor(color);
    OnTextChanged();
}

// ---- Layout ----

const TextLayout& TextGraphic::GetShapedLayout() const {
    // The version is compared because a font set can change without a call to this object; m_Fonts
    // is then fetched anew as well.
    if (m_IsShaped && m_FontVersion == GetFontVersion()) return m_Layout;
    const Ptr<FontSet>& font = GetFont();
    m_Fonts = font ? font->GetStack() : nullptr;
    m_FontVersion = GetFontVersion();
    TextStyle style = m_Style;
    style.color = GetColor();
    if (m_Fonts)
        m_Layout.SetText(m_Text, style, *m_Fonts);
    else
        m_Layout = {};
    m_IsShaped = true;
    // Places belong to the shaping that they were computed from.
    m_IsPlaced = false;
    return m_Layout;
}

const TextLayout& TextGraphic::GetLayout() const {
    GetShapedLayout();
    GlyphAtlas& atlas = GlyphPages::Atlas();
    if (!m_Fonts) return m_Layout;
    const Rect rect = GetRectTransform().GetRect();
    // The scale is not compared here; OnDrawing clears m_IsPlaced when it changes that.
    if (m_IsPlaced && rect == m_PlacedRect && m_AtlasGeneration == atlas.Generation()) return m_Layout;
    m_Layout.Place(rect, m_PixelsPerUnit, atlas, GetRim());
    m_PlacedRect = rect;
    // Read after Place, which works on the atlas: should the generation change during the call,
    // the new one is what these quads belong to.
    m_AtlasGeneration = atlas.Generation();
    m_IsPlaced = true;
    return m_Layout;
}

float TextGraphic::GetPreferredWidth() const {
    if (const SpriteGlyphs* sprites = GetSprites()) return sprites->GetWidth(m_Text, m_Style.size);
    // Shaping is enough here. Asking for places would put letters into the atlas just to measure.
    const TextLayout& layout = GetShapedLayout();
    return m_Fonts ? layout.PreferredWidth() : 0;
}

float TextGraphic::GetPreferredHeight() const {
    if (GetSprites()) return m_Style.size;
    const TextLayout& layout = GetShapedLayout();
    return m_Fonts ? layout.PreferredHeight(GetRectTransform().GetSize().x) : 0;
}

// ---- Drawing ----

/// Letters are drawn for one scale. While a text grows or shrinks, those that it has do; drawing new ones for
/// each frame would fill the atlas.
void TextGraphic::OnDrawing(float pixelsPerUnit, bool isAtRest) {
    if (GetSprites()) return;
    const Letters letters{GetFontVersion(), GlyphPages::Atlas().Generation()};
    // The flags of the layout cannot tell this: someone else may have called GetLayout and
    // refreshed it while the mesh still has the old letters.
    if (std::exchange(m_Drawn, letters) != letters) MarkVerticesDirty();
    const float change = pixelsPerUnit / m_PixelsPerUnit;
    const bool isNewScale = std::abs(change - 1) > 0.001f && pixelsPerUnit > 0;
    // From a scale of 1, a moving text keeps its letters at 1.5 and gets new ones at 2.5 at once;
    // at rest 1.5 is enough. Differences up to a thousandth are ignored.
    if (isNewScale && (isAtRest || change > 2 || change < 0.5f)) {
        m_PixelsPerUnit = pixelsPerUnit;
        m_IsPlaced = false;
        MarkVerticesDirty();
    }
}

void TextGraphic::BuildMesh(GraphicMesh& mesh) {
    mesh.Clear();
    if (const SpriteGlyphs* sprites = GetSprites())
        return sprites->Build(mesh, m_Text, m_Style, GetRectTransform().GetRect(), GetColor());
    for (const TextQuad& quad : GetLayout().Quads())
        mesh.AddRect(quad.place, quad.texture, quad.color);
}

// Takes the page from the layout as it stands and does not lay out; BuildMesh is what brings it up
// to date.
Texture* TextGraphic::GetDrawnTexture() const {
    if (const SpriteGlyphs* sprites = GetSprites()) return sprites->picture.Get();
    return GlyphPages::GetTexture(m_Layout.Page());
}

void TextGraphic::BecomeNothing() {
    Graphic::BecomeNothing();
    m_Style.size = 0;
    m_Style.markup = false;
}

// The colour is left out, since GetShapedLayout overwrites it with that of the graphic.
HALCYON_DESCRIBE_PLAIN(TextStyle) {
    type.Stored("size", &TextStyle::size)
        .Stored("lineSpacing", &TextStyle::lineSpacing)
        .Stored("horizontal", &TextStyle::horizontal)
        .Stored("vertical", &TextStyle::vertical)
        .Stored("wrap", &TextStyle::wrap)
        .Stored("markup", &TextStyle::markup)
        .Stored("overflow", &TextStyle::overflow)
        .Stored("smallestSize", &TextStyle::smallestSize);
}

// Font size and markup are properties only; their values are stored within the style.
HALCYON_DESCRIBE(TextGraphic) {
    type.Stored("text", &TextGraphic::m_Text)
        .Stored("font", &TextGraphic::m_Font)
        .Stored("style", &TextGraphic::m_Style)
        .Property("text", &TextGraphic::GetText, &TextGraphic::SetText)
        .Property("font", &TextGraphic::GetFont, &TextGraphic::SetFont)
        .Property("fontSize", &TextGraphic::GetFontSize, &TextGraphic::SetFontSize)
        .Property("markup", &TextGraphic::HasMarkup, &TextGraphic::SetMarkup)
        .Property("lineCount", &TextGraphic::GetLineCount);
}

HALCYON_DESCRIBE(Label) {}

}  // namespace halcyon
