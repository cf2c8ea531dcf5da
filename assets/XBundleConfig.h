#pragma once

#include "assets/XAssetConfig.h"

namespace halcyon {

HALCYON_ENUM(XBundleStrategy, OneDirOneBundle, OneFileOneBundle, SmartSplitBundle, NoBundle)

/// Assets that go into a bundle of a given name.
struct XBundleNameConfig {
    HALCYON_PLAIN(XBundleNameConfig)
    std::string bundleName;
    std::vector<std::string> assetPathList;
};

/// How the files below a folder are spread over bundles.
struct XBundleDirConfig {
    HALCYON_PLAIN(XBundleDirConfig)
    std::string dir;
    XBundleStrategy mainStrategy = XBundleStrategy::OneDirOneBundle;
    int SplitCount = 1;  ///< how many bundles share the files of a SmartSplitBundle
};

/// The bundles of one project. Only the bundle builder reads it.
class XBundleConfig final : public DataAsset {
    HALCYON_CLASS(XBundleConfig, DataAsset)
public:
    BundleProjectType bundleProjectType = BundleProjectType::client_bundle;
    std::vector<XBundleNameConfig> bundleNameList;
    std::vector<XBundleDirConfig> dirBundleList;
    std::vector<std::string> sheetList;  ///< folders whose pictures share textures
};

}  // namespace halcyon
