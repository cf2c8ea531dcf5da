#include "assets/load/AssetLoader.h"

#include "assets/XBundleUtils.h"
#include "assets/load/BundleRequestMax.h"

namespace halcyon {

/// Waits for the bundle, then for the asset.
class AssetLoader::AssetLoadNode final : public Node {
public:
    AssetLoadNode(BundleLoader& bundles, std::string path, const Type& type)
        : m_Bundles(bundles), m_Path(std::move(path)), m_Type(type) {}

    void Start() override {
        const Ptr<AssetLoadNode> self = this;
        m_WaitsForBundle = true;
        m_Bundles.LoadBundleAsync(m_Path, [self](const Ptr<Bundle>& bundle) { self->OnBundle(bundle); });
    }
    bool IsDone() const override { return !m_WaitsForBundle && (!m_Loading || m_Loading->IsDone()); }
    float GetProgress() const override { return m_Loading ? m_Loading->GetProgress() : 0; }

    Ptr<Asset> TakeResult() override {
        const Ptr<Asset> asset = m_Loading ? m_Loading->GetAsset() : nullptr;
        if (!asset) XLogger::LogError("can not find asset:" + m_Path);
        return asset;
    }

private:
    void OnBundle(const Ptr<Bundle>& bundle) {
        m_WaitsForBundle = false;
        if (bundle)
            m_Loading = bundle->LoadAsync(XBundleUtils::GetBundleAssetPath(m_Path), m_Type);
        else
            XLogger::LogError("AssetLoader From Bundle Error:" + m_Path);
    }

    BundleLoader& m_Bundles;
    const std::string m_Path;
    const Type& m_Type;
    bool m_WaitsForBundle = false;
    Ptr<AssetLoading> m_Loading;
};

Ptr<Asset> AssetLoader::LoadAsset(const std::string& path, const Type& type) {
    ++StatLoadCount;
    const std::string name = XBundleUtils::GetBundleAssetPath(path);
    const Ptr<Bundle> bundle = m_Bundles.LoadBundleByAssetPath(path);
    const Ptr<Asset> asset = bundle ? bundle->Load(name, type) : nullptr;
    if (!asset) XLogger::LogError(path + " is not find! " + name);
    return asset;
}

std::optional<std::vector<Ptr<Asset>>> AssetLoader::LoadAllAsset(const std::string& path, const Type& type) {
    ++StatLoadCount;
    if (const Ptr<Bundle> bundle = m_Bundles.LoadBundleByAssetPath(path)) return bundle->LoadAll(type);
    XLogger::LogError(XBundleUtils::GetBundleAssetPath(path) + " is not find!");
    return std::nullopt;
}

Ptr<AssetRequest> AssetLoader::LoadAssetAsync(const std::string& path, const Type& type, const WhenDone& then,
                                              const WhenProgress& progress) {
    ++StatLoadCount;
    return Join(path + ":" + type.GetName(), Make<AssetRequest>(path, then, progress),
                [&] { return Make<AssetLoadNode>(m_Bundles, path, type); });
}

HALCYON_DESCRIBE(AssetRequest) {
    DescribeRequest(type, "assetPath");
}

HALCYON_DESCRIBE(AssetLoader) {
    type.ReadOnly("StatLoadCount", &AssetLoader::StatLoadCount);
}

}  // namespace halcyon
