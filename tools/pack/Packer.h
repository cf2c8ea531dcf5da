#pragma once

#include "assets/BundleInfo.h"
#include "tools/pack/BundleRules.h"

namespace halcyon {

/// Makes the client's content: the folder of bundles as players get it, with its list, and the built-in file.
///
/// Each source folder holds `content/` (a file's path below it is its asset path), `builtin/`, `bundles/`
/// (rules) and `pieces/` (see Pieces.h). An unchanged bundle keeps its file and its build code, so that
/// players download only what has changed. The files of one former release stay for those who are at it.
class Packer {
public:
    std::vector<std::string> sources;
    std::string output;  ///< takes "sorrel_bundle/releasebundle/"
    std::string builtInFile;
    std::string key;                  ///< of the bundles, 16 letters
    std::string signKey, resVersion;  ///< the list is signed with this key for that version, if there is one
    bool isStrict = false;            ///< refuses also what names something that is not there yet

    /// Answers what it did, behind a line for each name that nothing has; nothing when nothing has changed.
    /// An Error has a line for each problem, and leaves what was packed before as it was.
    std::string Run();

private:
    std::vector<PlannedBundle> Plan(const BundleRules& rules, Problems& problems) const;
    void AddIndexes(std::vector<PlannedBundle>& bundles) const;
    BundleDict Write(const std::vector<PlannedBundle>& bundles, const BundleDict& old, int& changed) const;
    void DeleteOtherBundles(const std::vector<BundleDict>& releases) const;
    std::string Stamp() const;

    std::string Folder() const { return output + "/sorrel_bundle/releasebundle/"; }
};

}  // namespace halcyon
