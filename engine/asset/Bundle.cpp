/*
 * Turns bundle files into open bundles and their entries into shared objects, at once or as
 * operations. A new bundle enters the asset index and the list of open bundles in its constructor,
 * and Unload takes it out of both. Both ways of opening end in OpenWith, where failures become a
 * log entry, a call to the damage listener and a null result. The operations let workers read and
 * prepare, while the bundle or asset itself is made in Step.
 */
#include "engine/asset/Bundle.h"

#include <algorithm>

#include "engine/asset/PackedAsset.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {
namespace {

std::vector<Ptr<Bundle>>& OpenBundles() {
    static auto& bundles = *new std::vector<Ptr<Bundle>>;
    return bundles;
}

std::string& Key() {
    static std::string& key = *new std::string;
    return key;
}

std::function<void(const std::string& file)>& DamageListener() {
    static auto& tell = *new std::function<void(const std::string& file)>;
    return tell;
}

using FilePointer = std::shared_ptr<const BundleFile>;

/// `getFile` throws when it fails.
template <class GetFile>
Ptr<Bundle> OpenWith(const std::string& name, const GetFile& getFile) {
    try {
        return Make<Bundle>(getFile(), name);
    } catch (const Error& error) {
        Log::Error("Cannot open the bundle " + name + ": " + error.Message());
    } catch (...) {
        Log::CurrentException("Cannot open the bundle " + name);
    }
    if (DamageListener()) DamageListener()(name);
    return nullptr;
}

}  // namespace

void Bundle::SetKey(std::string key) {
    Key() = std::move(key);
}

void Bundle::WhenDamaged(std::function<void(const std::string& file)> tell) {
    DamageListener() = std::move(tell);
}
void Bundle::TellDamage() const {
    if (DamageListener()) DamageListener()(m_Name);
}

Ptr<Bundle> Bundle::Open(const std::string& file, std::uint64_t offset) {
    return OpenWith(file, [&] { return BundleFile::Open(file, offset, Key()); });
}
// The key is copied at this moment; a later SetKey does not change an opening that is already on
// its way.
Ptr<BundleOpening> Bundle::OpenAsync(const std::string& file, std::uint64_t offset) {
    return Make<BundleOpening>(file, offset, Key());
}

Bundle::Bundle(FilePointer file, std::string name) : m_File(std::move(file)), m_Name(std::move(name)) {
    // Lookups give out pointers to these elements and AssetLoading keeps a reference to one, so
    // the vector must not grow after the constructor.
    m_Assets.reserve(m_File->GetEntries().size());
    for (const BundleFile::Entry& entry : m_File->GetEntries())
        m_Assets.emplace_back(*this, entry);
    AssetIndex::Add(*this);
    // The list is a holder too: a bundle that nobody else holds stays alive until Unload.
    OpenBundles().push_back(this);
}
Bundle::~Bundle() = default;

void Bundle::Unload(bool destroysObjects) {
    if (!m_IsOpen) return;
    // The list may be the last holder, and erasing from it would then delete this bundle before
    // its assets are dropped.
    const Ptr<Bundle> self = this;  // until the end of this function
    m_IsOpen = false;
    // Taken out of the index before the objects are dropped, so a lookup during the drop no longer
    // finds them.
    AssetIndex::Remove(*this);
    std::erase(OpenBundles(), self);
    for (PackedAsset& asset : m_Assets)
        asset.Drop(destroysObjects);
}

const std::vector<Ptr<Bundle>>& Bundle::AllOpen() {
    return OpenBundles();
}

// ---- Objects ----

PackedAsset* Bundle::Find(std::string_view name, const Type& type) const {
    const std::string_view root = m_File->GetRoot();
    // With the root "content/", "Content/UI/Coin.png" becomes "UI/Coin.png". A name shorter than
    // the root does not match and stays whole; an empty root removes nothing.
    if (Text::EqualIgnoringCase(name.substr(0, root.size()), root)) name.remove_prefix(root.size());
    return AssetIndex::Find(name, type, this, true);
}

Ptr<Asset> Bundle::Load(std::string_view name, const Type& type) {
    PackedAsset* asset = Find(name, type);
    return asset ? asset->Get(type) : nullptr;
}

Ptr<AssetLoading> Bundle::LoadAsync(std::string_view name, const Type& type) {
    PackedAsset* asset = Find(name, type);
    return asset ? Make<AssetLoading>(*asset, type) : nullptr;
}

// Makes each object of the type that does not exist yet, so this can be slow for a large bundle.
// Assets that give nothing are left out. The order is that of the file's index.
std::vector<Ptr<Asset>> Bundle::LoadAll(const Type& type) {
    std::vector<Ptr<Asset>> all;
    for (PackedAsset& asset : m_Assets)
        if (Ptr<Asset> object = asset.Get(type)) all.push_back(std::move(object));
    return all;
}

// ---- Operations ----

struct BundleOpening::Work {
    std::string name;
    Background<FilePointer> file;
};

// The lambda copies its values, since it may run on a worker after the caller's arguments are
// gone. The work is queued before Begin is called.
BundleOpening::BundleOpening(const std::string& file, std::uint64_t offset, std::string key)
    : m_Work(new Work{file, Background<FilePointer>([=] { return BundleFile::Open(file, offset, key); })}) {
    Begin();
}
BundleOpening::~BundleOpening() = default;

bool BundleOpening::Step(bool now) {
    if (!now && !m_Work->file.IsReady()) return false;
    // Take runs inside OpenWith, so what the worker threw is reported here, on the thread that
    // steps. With `now` it does the work itself or waits for the worker that has begun. It gives
    // its result once, so Step must not run again after returning true.
    m_Bundle = OpenWith(m_Work->name, [this] { return m_Work->file.Take(); });
    return true;
}

Ptr<Bundle> BundleOpening::GetBundle() {
    Finish();
    return m_Bundle;
}

struct AssetLoading::Work {
    PackedAsset& asset;
    Ptr<Bundle> bundle;  // keeps `asset`
    const Type& type;
    std::vector<PackedAsset::Preparation> preparations;
};

AssetLoading::AssetLoading(PackedAsset& asset, const Type& type)
    : m_Work(new Work{asset, &asset.GetBundle(), type, {}}) {
    // Filled before Begin, so that the first Step already sees what it has to wait for.
    asset.Prepare(m_Work->preparations);
    Begin();
}
AssetLoading::~AssetLoading() = default;

bool AssetLoading::Step(bool now) {
    const auto isReady = [](const PackedAsset::Preparation& work) { return work->IsReady(); };
    // An asset with nothing to prepare passes at once, as all_of is true for an empty list. With
    // `now`, Get is called even while preparations are still running.
    if (!now && !std::ranges::all_of(m_Work->preparations, isReady)) return false;
    m_Asset = m_Work->asset.Get(m_Work->type);
    return true;
}

Ptr<Asset> AssetLoading::GetAsset() {
    Finish();
    return m_Asset;
}

float AssetLoading::GetProgress() const {
    if (IsDone()) return 1;
    const auto& work = m_Work->preparations;
    const auto isReady = [](const PackedAsset::Preparation& work) { return work->IsReady(); };
    // The 1 added stands for making the object after the preparations: 3 of 3 ready gives 0.75,
    // and 1 is reached when the operation is done. It also avoids a division by zero.
    return float(std::ranges::count_if(work, isReady)) / float(work.size() + 1);
}

HALCYON_DESCRIBE(Bundle) {}
HALCYON_DESCRIBE(BundleOpening) {}
HALCYON_DESCRIBE(AssetLoading) {}

}  // namespace halcyon
