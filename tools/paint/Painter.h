#pragma once

#include <string_view>

#include "engine/core/Json.h"
#include "engine/render/Picture.h"

namespace halcyon {

/// Draws a picture from its description: layers of simple shapes, the first one at the bottom. Sizes are
/// pixels, counted from the lower left; edges are smooth.
///
///     {"size": [96, 96], "layers": [
///         {"shape": "box", "at": [48, 46], "extent": [80, 80], "round": 20, "soft": 8, "color":
///         "#00000060"},
///         {"shape": "box", "at": [48, 48], "extent": [80, 80], "round": 20, "color": ["#5C86B8",
///         "#33527A"]}]}
///
/// Shapes: box (extent, round), circle (radius), star (radius, inner, points), line (to, width), polygon
/// (points), ridge (everything below a hilly skyline: height, rough, width, seed), fill (everything). Each
/// layer: at, turn (degrees), stroke (draws the outline, so wide), soft (blurs the edge so far), cut (a list
/// of shapes taken away), color (one, or several from top to bottom of the shape, or with "glow": true from
/// its middle out), grain (0…1, an uneven surface).
Picture Paint(const Json& description);

}  // namespace halcyon
