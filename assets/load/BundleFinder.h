#pragma once

#include "assets/XAssetConfig.h"
#include "engine/asset/BundleManifest.h"

namespace halcyon {

/// Knows which bundle holds an asset, and what that bundle depends on. Both stand in bundles of their own,
/// which are read when the first asset is looked up.
class BundleFinder {
public:
    bool Knows(std::string_view assetPath);
    /// Nothing for an asset that is in no bundle, which is logged.
    std::optional<std::string> GetBundleName(std::string_view assetPath);
    /// Direct and indirect ones; none before the first asset was looked up.
    std::vector<std::string> GetAllDependencies(std::string_view bundleName) const;
    void Clear() { *this = {}; }  ///< reads everything again

private:
    struct Project {
        Ptr<BundleManifest> manifest;
        Ptr<XAssetConfig> assets;
    };
    void SetUp();
    const Ptr<XAssetConfig>& AssetsBeside(std::string_view assetPath);

    Project m_Client, m_Art;
    bool m_IsSetUp = false;
};

}  // namespace halcyon
