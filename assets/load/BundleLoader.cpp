/*
 * Opens bundles together with what they depend on, at once or over several frames, and keeps them
 * by name in m_Bundles. Both ways take their names from GetMissing and store through AddCache,
 * which settles what happens when one bundle is opened twice. The later way queues one
 * ABCreateRequestWrapper for each name; UpdateLoader starts it, polls it and takes its result. A
 * failed opening is stored as null, so ContainAssetBundle tells that it was tried, and
 * GetAssetBundle whether there is a bundle.
 */
#include "assets/load/BundleLoader.h"

#include "assets/XBundleUtils.h"
#include "assets/download/BundleDownloader.h"
#include "assets/load/BundleRequestMax.h"
#include "assets/store/VersionManager.h"

namespace halcyon {

/// A bundle's file on its way, after its download if it is on the server only.
class BundleLoader::ABCreateRequestWrapper final : public Node {
public:
    ABCreateRequestWrapper(BundleLoader& loader, std::string bundleName)
        : m_Loader(loader), m_BundleName(std::move(bundleName)) {}

    void Start() override {
        // With nothing opened, IsDone is true straight away, and TakeResult gets the stored bundle
        // from AddCache.
        if (m_Loader.ContainAssetBundle(m_BundleName)) return;  // by somebody who could not wait
        const std::string path = GetPath();
        if (!XBundleUtils::IsWebAddress(path)) return Open(path);

        const Ptr<BundleInfo> info = VersionManager::GetInstance()->GetServerBundleInfo(m_BundleName);
        // The callback holds the node, which therefore lives until the download has answered, even
        // if the loader lets go of it.
        const Ptr<ABCreateRequestWrapper> self = this;
        BundleDownloader::GetInstance()->DownloadAsync(info, [self, info](bool isStored) {
            self->m_IsDownloading = false;
            if (!isStored) return;
            VersionManager::GetInstance()->AddPersistFile(info);
            // The path is asked for again once the file is registered, since the first answer was
            // a web address.
            self->Open(self->GetPath());
        });
        // Set after the call, so that the node counts as done if DownloadAsync throws. It relies
        // on the callback coming later than the return of that call.
        m_IsDownloading = true;
    }
    // Also done when a download failed or there was no path: m_Opening is then null, and
    // TakeResult reports the failure.
    bool IsDone() const override { return !m_IsDownloading && (!m_Opening || m_Opening->IsDone()); }
    float GetProgress() const override { return m_Opening ? m_Opening->GetProgress() : 0; }

    Ptr<Bundle> TakeResult() override {
        const Ptr<Bundle> bundle =
            m_Loader.AddCache(m_BundleName, m_Opening ? m_Opening->GetBundle() : nullptr);
        if (!bundle) XLogger::LogError("Bundle Load error " + m_BundleName);
        return bundle;
    }

private:
    std::string GetPath() const {
        return VersionManager::GetInstance()->GetBundlePath(m_BundleName).value_or("");
    }
    void Open(const std::string& path) {
        if (!path.empty()) m_Opening = XBundleUtils::LoadFromFileAsync(path, m_BundleName);
    }

