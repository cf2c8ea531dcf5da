#pragma once

#include <array>

#include "assets/XAssetConfig.h"
#include "engine/asset/BundleManifest.h"

namespace halcyon {

/// Knows which bundle holds an asset, and what that bundle depends on. Both stand in bundles of their own,
/// which are read when the first asset is looked up.
///
/// There are two projects. The rules that tell an asset's project are as old as the client: a release may
/// have moved it since, or have new folders. So the other project is asked as well.
class BundleFinder {
public:
    bool Knows(std::string_view assetPath) { return FindBundleName(assetPath) != nullptr; }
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
    /// The asset maps, beginning with that of the project which the rules name.
    std::array<Ptr<XAssetConfig>, 2> GetMaps(std::string_view assetPath);
    const std::string* FindBundleName(std::string_view assetPath);

    Project m_Client, m_Art;
    bool m_IsSetUp = false;
};

}  // namespace halcyon
