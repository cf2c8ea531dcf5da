#pragma once

#include "engine/text/Font.h"

namespace halcyon {

/// The plain picture of a glyph, painted over as its look asks. Lives until the next call.
GlyphPicture PaintCoats(const GlyphPicture& plain, const GlyphLook& look);

}  // namespace halcyon
