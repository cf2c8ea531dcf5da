/*
 * Finds assets by path in the open bundles, or by stem in one built-in bundle, and has their
 * objects made on request. Load and LoadAsync share a lookup that gives the function set by
 * OpenWith one chance to open a bundle before they give up. Freeing goes over the open bundles
 * until a pass frees nothing, then again from posts to the main thread.
 */
#include "engine/asset/Assets.h"

#include <algorithm>

#include "engine/asset/BundleFile.h"
#include "engine/asset/PackedAsset.h"
#include "engine/core/Text.h"
#include "engine/platform/MainThread.h"

namespace halcyon::Assets {

// Allocated and left to the end of the process, so no destructor of a static object can find it
// gone.
static Ptr<Bundle>& BuiltIn() {
    static Ptr<Bundle>& bundle = *new Ptr<Bundle>;
    return bundle;
}

/// Without the extension, if it has one.
static std::string_view StemOf(const BundleFile::Entry& entry) {
    // The min keeps the subtraction from wrapping when the kind is longer than the name.
    const std::size_t size = entry.name.size() - std::min(entry.name.size(), entry.kind.size());
    return Text::EqualIgnoringCase(entry.name.substr(size), entry.kind) ? entry.name.substr(0, size)
                                                                        : entry.name;
}

static std::function<void(std::string_view path)>& Opener() {
    static auto& open = *new std::function<void(std::string_view path)>;
    return open;
}
void OpenWith(std::function<void(std::string_view path)> open) {
    Opener() = std::move(open);
}

static PackedAsset* Find(std::string_view path, const Type& type) {
    PackedAsset* asset = AssetIndex::Find(path, type);
    if (asset || !Opener()) return asset;
    // The lookup is repeated because the function returns nothing; it may have opened no bundle,
    // and then the result is still null.
    Opener()(path);
    return AssetIndex::Find(path, type);
}

Ptr<Asset> Load(std::string_view path, const Type& type) {
    PackedAsset* asset = Find(path, type);
    return asset ? asset->Get(type) : nullptr;
}

// Does not call the function of OpenWith, so an asset whose bundle is not open yet counts as
// absent here although Load may find it.
bool Has(std::string_view path) {
    return AssetIndex::Find(path, Asset::StaticType());
}

Ptr<AssetLoading> LoadAsync(std::string_view path, const Type& type) {
    PackedAsset* asset = Find(path, type);
    return asset ? Make<AssetLoading>(*asset, type) : nullptr;
}

void OpenBuiltIn(const std::string& file) {
    UseBuiltIn(Make<Bundle>(BundleFile::Open(file, 0, {}), file));
}
void UseBuiltIn(Ptr<Bundle> bundle) {
    // The old bundle leaves the index before the new one takes its place; its objects are not
    // destroyed, so holders keep them.
    if (BuiltIn()) BuiltIn()->Unload();
    BuiltIn() = std::move(bundle);
}

Ptr<Asset> LoadBuiltIn(std::string_view path, const Type& type) {
    if (!BuiltIn()) return nullptr;
    PackedAsset* best = nullptr;
    // Several assets can share a stem, so the best fit for the type wins. The comparison is
    // strict: on a tie the earlier one stays, and Fit::None is not chosen.
    for (PackedAsset& asset : BuiltIn()->GetAssets())
        if (Text::EqualIgnoringCase(StemOf(asset.GetEntry()), path) &&
            asset.GetFit(type) > (best ? best->GetFit(type) : PackedAsset::Fit::None))
            best = &asset;
    return best ? best->Get(type) : nullptr;
}

void EndFrame() {
    for (const Ptr<Bundle>& bundle : Bundle::AllOpen())
        bundle->GetFile()->LetGo();
}

/// Whether there was anything to free.
static bool DropUnreferenced() {
    bool dropped = false;
    for (const Ptr<Bundle>& bundle : Bundle::AllOpen())
        for (PackedAsset& asset : bundle->GetAssets())
            dropped |= asset.DropUnreferenced();
    // What is freed may have been the last to hold others.
    if (dropped) DropUnreferenced();
    return dropped;
}

/// Destroyed objects, those of a freed template too, hold their assets to the end of the frame.
static void DropAgainNextFrame() {
    // Posts itself again after each pass that freed something, so the chain ends with the first
    // pass that finds nothing.
    MainThread::Post([] {
        if (DropUnreferenced()) DropAgainNextFrame();
    });
}

void UnloadUnreferenced() {
    DropUnreferenced();
    DropAgainNextFrame();
}

}  // namespace halcyon::Assets
