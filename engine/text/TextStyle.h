#pragma once

#include "engine/core/Math.h"
#include "engine/object/Type.h"

namespace halcyon {

HALCYON_ENUM(HorizontalAlign, Left, Center, Right)
HALCYON_ENUM(VerticalAlign, Top, Middle, Bottom)

/// A text that is larger than its box runs on beyond it; loses the lines that leave it, and letters too where
/// lines don't wrap; or gets smaller as far as needed, but not below smallestSize.
HALCYON_ENUM(TextOverflow, Show, Cut, Shrink)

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
