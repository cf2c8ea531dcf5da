#pragma once

#include "engine/asset/AssetKind.h"
#include "engine/asset/Background.h"
#include "engine/asset/BundleFile.h"

namespace halcyon {

class Bundle;

/// One asset of an open bundle: packed until somebody asks for its object. Main thread only.
class PackedAsset {
public:
    using Preparation = std::shared_ptr<Background<AssetMaker>>;

    PackedAsset(Bundle& bundle, const BundleFile::Entry& entry) : m_Bundle(&bundle), m_Entry(&entry) {}

    Bundle& GetBundle() const { return *m_Bundle; }
    const BundleFile::Entry& GetEntry() const { return *m_Entry; }

    enum class Fit { None, GivesOne, IsOne };
    /// By its kind; what is in a data asset shows when it is read. A picture is a texture and gives a sprite.
    Fit GetFit(const Type& type) const;
    /// Made now if need be. Nothing when it is of another class; when it is damaged, the log tells.
    Ptr<Asset> Get(const Type& type);

    /// Lets workers read and decode it and all that it needs, as far as that has no object yet. What there is
    /// to wait for is added to `work`.
    void Prepare(std::vector<Preparation>& work);

    /// Drops the objects if nobody else holds them; true when it did.
    bool DropUnreferenced();
    void Drop(bool destroysObjects);

private:
    Ptr<Asset> Make(const AssetKind& kind);

    Bundle* m_Bundle;
    const BundleFile::Entry* m_Entry;
    Ptr<Asset> m_First, m_Second;                         // see AssetKind
    std::weak_ptr<Background<AssetMaker>> m_Preparation;  // lasts as long as somebody waits for it
    bool m_IsBeingMade = false;
};

/// The assets of all open bundles, by name.
class AssetIndex {
public:
    static void Add(Bundle& bundle);
    static void Remove(Bundle& bundle);

    /// Null when there is none. `bundle` is where to look first, or the only place.
    static PackedAsset* Find(std::string_view name, const Type& type, const Bundle* bundle = nullptr,
                             bool only = false);
};

/// Hears of everything that is read. The bundle builder reads content with the code that players run, and
/// refuses what has a problem here; without a watcher, problems go to the log.
class ContentWatcher {
public:
    virtual ~ContentWatcher() = default;
    virtual void OnReference(const PackedAsset& asset, const PackedAsset& needed) = 0;
    virtual void OnProblem(const PackedAsset& asset, const std::string& problem) = 0;
    /// Whether that asset has a problem of its own. Then it is none of those who need it.
    virtual bool HasToldOf(std::string_view /*path*/) const { return false; }

    static inline ContentWatcher* current = nullptr;
};

}  // namespace halcyon
