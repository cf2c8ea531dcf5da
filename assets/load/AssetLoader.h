#pragma once

#include <optional>

#include "assets/load/PolledLoader.h"
#include "engine/asset/Asset.h"

namespace halcyon {

class BundleLoader;

class AssetRequest final : public LoadRequest<Ptr<Asset>> {
    HALCYON_CLASS(AssetRequest, Counted)
public:
    using LoadRequest::LoadRequest;

private:
    std::string_view GetErrorPrefix() const override { return "Asset LoadComplete Callback Error:\n"; }
};

/// Gets assets out of their bundles, by paths like "UI/Icon/Coin.png".
class AssetLoader final : public PolledLoader<AssetRequest> {
    HALCYON_PLAIN(AssetLoader)

    static inline int StatLoadCount = 0;  ///< loads since the start

    explicit AssetLoader(BundleLoader& bundles) : PolledLoader(5), m_Bundles(bundles) {}

    Ptr<Asset> LoadAsset(const std::string& path, const Type& type);
    /// Everything of that class in the asset's bundle. Nothing without the bundle.
    std::optional<std::vector<Ptr<Asset>>> LoadAllAsset(const std::string& path, const Type& type);
    Ptr<AssetRequest> LoadAssetAsync(const std::string& path, const Type& type, const WhenDone& then,
                                     const WhenProgress& progress);

private:
    class AssetLoadNode;

    BundleLoader& m_Bundles;
};

}  // namespace halcyon
