#pragma once

#include "assets/XAssetConfig.h"
#include "engine/asset/BundleManifest.h"

namespace halcyon {

/// Knows which bundle holds an asset, and what that bundle depends on. Both stand in bundles of their own,
/// which are read when the first asset is looked up.
class BundleFinder {
public:
    /// Nothing for an asset that is in no bundle.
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

    Project m_Client, m_Art;
    bool m_IsSetUp = false;
};

}  // namespace halcyon
