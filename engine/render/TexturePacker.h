#pragma once

#include <span>
#include <vector>

#include "engine/render/Sprite.h"

namespace halcyon {

struct PackedSprites {
    Ptr<Texture> texture;      ///< its colours are not multiplied by their alpha
    std::vector<Rect> places;  ///< in texture coordinates, in the order of the sprites
};

/// Copies sprites into one new texture. An Error for one whose texture has no readable copy.
///
/// The texture takes the smallest size that holds them, at most `largestSide`. What still does not fit is
/// shrunk, all by the same factor. Between two sprites stay `gap` clear texels.
PackedSprites PackSprites(std::span<const Ptr<Sprite>> sprites, int gap, int largestSide);
/// How many, from the first one on, it would not shrink.
std::size_t CountFitting(std::span<const Ptr<Sprite>> sprites, int gap, int largestSide);

}  // namespace halcyon
