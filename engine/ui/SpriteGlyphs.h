#pragma once

#include <string>
#include <vector>

#include "engine/render/Texture.h"
#include "engine/text/TextStyle.h"
#include "engine/ui/GraphicMesh.h"

namespace halcyon {

/// Glyphs that are coloured parts of one picture, for the numbers of a fight. A text in them is one line of
/// ASCII without markup, as high as the font size; characters without a glyph are left out.
struct SpriteGlyphs {
    HALCYON_PLAIN(SpriteGlyphs)

    /// Characters that stand side by side in a rectangle of texels, all equally wide.
    struct Strip {
        HALCYON_PLAIN(Strip)
        std::string characters;
        Rect rect;
    };
    Ptr<Texture> picture;
    std::vector<Strip> strips;
    float overlap = 0;  ///< of neighbours, in ems

    float GetWidth(std::string_view text, float size) const;
    void Build(GraphicMesh& mesh, std::string_view text, const TextStyle& style, const Rect& box,
               Color32 color) const;

private:
    Rect Find(char character) const;  // empty without a glyph
};

}  // namespace halcyon
