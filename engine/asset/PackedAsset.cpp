/*
 * Turns packed entries into objects on demand and finds them by name across open bundles. Get
 * makes an object through Make, which uses what a worker has prepared or else prepares the entry
 * itself, then runs the maker with a Reader. The Reader looks up each named asset in AssetIndex
 * and calls its Get, so making one asset makes those it needs. Prepare starts that work ahead for
 * a whole tree of references. Problems end in Tell, which goes to the watcher if there is one,
 * else to the log.
 */
#include "engine/asset/PackedAsset.h"

#include <unordered_map>
#include <unordered_set>
#include <utility>

#include "engine/asset/Bundle.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace halcyon {
namespace {

void Tell(const PackedAsset& asset, LogKind kind, const std::string& problem) {
    if (ContentWatcher::current) return ContentWatcher::current->OnProblem(asset, problem);
    Log::Write(kind, std::string(asset.GetEntry().name) + ": " + problem);
}

AssetMaker PrepareEntry(const AssetKind& kind, const BundleFile& file, const BundleFile::Entry& entry) {
    // Kinds that prepare in place get the entry's shared bytes, the others get what Read returns.
    if (const auto* inPlace = std::get_if<1>(&kind.prepare)) return (*inPlace)(file.Share(entry));
    return std::get<0>(kind.prepare)(file.Read(entry));
}

/// Finds what one asset names.
class Reader final : public FieldReader {
public:
    explicit Reader(const PackedAsset& asset) : m_Asset(asset) {}

    Object* FindInTemplate(std::string_view, const Type&) override {
        throw Error("only templates and scenes have objects");
    }
    Ptr<Counted> FindAsset(std::string_view path, const Type& type) override {
        // The asset's own bundle is preferred when several have the name.
        PackedAsset* needed = AssetIndex::Find(path, type, &m_Asset.GetBundle());
        if (needed && ContentWatcher::current) ContentWatcher::current->OnReference(m_Asset, *needed);
        const Ptr<Asset> object = needed ? needed->Get(type) : nullptr;
        // With a watcher, a needed asset that has already been told of gives null here, so its
        // problem is not blamed on this one too.
        if (object || (ContentWatcher::current && ContentWatcher::current->HasToldOf(path))) return object;
        throw Error((needed ? "there is no sound " : "there is no ") + type.GetName() + " " +
                    std::string(path));
    }
    void Report(const std::string& problem) override { Tell(m_Asset, LogKind::Warning, problem); }

private:
    const PackedAsset& m_Asset;
};

}  // namespace

// ---- Objects ----

PackedAsset::Fit PackedAsset::GetFit(const Type& type) const {
    const AssetKind* kind = AssetKind::Find(m_Entry->kind);
    if (!kind) return Fit::None;
    // A class below the kind's own passes as well, since the class of a data asset is known once
    // it is made. Get then checks the object.
    if (kind->type().IsA(type) || type.IsA(kind->type())) return Fit::IsOne;
    return kind->secondType && kind->secondType().IsA(type) ? Fit::GivesOne : Fit::None;
}

Ptr<Asset> PackedAsset::Get(const Type& type) {
    // Fit::None covers an unknown kind, so the Find below cannot give null.
    if (!m_Bundle->IsOpen() || GetFit(type) == Fit::None) return nullptr;
    const AssetKind& kind = *AssetKind::Find(m_Entry->kind);
    if (!m_First) m_First = Make(kind);
    // After a failure m_First stays null, and the next Get tries again.
    if (!m_First || m_First->GetType().IsA(type)) return m_First;
    if (!kind.secondType || !kind.secondType().IsA(type)) return nullptr;
    if (!m_Second && (m_Second = kind.makeSecond(m_First))) m_Second->SetPath(std::string(m_Entry->name));
    return m_Second;
}

Ptr<Asset> PackedAsset::Make(const AssetKind& kind) {
    try {
        // If A needs B and B needs A, the second Make of A throws here instead of recursing
        // without end.
        if (std::exchange(m_IsBeingMade, true)) throw Error("it needs itself");
        // Null when nobody waits for the preparation any more; the entry is then prepared on this
        // thread.
        const Preparation preparation = std::exchange(m_Preparation, {}).lock();
        const AssetMaker make =
            preparation ? preparation->Take() : PrepareEntry(kind, *m_Bundle->GetFile(), *m_Entry);
        Reader reader(*this);
        const Ptr<Asset> object = make(reader);
        object->SetPath(std::string(m_Entry->name));
        m_IsBeingMade = false;
        return object;
    } catch (const DamagedBytes& damage) {
        Tell(*this, LogKind::Error, damage.Message());
        m_Bundle->TellDamage();
    } catch (const Error& error) {
        Tell(*this, LogKind::Error, error.Message());
    } catch (...) {
        Tell(*this, LogKind::Error, CurrentExceptionText());
    }
    m_IsBeingMade = false;
    return nullptr;
}

