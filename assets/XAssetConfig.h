#pragma once

#include <optional>
#include <unordered_map>

#include "engine/asset/DataAsset.h"

namespace halcyon {

HALCYON_ENUM(BundleProjectType, client_bundle, art_bundle)

struct XBundleFileConfig {
    HALCYON_PLAIN(XBundleFileConfig)
    std::string bundleName;
    std::string assetPath;  ///< in lower case
};

/// The asset map of a project: which bundle holds an asset.
class XAssetConfig final : public DataAsset {
    HALCYON_CLASS(XAssetConfig, DataAsset)
public:
    /// In any case of letters; null for an unknown asset.
    const std::string* FindBundleName(std::string_view assetPath);
    /// The same, with an error in the log.
    std::optional<std::string> GetBundleName(std::string_view assetPath);

    std::vector<XBundleFileConfig> assetList;  ///< not to be changed once an asset was looked up
    BundleProjectType projectType = BundleProjectType::client_bundle;

private:
    std::unordered_map<std::string_view, const std::string*> m_BundleNames;  // by path; both lie in the list
};

struct XDirConfig {
    HALCYON_PLAIN(XDirConfig)
    std::string dir;  ///< what asset paths begin with
    bool useBundle = true;
    BundleProjectType projectType = BundleProjectType::client_bundle;
};

/// Which project an asset belongs to: that of the last folder in the list that its path begins with.
class XAssetLoadTypeConfig final : public DataAsset {
    HALCYON_CLASS(XAssetLoadTypeConfig, DataAsset)
public:
    XDirConfig defaultConfig;
    std::vector<XDirConfig> dirList;
};

}  // namespace halcyon
