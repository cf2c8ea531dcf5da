/*
 * Finds the bundle that holds an asset, by an index over the asset list that is made at the first
 * lookup. FindBundleName searches quietly, and GetBundleName adds the error in the log; the
 * descriptions register the fields and methods by name.
 */
#include "assets/XAssetConfig.h"

#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"

namespace halcyon {

const std::string* XAssetConfig::FindBundleName(std::string_view assetPath) {
    // The index holds views and pointers into assetList instead of copies. If the list grew or
    // were replaced later, they would dangle.
    if (m_BundleNames.empty()) {
        m_BundleNames.reserve(assetList.size());
        // Of two entries with the same path the first one counts, as emplace keeps what is there.
        for (const XBundleFileConfig& asset : assetList)
            m_BundleNames.emplace(asset.assetPath, &asset.bundleName);
    }
    // Only the wanted path is lowered. The keys are used as they stand, so a path stored with a
    // capital letter would not be found.
    const auto found = m_BundleNames.find(Text::ToLower(assetPath));
    return found == m_BundleNames.end() ? nullptr : found->second;
}

std::optional<std::string> XAssetConfig::GetBundleName(std::string_view assetPath) {
    if (const std::string* name = FindBundleName(assetPath)) return *name;
    XLogger::LogError("can not find bundle name for:" + std::string(assetPath) +
                      ", from project:" + *TypeOf<BundleProjectType>().FindNameOf(int(projectType)));
    return std::nullopt;
}

HALCYON_DESCRIBE(XBundleFileConfig) {
    type.Stored("bundleName", &XBundleFileConfig::bundleName)
        .Stored("assetPath", &XBundleFileConfig::assetPath)
        .ReadOnly("bundleName", &XBundleFileConfig::bundleName)
        .ReadOnly("assetPath", &XBundleFileConfig::assetPath);
}
// The list has no setter here, which fits the index that points into it.
HALCYON_DESCRIBE(XAssetConfig) {
    type.Stored("assetList", &XAssetConfig::assetList)
        .ReadOnly("assetList", &XAssetConfig::assetList)
        .Property("projectType", &XAssetConfig::projectType)
        .Method("GetBundleName", &XAssetConfig::GetBundleName);
}
HALCYON_DESCRIBE(XDirConfig) {
    type.Stored("dir", &XDirConfig::dir)
        .Stored("useBundle", &XDirConfig::useBundle)
        .Stored("projectType", &XDirConfig::projectType)
        .ReadOnly("dir", &XDirConfig::dir)
        .ReadOnly("useBundle", &XDirConfig::useBundle)
        .ReadOnly("projectType", &XDirConfig::projectType);
}
HALCYON_DESCRIBE(XAssetLoadTypeConfig) {
    type.Stored("defaultConfig", &XAssetLoadTypeConfig::defaultConfig)
        .Stored("dirList", &XAssetLoadTypeConfig::dirList)
        .ReadOnly("defaultConfig", &XAssetLoadTypeConfig::defaultConfig)
        .ReadOnly("dirList", &XAssetLoadTypeConfig::dirList);
}

}  // namespace halcyon
