#pragma once

#include <set>
#include <string>
#include <utility>
#include <vector>

#include "config/table/TableWriter.h"
#include "engine/asset/Bundle.h"
#include "engine/asset/BundleWriter.h"
#include "tools/pack/Content.h"

namespace halcyon {

class Pieces;

/// A bundle before it is written.
struct PlannedBundle {
    std::string name;
    std::vector<BundleWriter::Asset> assets;
    std::vector<std::string> files;                           ///< where each asset comes from
    std::vector<ContentFile> recipes;                         ///< of what is still to be baked
    std::vector<std::pair<ContentFile, TableWriter>> tables;  ///< that are among the assets
    std::set<std::string> needs;                              ///< other bundles, directly

    /// Packs the file in the client's form.
    void Add(const ContentFile& file, const Pieces& pieces, Problems& problems);
    void Add(const std::string& file, std::string path, std::string kind, std::string bytes);
    ContentFile SourceOf(std::size_t asset) const { return {assets[asset].name, files[asset]}; }
    Ptr<Bundle> Open() const;
};

/// Adds what the recipes of all bundles make (see Baker.h).
void BakeRecipes(std::vector<PlannedBundle>& bundles, Problems& problems);

/// Loads everything with the code that players run. What it does not understand is a problem; what assets
/// refer to is noted in them. The first bundle is the built-in one, which cannot need any other.
void CheckContent(std::vector<PlannedBundle>& bundles, Problems& problems);

}  // namespace halcyon
