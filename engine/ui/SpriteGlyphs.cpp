/*
 * Lays out a line of text from parts of a picture. Find maps a character to its texels, and
 * GetWidth and Build both scale those to the font size and skip what has no glyph, so the measured
 * width matches what is drawn.
 */
#include "engine/ui/SpriteGlyphs.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

// The first strip that has the character wins. In "0123456789", 320 texels wide from x = 0, '3'
// gets x = 96 and width 32. Callers recognize a missing glyph by its height of 0.
Rect SpriteGlyphs::Find(char character) const {
    for (const auto& [characters, rect] : strips)
        if (const std::size_t place = characters.find(character); place != std::string::npos) {
            const float width = rect.width / float(characters.size());
            return {rect.x + width * float(place), rect.y, width, rect.height};
        }
    return {};
}

float SpriteGlyphs::GetWidth(std::string_view text, float size) const {
    float ems = 0;
    for (const char character : text)
        if (const Rect texels = Find(character); texels.height > 0)
            ems += texels.width / texels.height - overlap;
    // The loop took off one overlap too many, as the last glyph has no neighbour. Two glyphs of
    // 0.8 ems with an overlap of 0.1 give 0.7 + 0.7 + 0.1 = 1.5.
    return ems > 0 ? (ems + overlap) * size : 0;
}

void SpriteGlyphs::Build(GraphicMesh& mesh, std::string_view text, const TextStyle& style, const Rect& box,
                         Color32 color) const {
    // Both kinds of alignment count 0, 1, 2 from the start to the end.
    float x = box.x + (box.width - GetWidth(text, style.size)) * float(style.horizontal) / 2;
    // The lower edge of the line. A size of 20 in a box from 0 to 100 gives 80, 40 or 0.
    const float y = box.Top() - style.size - (box.height - style.size) * float(style.vertical) / 2;
    const auto across = float(picture->GetWidth()), up = float(picture->GetHeight());
    for (const char character : text) {
        const Rect texels = Find(character);
        if (!(texels.height > 0)) continue;
        const float width = style.size * texels.width / texels.height;
        mesh.AddRect({x, y, width, style.size},
                     {texels.x / across, texels.y / up, texels.width / across, texels.height / up}, color);
        x += width - overlap * style.size;
    }
}

HALCYON_DESCRIBE_AS(SpriteGlyphs::Strip, "SpriteGlyphStrip") {
    type.Stored("characters", &Strip::characters).Stored("rect", &Strip::rect);
}

HALCYON_DESCRIBE(SpriteGlyphs) {
    type.Stored("picture", &SpriteGlyphs::picture)
        .Stored("strips", &SpriteGlyphs::strips)
        .Stored("overlap", &SpriteGlyphs::overlap);
}

}  // namespace halcyon
