#pragma once

#include <string>
#include <vector>

#include "engine/asset/BundleWriter.h"

namespace halcyon {

/// Makes a model that its shader animates from a recipe (".bake", see engine/skeleton/README.md), whose
/// skeleton is in an open bundle. It is sampled with the client's own run time. The assets are named `stem`
/// and ".mesh",
/// ".png", ".floats", ".mat" and ".asset" (the GPUAnimationAsset). An Error for a wrong recipe.
std::vector<BundleWriter::Asset> Bake(const std::string& recipe, const std::string& stem);

}  // namespace halcyon
