#pragma once

#include "tools/pack/BundleRules.h"

namespace halcyon {

/// Lays the pictures of each folder in a `sheetList` into shared textures, so that what shows many of them is
/// one draw. Each stays under its old name, as a sprite that gives a texture of its own to whoever asks for
/// one, and looks the same.
void JoinPictures(const BundleRules& rules, std::vector<PlannedBundle>& bundles, Problems& problems);

}  // namespace halcyon
