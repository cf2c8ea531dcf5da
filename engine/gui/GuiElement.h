#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/render/DrawList.h"
#include "engine/text/TextLayout.h"

namespace halcyon {

/// A text in the default font on a plain background, in pixels from the lower left. It is laid out anew only
/// when something about it has changed.
class GuiElement {
public:
    void Set(Rect place, std::string_view text, const TextStyle& style, Color32 background);
    void Draw(DrawList& overlay);

private:
    bool UpdateLetters();  // false without a font

    Rect m_Place;
    std::string m_Text;
    TextStyle m_Style;
    std::array<Vertex, 4> m_Background;

    TextLayout m_Layout;
    std::vector<Vertex> m_Letters;
    unsigned m_FontVersion = 0, m_AtlasGeneration = 0;  // that the letters were made for
};

}  // namespace halcyon
