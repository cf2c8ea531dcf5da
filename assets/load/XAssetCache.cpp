/*
 * Caches assets by name in a list with the most recently used in front, and a map from each name
 * to its place there. Add and successful lookups move an entry forward; DropLast removes from the
 * back, when there are too many or the last has expired, and reports the name.
 */
#include "assets/load/XAssetCache.h"

#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

void XAssetCache::Add(std::string_view name, const Ptr<Asset>& asset) {
    if (const auto found = m_Places.find(name); found != m_Places.end()) {
        // A known name only moves forward: it keeps its first asset and dieTime. Splicing leaves
        // the iterators in m_Places valid.
        m_Nodes.splice(m_Nodes.begin(), m_Nodes, found->second);
    } else {
        m_Nodes.push_front({std::string(name), Clock::Time() + m_CacheTime, asset});
        m_Places.emplace(m_Nodes.front().assetName, m_Nodes.begin());
    }
    if (int(m_Nodes.size()) > m_CacheCount) DropLast();
}

Ptr<Asset> XAssetCache::Get(std::string_view name) {
    Ptr<Asset> asset;
    if (!TryGet(name, &Asset::StaticType(), &asset))
        throw Error("The asset cache has no " + std::string(name));
    return asset;
}

bool XAssetCache::TryGet(std::string_view name, const Type* type, Ptr<Asset>* asset) {
    const auto found = m_Places.find(name);
    if (found == m_Places.end()) return false;
    const Ptr<Asset>& cached = found->second->cacheAsset;
    // A null asset passes for any type. A mismatch changes neither the order nor the output.
    if (cached && !cached->GetType().IsA(*type)) return false;
    m_Nodes.splice(m_Nodes.begin(), m_Nodes, found->second);
    *asset = cached;
    return true;
}

void XAssetCache::UpdateCache() {
    // Only the last entry is checked. If A expires at 10 and B at 15, but A was used later,
    // nothing goes at 11; B goes after 15, and A in the next call.
    if (!m_Nodes.empty() && Clock::Time() > m_Nodes.back().dieTime) DropLast();
}

void XAssetCache::DropLast() {
    if (m_Nodes.empty()) return;
    Nodes last;
    // Moved into a local list so that the name outlives the entry for the callback, which finds
    // the cache already without it.
    last.splice(last.end(), m_Nodes, std::prev(m_Nodes.end()));
    m_Places.erase(last.front().assetName);
    m_WhenOut(last.front().assetName);
}

HALCYON_DESCRIBE(XAssetCache) {
    type.Constructor<>()
        .Method("SetCacheTime", &XAssetCache::SetCacheTime)
        .Method("SetCacheCount", &XAssetCache::SetCacheCount)
        .Method("SetKickoutCallback", &XAssetCache::SetKickoutCallback)
        .Method("Add", &XAssetCache::Add)
        .Method("Get", &XAssetCache::Get)
        .Method("TryGet", &XAssetCache::TryGet)
        .Method("UpdateCache", &XAssetCache::UpdateCache)
        .Method("ContainsKey", &XAssetCache::ContainsKey);
}

}  // namespace halcyon
