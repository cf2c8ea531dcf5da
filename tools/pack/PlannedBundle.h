#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/asset/Bundle.h"
#include "engine/asset/BundleWriter.h"

namespace halcyon {

class Pieces;

/// What is wrong with the content, a line for each problem, so that all of it is told at once.
using Problems = std::vector<std::string>;

/// A file that people, or programs of the build, have made.
struct ContentFile {
    std::string path;  ///< below its content folder: the asset's path
    std::string file;  ///< where it lies
};

/// All files in `folder` of each source, in the order of their paths.
std::vector<ContentFile> FindContent(const std::vector<std::string>& sources, const std::string& folder);

/// A bundle before it is written.
struct PlannedBundle {
    std::string name;
    std::vector<BundleWriter::Asset> assets;
    std::vector<std::string> files;    ///< where each asset comes from
    std::vector<ContentFile> recipes;  ///< of what is still to be baked
    std::set<std::string> needs;       ///< other bundles, directly

    /// Packs the file in the client's form.
    void Add(const ContentFile& file, const Pieces& pieces, Problems& problems);
    Ptr<Bundle> Open() const;
};

/// Adds what the recipes of all bundles make (see Baker.h).
void BakeRecipes(std::vector<PlannedBundle>& bundles, Problems& problems);

/// Loads everything with the code that players run. What it does not understand is a problem; what assets
/// refer to is noted in them. The first bundle is the built-in one, which cannot need any other.
void CheckContent(std::vector<PlannedBundle>& bundles, Problems& problems);

}  // namespace halcyon
