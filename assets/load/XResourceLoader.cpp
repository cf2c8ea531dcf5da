/*
 * Puts one entry point in front of the asset, bundle, scene and file loaders, and shares one cache
 * between the synchronous and the asynchronous way to an asset. Both ask the cache first and add
 * to it what the asset loader brings; scenes, files and whole-bundle loads go past it. OnFrame
 * updates the four loaders. ServeAll sends the pools and the engine's own asset requests here as
 * well.
 */
#include "assets/load/XResourceLoader.h"

#include "engine/asset/Assets.h"
#include "engine/core/Text.h"
#include "engine/platform/Files.h"
#include "framework/objectpool/TemplateSource.h"

namespace halcyon {
namespace {

/// Templates for the pools.
class PoolTemplates final : public TemplateSource {
public:
    // Lets a pool wait for an asset request. Without a request it counts as done, so nobody waits
    // for something that was not started.
    struct RequestLoading final : Loading {
        bool IsDone() override { return !request || request->IsDone(); }
        void Stop() override {
            if (request) request->StopRequest();
        }
        Ptr<AssetRequest> request;
    };

    Ptr<ObjectTemplate> Load(const std::string& path) override {
        return XResourceLoader::GetInstance()->LoadAsset<ObjectTemplate>(path);
    }
    Ptr<Loading> LoadAsync(const std::string& path) override {
        const auto loading = Make<RequestLoading>();
        loading->request =
            XResourceLoader::GetInstance()->LoadAssetAsync(path, &ObjectTemplate::StaticType(), {});
        // A template that is already cached gives no request. Null then tells the pool that there
        // is nothing to wait for.
        return loading->request ? loading : nullptr;
    }
};

}  // namespace

void XResourceLoader::ServeAll() {
    // Use gets a pointer, so the object must outlive this call; as a static it does.
    static PoolTemplates templates;
    TemplateSource::Use(&templates);
    Assets::OpenWith([](std::string_view path) { GetInstance()->LoadBundleByAssetPath(std::string(path)); });
}

void XResourceLoader::OnFrame() {
    m_AssetLoader.UpdateLoader();
    m_BundleLoader.UpdateLoader();
    m_SceneLoader.UpdateLoader();
    m_FileLoader.UpdateLoader();
}

// ---- Assets ----

Ptr<Asset> XResourceLoader::LoadAsset(const std::string& path, const Type* type) {
    Ptr<Asset> asset;
    if (m_AssetCache->TryGet(path, type, &asset)) return asset;
    asset = m_AssetLoader.LoadAsset(path, *type);
    // Only a success is remembered here: after a failure the next call tries the loader again.
    if (asset) m_AssetCache->Add(path, asset);
    return asset;
}

std::optional<std::vector<Ptr<Asset>>> XResourceLoader::LoadAllAsset(const std::string& path,
                                                                     const Type* type) {
    return m_AssetLoader.LoadAllAsset(path, *type);
}

Ptr<AssetRequest> XResourceLoader::LoadAssetAsync(const std::string& path, const Type* type,
                                                  const AssetLoader::WhenDone& then,
                                                  const AssetLoader::WhenProgress& progress) {
    Ptr<Asset> cached;
    if (m_AssetCache->TryGet(path, type, &cached)) {
        then(cached);
        return nullptr;
    }
    const auto keep = [this, path, then](const Ptr<Asset>& asset) {
        // Nothing is remembered as missing only if no bundle is known for the path. When a known
        // bundle fails to deliver, the cache stays as it was and a later call can try again. The
        // cache is filled before the callback runs, so a callback that asks for the same path
        // finds it.
        if (asset || !m_BundleLoader.getBundleFinder().Knows(path)) m_AssetCache->Add(path, asset);
        then(asset);
    };
    return m_AssetLoader.LoadAssetAsync(path, *type, keep, progress);
}

void XResourceLoader::UnLoadCacheResource(bool) {
    // The new cache starts with its default limits, 120 seconds and 200 entries. Assets that
    // others still hold live on through their own pointers.
    m_AssetCache = Make<XAssetCache>();
}

// ---- Bundles and files ----

void XResourceLoader::TestSaveBundleList() {
    const auto& bundles = m_BundleLoader.GetAllLoadedBundle();
    std::string names;
    for (const auto& [name, bundle] : bundles)
        names += name + "\n";
    // The count is part of the file name: twelve bundles give BundleLoad_12.log, and a second save
    // at the same count goes to the same file.
    Files::Write(Folders::Get().persistentData + "/BundleLoad_" + Text::From(bundles.Size()) + ".log", names);
}

void XResourceLoader::LoadFileAsync(OptionalText path, const FileLoader::WhenDone& then,
                                    const FileLoader::WhenProgress& progress) {
    if (path.empty()) return then(Bytes());
    m_FileLoader.LoadFileAsync(std::string(path), then, progress);
}

HALCYON_DESCRIBE(XResourceLoader) {
    // The typed pointer picks this overload; the template of the same name would leave the bare
    // name ambiguous.
    Ptr<Asset> (XResourceLoader::*const loadAsset)(const std::string&, const Type*) =
        &XResourceLoader::LoadAsset;
    DescribeSingleton(type)
        .Method("LoadAsset", loadAsset)
        .Method("LoadAllAsset", &XResourceLoader::LoadAllAsset)
        .Method("LoadAssetAsync", &XResourceLoader::LoadAssetAsync, nullptr)
        .Method("UnLoadCacheResource", &XResourceLoader::UnLoadCacheResource)
        .Method("LoadBundleByAssetPath", &XResourceLoader::LoadBundleByAssetPath)
        .Method("LoadBundleByName", &XResourceLoader::LoadBundleByName)
        .Method("LoadBundleAsync", &XResourceLoader::LoadBundleAsync)
        .Method("GetBundleName", &XResourceLoader::GetBundleName)
        .Method("TestSaveBundleList", &XResourceLoader::TestSaveBundleList)
        .Method("LoadScene", &XResourceLoader::LoadScene)
        .Method("LoadSceneAsync", &XResourceLoader::LoadSceneAsync, SceneMode::Single)
        .Method("LoadSceneAsyncMax", &XResourceLoader::LoadSceneAsyncMax)
        .Method("LoadFileAsync", &XResourceLoader::LoadFileAsync, nullptr)
        .Method("StopLoadFile", &XResourceLoader::StopLoadFile)
        .Method("WriteFileAsync", &XResourceLoader::WriteFileAsync);
}

}  // namespace halcyon
