#pragma once

#include <span>
#include <vector>

#include "engine/render/Texture.h"

namespace halcyon {

/// Copies pictures into one texture and answers where each stands, in texture coordinates and in their order.
///
/// The texture takes the smallest size that holds them, at most `largestSide`. What still does not fit is
/// shrunk, all by the same factor. Between two pictures stay `gap` clear texels.
std::vector<Rect> PackTextures(Texture& into, std::span<const Picture> pictures, int gap, int largestSide);

}  // namespace halcyon
