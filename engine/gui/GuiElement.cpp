/*
 * Turns one text and its background into vertices for the overlay. Set stores what is wanted and
 * marks the letters stale when it differs, UpdateLetters lays them out again if the text, the font
 * or the atlas has changed, and Draw adds the background before the letters.
 */
#include "engine/gui/GuiElement.h"

#include <algorithm>

#include "engine/ui/FontSet.h"
#include "engine/ui/GlyphPages.h"

namespace halcyon {

static std::array<Vertex, 4> Quad(const Rect& place, const Rect& uv, Color32 color) {
    return {{{place.Min(), uv.Min(), color},
             {{place.x, place.Top()}, {uv.x, uv.Top()}, color},
             {place.Max(), uv.Max(), color},
             {{place.Right(), place.y}, {uv.Right(), uv.y}, color}}};
}

void GuiElement::Set(Rect place, std::string_view text, const TextStyle& style, Color32 background) {
    // The inset of one pixel on each side leaves a gap of two between buttons that touch.
    m_Background = Quad({place.x + 1, place.y + 1, place.width - 2, place.height - 2}, {}, background);
    if (place == m_Place && text == m_Text && style == m_Style) return;
    m_Place = place;
    m_Text = text;
    m_Style = style;
    // Makes UpdateLetters see a mismatch with the atlas and lay the text out anew.
    m_AtlasGeneration = 0;
}

bool GuiElement::UpdateLetters() {
    const Ptr<FontSet>& font = FontSet::GetDefault();
    if (!font || !font->GetStack()) return false;
    GlyphAtlas& atlas = GlyphPages::Atlas();
    if (m_FontVersion == font->GetVersion() && m_AtlasGeneration == atlas.Generation()) return true;

    m_Layout.SetText(m_Text, m_Style, *font->GetStack());
    m_Layout.Place(m_Place, 1, atlas);
    m_Letters.clear();
    for (const TextQuad& quad : m_Layout.Quads())
        for (const Vertex& vertex : Quad(quad.place, quad.texture, quad.color))
            m_Letters.push_back(vertex);
    // Four vertices make a quad; letters beyond what one DrawItem may hold are dropped.
    m_Letters.resize(std::min(m_Letters.size(), DrawItem::kMostQuads * 4));
    m_FontVersion = font->GetVersion();
    // Read only after Place, which is handed the atlas and may change it.
    m_AtlasGeneration = atlas.Generation();
    return true;
}

void GuiElement::Draw(DrawList& overlay) {
    if (m_Background[0].color.a > 0)
        overlay.Add({.vertices = m_Background, .triangles = DrawItem::QuadTriangles(1)});
    if (!UpdateLetters() || m_Letters.empty()) return;
    overlay.Add({.vertices = m_Letters,
                 .triangles = DrawItem::QuadTriangles(m_Letters.size() / 4),
                 .texture = GlyphPages::GetTexture(m_Layout.Page())});
}

}  // namespace halcyon
