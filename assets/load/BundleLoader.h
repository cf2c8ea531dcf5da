#pragma once

#include "assets/load/BundleFinder.h"
#include "assets/load/PolledLoader.h"
#include "engine/asset/Bundle.h"

namespace halcyon {

class BundleRequest final : public LoadRequest<Ptr<Bundle>> {
    HALCYON_CLASS(BundleRequest, Counted)
public:
    using LoadRequest::LoadRequest;

private:
    std::string_view GetErrorPrefix() const override { return "Bundle LoadComplete Callback Error:\n"; }
};

class BundleRequestMax;

/// Opens bundles, with all that they depend on, and keeps them. One that has failed counts as loaded, without
/// a bundle, and is not tried again.
class BundleLoader final : public PolledLoader<BundleRequest> {
    HALCYON_PLAIN(BundleLoader)

    static inline int StatLoadCount = 0;  ///< loads since the start

    BundleLoader() : PolledLoader(3) {}

    Ptr<Bundle> LoadBundleByAssetPath(const std::string& assetPath);
    Ptr<Bundle> LoadBundleByName(const std::string& bundleName);

    /// Where there is nothing to wait for, it answers inside the call and gives no request.
    Ptr<BundleRequestMax> LoadBundleAsync(const std::string& assetPath, const WhenDone& then);
    /// That bundle alone. No request for one that is loaded.
    Ptr<BundleRequest> LoadSingleAsync(const std::string& bundleName, const WhenProgress& progress,
                                       const WhenDone& then);
    bool IsLoading(std::string_view bundleName) const { return FindRequests(bundleName) != nullptr; }

    Ptr<Bundle> GetAssetBundle(std::string_view bundleName) const;
    Ptr<Bundle> GetAssetBundleByAssetPath(std::string_view assetPath);
    bool ContainAssetBundle(std::string_view bundleName) const { return m_Bundles.Contains(bundleName); }
    const OrderedMap<std::string, Ptr<Bundle>>& GetAllLoadedBundle() const { return m_Bundles; }
    /// The bundle and all that it depends on, as far as they are not loaded.
    std::vector<std::string> GetMissing(const std::string& bundleName) const;
    BundleFinder& getBundleFinder() { return m_Finder; }

    void UnLoadBundle(std::string_view bundleName, bool unloadAllLoadedObjects);
    void UnLoadBundleByAssetPath(std::string_view assetPath, bool unloadAllLoadedObjects);
    void UnLoadAllBundle(bool unloadAllLoadedObjects);

private:
    class ABCreateRequestWrapper;

    Ptr<Bundle> LoadFile(const std::string& bundleName);
    /// Answers the bundle that counts from now on.
    Ptr<Bundle> AddCache(const std::string& bundleName, const Ptr<Bundle>& bundle);

    BundleFinder m_Finder;
    OrderedMap<std::string, Ptr<Bundle>> m_Bundles;
};

}  // namespace halcyon
