/*
 * Opens one font face twice over the same bytes: HarfBuzz turns text into glyph numbers and
 * distances, FreeType draws the glyphs. Shape answers in ems and needs no size, while Draw works
 * at the pixel size of the look and remembers it in Faces to avoid setting it again. The library
 * and the shaping buffer are shared by all fonts, so calls must not overlap. A drawn picture
 * points into FreeType's own memory and is overwritten by the next Draw of that font.
 */
#include "engine/text/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb-ot.h>
#include <hb.h>

#include "engine/core/Error.h"

namespace halcyon {
namespace {

FT_Library Library() {
    // When the start throws, the static stays unset and the next call tries again.
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made) != 0) throw Error("The font library does not start");
        return made;
    }();
    return library;
}

// Every character keeps its own glyphs: a typewriter shows them one by one, a colour may end between them.
constexpr hb_feature_t kFeatures[] = {
    {HB_TAG('l', 'i', 'g', 'a'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END},
    {HB_TAG('c', 'l', 'i', 'g'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END},
};

hb_buffer_t* EmptyBuffer() {
    static hb_buffer_t* const buffer = [] {
        hb_buffer_t* made = hb_buffer_create();
        // Marks keep the index of their own character instead of taking that of their base letter.
        hb_buffer_set_cluster_level(made, HB_BUFFER_CLUSTER_LEVEL_MONOTONE_CHARACTERS);
        // Invisible characters such as U+2060, which the markup parser puts in place of control
        // characters, give no glyph.
        hb_buffer_set_flags(made, HB_BUFFER_FLAG_REMOVE_DEFAULT_IGNORABLES);
        return made;
    }();
    // Drops text, script, language and direction but keeps the level and flags set above, so Shape
    // sets the former each time.
    hb_buffer_clear_contents(buffer);
    return buffer;
}

}  // namespace

struct Font::Faces {
    SharedBytes bytes;
    FT_Face drawn = nullptr;
    hb_font_t* shaped = nullptr;
    std::uint16_t drawnSize = 0;

    // The body runs before the members go, so the bytes outlive both faces that read them. `drawn`
    // is null when the constructor of Font failed to open it.
    ~Faces() {
        hb_font_destroy(shaped);
        if (drawn) FT_Done_Face(drawn);
    }
};

Font::Font(SharedBytes bytes, int face) : m_Faces(std::make_unique<Faces>()) {
    static std::uint16_t lastId = 0;
    m_Id = ++lastId;

    m_Faces->bytes = std::move(bytes);
    const std::string_view kept = m_Faces->bytes.view;
    const auto* data = reinterpret_cast<const FT_Byte*>(kept.data());
    // FreeType reads the bytes in place, hence they are stored in Faces first. Fonts of bitmaps
    // alone are refused, as Draw works on outlines.
    if (FT_New_Memory_Face(Library(), data, FT_Long(kept.size()), face, &m_Faces->drawn) != 0 ||
        !FT_IS_SCALABLE(m_Faces->drawn)) {
        throw Error("These bytes are no font with a face " + std::to_string(face));
    }

    hb_blob_t* blob =
        hb_blob_create(kept.data(), unsigned(kept.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    hb_face_t* shapedFace = hb_face_create(blob, unsigned(face));
    m_Faces->shaped = hb_font_create(shapedFace);
    const float perEm = 1.0f / float(hb_face_get_upem(shapedFace));
    // The font holds on to the face and the face to the blob, so only our own references end here.
    hb_face_destroy(shapedFace);
    hb_blob_destroy(blob);

    hb_font_extents_t extents{};
    hb_font_get_h_extents(m_Faces->shaped, &extents);
    m_Ascent = float(extents.ascender) * perEm;
    // HarfBuzz gives the descender as negative below the baseline.
    m_Descent = float(-extents.descender) * perEm;
}

Font::~Font() = default;

bool Font::Has(char32_t character) const {
    hb_codepoint_t glyph;
    return hb_font_get_nominal_glyph(m_Faces->shaped, character, &glyph);
}

void Font::Shape(std::u32string_view text, int first, int count, std::uint32_t script,
                 const std::string& language, std::vector<ShapedGlyph>& glyphs) const {
    hb_buffer_t* buffer = EmptyBuffer();
    // The whole text goes in, not just the run: letters beyond its ends still influence the shapes
    // at its edges, and the clusters count from the start of the text.
    hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(text.data()), int(text.size()),
                        unsigned(first), count);
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    hb_buffer_set_language(buffer, hb_language_from_string(language.data(), int(language.size())));
    hb_buffer_set_script(buffer, hb_script_t(script));
    hb_shape(m_Faces->shaped, buffer, kFeatures, std::size(kFeatures));

    unsigned length = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &length);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &length);
    // HarfBuzz's default scale is the font's own units: with 2048 to the em, an advance of 1024
    // becomes 0.5.
    const float perEm = 1.0f / float(hb_face_get_upem(hb_font_get_face(m_Faces->shaped)));
    for (unsigned i = 0; i < length; ++i) {
        glyphs.push_back({.font = this,
                          .character = infos[i].cluster,
                          .glyph = std::uint16_t(infos[i].codepoint),
                          .advance = float(places[i].x_advance) * perEm,
                          .x = float(places[i].x_offset) * perEm,
                          .y = float(places[i].y_offset) * perEm});
    }
}

GlyphPicture Font::Draw(const GlyphLook& look) const {
    const FT_Face face = m_Faces->drawn;
    if (m_Faces->drawnSize != look.size) {
        // Sizes are in 64ths of a point, and at 72 dots per inch a point is a pixel: 1024 means 16
        // pixels. The zero height takes over the width.
        FT_Set_Char_Size(face, look.size, 0, 72, 72);
        m_Faces->drawnSize = look.size;
    }
    // Light hinting fits heights to whole pixels and leaves widths alone, which the layout counts on.
    if (FT_Load_Glyph(face, look.glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0) return {};
    FT_Outline& outline = face->glyph->outline;
    if (look.bold) {
        // In 64ths of a pixel: an em of 28 pixels, size 1792, grows by about one pixel. The growth
        // goes right and up, so moving back by half keeps the letter centred.
        const auto growth = FT_Pos(float(look.size) * kBoldGrowth);
        FT_Outline_Embolden(&outline, growth);
        FT_Outline_Translate(&outline, -growth / 2, -growth / 2);
    }
    if (look.italic) {
        // In 16.16 fixed point, where 0x10000 is one: x gains a fifth of y, so a point 10 pixels
        // up moves 2 to the right and the baseline stays.
        const FT_Matrix slant = {0x10000, 0x10000 / 5, 0, 0x10000};
        FT_Outline_Transform(&outline, &slant);
    }
    // A quarter pixel is 16 of 64 units. The shift must come before rendering, which turns it into
    // the greys at the edges.
    FT_Outline_Translate(&outline, look.quarter * 16, 0);
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL) != 0) return {};

    const FT_GlyphSlot slot = face->glyph;
    return {.left = slot->bitmap_left,
            .top = slot->bitmap_top,
            .width = int(slot->bitmap.width),
            .height = int(slot->bitmap.rows),
            .pitch = slot->bitmap.pitch,
            .coverage = slot->bitmap.buffer};
}

}  // namespace halcyon
