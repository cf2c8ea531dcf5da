#pragma once

#include "assets/BundleInfo.h"
#include "tools/pack/PlannedBundle.h"

namespace halcyon {

/// Where the sources tell which assets players need first: one path per line, of an asset or a whole folder.
constexpr const char* kBaseAssetsFile = "splay_sload.txt";
constexpr const char* kBaseFoldersFile = "splay_sload_whitelist.txt";

/// Marks the bundles of these assets in the list, and all that those need.
void MarkBaseSet(const std::vector<std::string>& sources, const std::vector<PlannedBundle>& bundles,
                 BundleDict& list);

}  // namespace halcyon