void PackedAsset::Prepare(std::vector<Preparation>& work) {
    // Breadth first over the references. The list grows while it is walked, hence the index, and
    // `seen` ends cycles.
    std::vector<PackedAsset*> needed{this};
    std::unordered_set<PackedAsset*> seen{this};
    for (std::size_t i = 0; i < needed.size(); ++i) {
        PackedAsset& asset = *needed[i];
        const AssetKind* kind = AssetKind::Find(asset.m_Entry->kind);
        // Its references are skipped with it.
        if (asset.m_First || !kind) continue;
        Preparation preparation = asset.m_Preparation.lock();
        if (!preparation)
            preparation = std::make_shared<Background<AssetMaker>>(
                [kind, file = asset.m_Bundle->GetFile(), entry = asset.m_Entry] {
                    return PrepareEntry(*kind, *file, *entry);
                });
        asset.m_Preparation = preparation;
        // The asset keeps just a weak pointer, so `work` is what keeps a new preparation alive.
        work.push_back(std::move(preparation));
        asset.m_Entry->references.ForEach([&](std::string_view, const DataNode& name) {
            PackedAsset* next = AssetIndex::Find(name.ToText(), Asset::StaticType(), asset.m_Bundle);
            if (next && seen.insert(next).second) needed.push_back(next);
        });
    }
}

bool PackedAsset::DropUnreferenced() {
    // A count of 1 is the holder in this PackedAsset.
    const auto isFree = [](const Ptr<Asset>& asset) { return asset && asset->GetHolderCount() == 1; };
    // The second goes before the first, from which it was made: a sprite that holds its texture
    // would keep the texture's count above 1.
    bool dropped = isFree(m_Second);
    if (dropped) m_Second = nullptr;
    if (!isFree(m_First)) return dropped;
    m_First = nullptr;
    return true;
}

void PackedAsset::Drop(bool destroysObjects) {
    for (Ptr<Asset>* object : {&m_Second, &m_First}) {
        // Destroy reaches those who still hold the object; without it they keep a working one.
        if (*object && destroysObjects) (*object)->Destroy();
        *object = nullptr;
    }
    m_Preparation.reset();
}

// ---- Names ----

static std::unordered_multimap<std::uint64_t, PackedAsset*>& AllNames() {
    // Never freed, so it can still be used while other statics are destroyed.
    static auto& names = *new std::unordered_multimap<std::uint64_t, PackedAsset*>;
    return names;
}

void AssetIndex::Add(Bundle& bundle) {
    for (PackedAsset& asset : bundle.GetAssets())
        AllNames().emplace(asset.GetEntry().nameHash, &asset);
}

void AssetIndex::Remove(Bundle& bundle) {
    for (PackedAsset& asset : bundle.GetAssets()) {
        auto [begin, end] = AllNames().equal_range(asset.GetEntry().nameHash);
        // Other assets may share the hash, so the address decides. The bundle must have been
        // added, as the loop does not look for the end.
        while (begin->second != &asset)
            ++begin;
        AllNames().erase(begin);
    }
}

PackedAsset* AssetIndex::Find(std::string_view name, const Type& type, const Bundle* bundle, bool only) {
    PackedAsset* found = nullptr;
    const auto [begin, end] = AllNames().equal_range(BundleFile::HashName(name));
    for (auto i = begin; i != end; ++i) {
        PackedAsset& asset = *i->second;
        const bool isPreferred = &asset.GetBundle() == bundle;
        // An asset of the preferred bundle replaces one found elsewhere, while others count just
        // until something is found. The cheap checks come before the comparison of names, which
        // settles equal hashes.
        if ((!isPreferred && (only || found)) || asset.GetFit(type) == PackedAsset::Fit::None) continue;
        if (Text::EqualIgnoringCase(asset.GetEntry().name, name)) found = &asset;
    }
    return found;
}

}  // namespace halcyon