    BundleLoader& m_Loader;
    const std::string m_BundleName;
    Ptr<BundleOpening> m_Opening;
    bool m_IsDownloading = false;
};

// ---- At once ----

Ptr<Bundle> BundleLoader::LoadBundleByAssetPath(const std::string& assetPath) {
    if (const auto name = m_Finder.GetBundleName(assetPath)) return LoadBundleByName(*name);
    XLogger::LogError("can not find bundle for asset:" + assetPath);
    return nullptr;
}

Ptr<Bundle> BundleLoader::LoadBundleByName(const std::string& bundleName) {
    // GetMissing puts the bundle itself last, so its dependencies are opened before it. One that
    // fails is stored as null and does not stop the others.
    for (const std::string& missing : GetMissing(bundleName))
        AddCache(missing, LoadFile(missing));
    return GetAssetBundle(bundleName);
}

Ptr<Bundle> BundleLoader::LoadFile(const std::string& bundleName) {
    ++StatLoadCount;
    return VersionManager::GetInstance()->OpenBundle(bundleName);
}

Ptr<Bundle> BundleLoader::AddCache(const std::string& bundleName, const Ptr<Bundle>& bundle) {
    // A new name is stored even with a null bundle. For a known name, a null entry is replaced,
    // but an existing bundle stays: if LoadBundleByName opens one while its queued load is under
    // way, the queued result is unloaded and its waiters get the first bundle.
    if (m_Bundles.Add(bundleName, bundle)) return bundle;
    Ptr<Bundle>& known = m_Bundles[bundleName];
    if (!known)
        known = bundle;
    else if (bundle)
        bundle->Unload();  // the same file, opened twice
    return known;
}

// ---- Later ----

Ptr<BundleRequestMax> BundleLoader::LoadBundleAsync(const std::string& assetPath, const WhenDone& then) {
    const std::string name = m_Finder.GetBundleName(assetPath).value_or("");
    if (name.empty() || GetMissing(name).empty()) {
        then(GetAssetBundle(name));
        return nullptr;
    }
    const auto group = Make<BundleRequestMax>(*this, name, then);
    group->LoadBundleAsync();
    return group;
}

Ptr<BundleRequest> BundleLoader::LoadSingleAsync(const std::string& bundleName, const WhenProgress& progress,
                                                 const WhenDone& then) {
    // A bundle that failed earlier is refused too, because its null entry counts as loaded.
    if (ContainAssetBundle(bundleName)) {
        XLogger::LogError("bundle have aready loaded." + bundleName);
        return nullptr;
    }
    return Join(bundleName, Make<BundleRequest>(bundleName, then, progress), [&] {
        // Runs only if there is no load of that name to join, so the count is of loads and not of
        // requests.
        ++StatLoadCount;
        return Make<ABCreateRequestWrapper>(*this, bundleName);
    });
}

// ---- What is loaded ----

Ptr<Bundle> BundleLoader::GetAssetBundle(std::string_view bundleName) const {
    const Ptr<Bundle>* bundle = m_Bundles.Find(bundleName);
    return bundle ? *bundle : nullptr;
}
Ptr<Bundle> BundleLoader::GetAssetBundleByAssetPath(std::string_view assetPath) {
    return GetAssetBundle(m_Finder.GetBundleName(assetPath).value_or(""));
}

std::vector<std::string> BundleLoader::GetMissing(const std::string& bundleName) const {
    // The finder knows dependencies only after an asset lookup; before that, the bundle itself is
    // all that can be listed.
    std::vector<std::string> names = m_Finder.GetAllDependencies(bundleName);
    names.push_back(bundleName);
    std::erase_if(names, [this](const std::string& name) { return ContainAssetBundle(name); });
    return names;
}

void BundleLoader::UnLoadBundle(std::string_view bundleName, bool unloadAllLoadedObjects) {
    // Held here so that the bundle outlives its entry until Unload. Erasing a null entry lets a
    // failed bundle be tried again. Dependencies stay loaded.
    const Ptr<Bundle> bundle = GetAssetBundle(bundleName);
    m_Bundles.Erase(bundleName);
    if (bundle) bundle->Unload(unloadAllLoadedObjects);
}
void BundleLoader::UnLoadBundleByAssetPath(std::string_view assetPath, bool unloadAllLoadedObjects) {
    if (const auto name = m_Finder.GetBundleName(assetPath)) UnLoadBundle(*name, unloadAllLoadedObjects);
}
void BundleLoader::UnLoadAllBundle(bool unloadAllLoadedObjects) {
    // The name is copied because erasing the entry destroys the key, which UnLoadBundle would
    // otherwise still be viewing.
    while (!m_Bundles.IsEmpty())
        UnLoadBundle(std::string(m_Bundles.begin()->first), unloadAllLoadedObjects);
    m_Finder.Clear();
}

HALCYON_DESCRIBE(BundleLoader) {
    type.ReadOnly("StatLoadCount", &BundleLoader::StatLoadCount);
}

}  // namespace halcyon
