#pragma once

#include "engine/core/Math.h"

namespace halcyon {

enum class HorizontalAlign { Left, Center, Right };
enum class VerticalAlign { Top, Middle, Bottom };

/// What becomes of a text that is larger than its box.
enum class TextOverflow {
    Show,    ///< it runs on beyond the box
    Cut,     ///< lines that leave the box are left out, letters too where lines don't wrap
    Shrink,  ///< its size goes down as far as needed, but not below smallestSize
};

struct TextStyle {
    float size = 24;        ///< of one em, in UI units
    float lineSpacing = 1;  ///< from line to line, 1 = the font's own distance
    HorizontalAlign horizontal = HorizontalAlign::Left;
    VerticalAlign vertical = VerticalAlign::Top;
    bool wrap = true;
    bool markup = true;  ///< off for what players typed
    TextOverflow overflow = TextOverflow::Show;
    float smallestSize = 10;
    Color32 color;  ///< of letters without a colour tag

    bool operator==(const TextStyle&) const = default;
};

}  // namespace halcyon
