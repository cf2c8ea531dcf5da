#pragma once

#include <list>
#include <unordered_map>

#include "engine/asset/Asset.h"

namespace halcyon {

/// Loaded assets by name, "nothing" too for those that are known to be missing. The one not used for the
/// longest time leaves first.
class XAssetCache final : public Counted {
    HALCYON_CLASS(XAssetCache, Counted)
public:
    void SetCacheTime(float seconds) { m_CacheTime = seconds; }
    void SetCacheCount(int count) { m_CacheCount = count; }
    void SetKickoutCallback(Callback<void(const std::string& name)> callback) {
        m_WhenOut = std::move(callback);
    }

    void Add(std::string_view name, const Ptr<Asset>& asset);  ///< a name that is there keeps its asset
    Ptr<Asset> Get(std::string_view name);                     ///< an Error for an unknown name
    /// False for an unknown name, and for an asset of another class.
    bool TryGet(std::string_view name, const Type* type, Ptr<Asset>* asset);
    bool ContainsKey(std::string_view name) const { return m_Places.contains(name); }
    void UpdateCache();  ///< lets go of the last one when its time is over

private:
    struct XCacheNode {
        std::string assetName;
        double dieTime;
        Ptr<Asset> cacheAsset;
    };
    using Nodes = std::list<XCacheNode>;

    void DropLast();

    float m_CacheTime = 120;
    int m_CacheCount = 200;
    Callback<void(const std::string&)> m_WhenOut;
    Nodes m_Nodes;  // the one used last comes first
    std::unordered_map<std::string_view, Nodes::iterator> m_Places;
};

}  // namespace halcyon
