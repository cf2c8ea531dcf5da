/*
 * Tells which bundle holds an asset and what a bundle depends on, from one manifest and one asset
 * map for each of two projects. The first path lookup reads all four through SetUp; GetMaps then
 * puts the map of the likelier project first and FindBundleName stops at the first hit.
 * GetAllDependencies does not start that reading, so a path lookup has to come before it.
 */
#include "assets/load/BundleFinder.h"

#include "assets/XBundleUtils.h"
#include "assets/store/VersionManager.h"
#include "framework/log/XLogger.h"

namespace halcyon {
namespace {

/// The one object that is needed of a bundle. Nothing when the bundle cannot be opened.
template <class T>
Ptr<T> TakeObject(const std::string& bundleName, std::string_view object) {
    const Ptr<Bundle> bundle = VersionManager::GetInstance()->OpenBundle(bundleName);
    if (!bundle) return nullptr;
    // Taken before the bundle is unloaded; the caller keeps the object and not the bundle.
    const Ptr<T> taken = bundle->Load<T>(object);
    bundle->Unload();
    return taken;
}

}  // namespace

void BundleFinder::SetUp() {
    // The flag is set before anything is read, so a failed read is not repeated with each lookup.
    // Only Clear resets it.
    if (std::exchange(m_IsSetUp, true)) return;
    m_Client = {TakeObject<BundleManifest>("client_bundle", "AssetBundleManifest"),
                TakeObject<XAssetConfig>("client_assetmap.bundle", "XAssetMap.asset")};
    m_Art = {TakeObject<BundleManifest>("art_bundle", "AssetBundleManifest"),
             TakeObject<XAssetConfig>("art_assetmap.bundle", "XAssetMap.asset")};
    if (!m_Client.manifest) XLogger::LogError("ClientManifestPath 初始化失败：");
    if (!m_Art.manifest) XLogger::LogError("ArtMainfestPath 初始化失败：");
    if (m_Client.assets) m_Client.assets->projectType = BundleProjectType::client_bundle;
    if (m_Art.assets) m_Art.assets->projectType = BundleProjectType::art_bundle;
}

std::array<Ptr<XAssetConfig>, 2> BundleFinder::GetMaps(std::string_view assetPath) {
    SetUp();
    const bool isArt =
        XBundleUtils::GetAssetBundleProject(assetPath).projectType == BundleProjectType::art_bundle;
    // Either entry is null when its map could not be read, so callers check each one.
    return {(isArt ? m_Art : m_Client).assets, (isArt ? m_Client : m_Art).assets};
}

const std::string* BundleFinder::FindBundleName(std::string_view assetPath) {
    for (const Ptr<XAssetConfig>& map : GetMaps(assetPath))
        if (const std::string* name = map ? map->FindBundleName(assetPath) : nullptr) return name;
    return nullptr;
}

std::optional<std::string> BundleFinder::GetBundleName(std::string_view assetPath) {
    if (const std::string* name = FindBundleName(assetPath)) return *name;
    // This one logs that it has none.
    const Ptr<XAssetConfig> map = GetMaps(assetPath).front();
    return map ? map->GetBundleName(assetPath) : std::nullopt;
}

std::vector<std::string> BundleFinder::GetAllDependencies(std::string_view bundleName) const {
    // The first letter alone decides: "art_bundle" goes to the art manifest, "client_bundle" and
    // every name without a leading 'a' to the client one.
    const Ptr<BundleManifest>& manifest = (bundleName.starts_with('a') ? m_Art : m_Client).manifest;
    return manifest ? manifest->GetAllDependencies(bundleName) : std::vector<std::string>();
}

}  // namespace halcyon
