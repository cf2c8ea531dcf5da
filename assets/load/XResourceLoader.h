#pragma once

#include "assets/load/AssetLoader.h"
#include "assets/load/BundleRequestMax.h"
#include "assets/load/FileLoader.h"
#include "assets/load/SceneLoader.h"
#include "assets/load/XAssetCache.h"
#include "framework/modules/XSingletonBehavior.h"
#include "framework/text/OptionalText.h"

namespace halcyon {

/// Loads everything that the game loads: assets by path, with their bundles, out of a cache if they are
/// there; scenes; and plain files. What takes time completes in a later frame; what is there at once
/// completes inside the call, and then there is no request to wait for.
class XResourceLoader final : public XSingletonBehavior<XResourceLoader> {
    HALCYON_CLASS(XResourceLoader, Component)
public:
    /// From now on the pools, and whoever asks the engine itself for an asset, get it from here too.
    static void ServeAll();

    // ---- Assets: "UI/Icon/Coin.png" ----

    Ptr<Asset> LoadAsset(const std::string& path, const Type* type);
    template <class T>
    Ptr<T> LoadAsset(const std::string& path) {
        return LoadAsset(path, &TypeOf<T>()).template As<T>();
    }
    /// Everything of that class in the asset's bundle.
    std::optional<std::vector<Ptr<Asset>>> LoadAllAsset(const std::string& path, const Type* type);
    /// A path that is in no bundle stays missing until the cache is dropped.
    Ptr<AssetRequest> LoadAssetAsync(const std::string& path, const Type* type,
                                     const AssetLoader::WhenDone& then,
                                     const AssetLoader::WhenProgress& progress = {});
    void UnLoadCacheResource(bool unloadAllLoadedObjects);  ///< drops the cache; the flag changes nothing

    // ---- Bundles ----

    Ptr<Bundle> LoadBundleByAssetPath(const std::string& path) {
        return m_BundleLoader.LoadBundleByAssetPath(path);
    }
    Ptr<Bundle> LoadBundleByName(const std::string& name) { return m_BundleLoader.LoadBundleByName(name); }
    Ptr<BundleRequestMax> LoadBundleAsync(const std::string& assetPath, const BundleLoader::WhenDone& then) {
        return m_BundleLoader.LoadBundleAsync(assetPath, then);
    }
    std::optional<std::string> GetBundleName(std::string_view assetPath) {
        return m_BundleLoader.getBundleFinder().GetBundleName(assetPath);
    }
    void TestSaveBundleList();  ///< writes the names of the loaded bundles to a file in the data folder

    // ---- Scenes; see SceneLoader ----

    void LoadScene(const std::string& name) { m_SceneLoader.LoadScene(name); }
    void LoadSceneAsync(const std::string& name, const SceneLoader::WhenProgress& progress,
                        const SceneLoader::WhenDone& then, SceneMode mode = SceneMode::Single) {
        m_SceneLoader.LoadSceneAsync(name, progress, then, mode);
    }
    void LoadSceneAsyncMax(const std::string& name, const SceneLoader::WhenProgress& progress,
                           const SceneLoader::WhenDone& then) {
        m_SceneLoader.LoadSceneAsyncMax(name, progress, then);
    }

    // ---- Files ----

    /// An empty path is an empty file.
    void LoadFileAsync(OptionalText path, const FileLoader::WhenDone& then,
                       const FileLoader::WhenProgress& progress = {});
    /// One of those who wait for it.
    void StopLoadFile(const std::string& path) { m_FileLoader.StopLoad(path); }
    void WriteFileAsync(const std::string& path, const std::optional<Bytes>& bytes) {
        m_FileLoader.WriteFileAsync(path, bytes);
    }

protected:
    void OnFrame() override;

private:
    BundleLoader m_BundleLoader;
    AssetLoader m_AssetLoader{m_BundleLoader};
    SceneLoader m_SceneLoader{m_BundleLoader};
    FileLoader m_FileLoader;
    Ptr<XAssetCache> m_AssetCache = Make<XAssetCache>();
};

}  // namespace halcyon
