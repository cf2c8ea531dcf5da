/*
 * Turns content files into the assets of a bundle and tries them out before anything is written.
 * Add picks the treatment by extension and reports an Error as a problem of that file, so the
 * others go on. BakeRecipes and CheckContent open all bundles in memory through Checker, which
 * gets told of references and problems during loading and writes them back to the planned bundles.
 * It finds them by index, so assets may be appended while a Checker lives, but not removed or
 * moved.
 */
#include "tools/pack/PlannedBundle.h"

#include <algorithm>
#include <map>

#include "assets/XBundleUtils.h"
#include "config/ConfigFacade.h"
#include "engine/asset/Assets.h"
#include "engine/asset/BundleFile.h"
#include "engine/asset/PackJson.h"
#include "engine/asset/PackedAsset.h"
#include "engine/core/Error.h"
#include "engine/core/Json.h"
#include "engine/core/Text.h"
#include "engine/navigation/NavMap.h"
#include "engine/object/Nothing.h"
#include "engine/platform/Files.h"
#include "lua/ScriptState.h"
#include "tools/pack/Baker.h"
#include "tools/pack/CheckTables.h"
#include "tools/pack/Pieces.h"

namespace halcyon {

/// Kinds that are packed as they are, but written by people.
constexpr std::string_view kTexts[] = {".json", ".lua", ".shader", ".txt"};

void PlannedBundle::Add(const ContentFile& file, const Pieces& pieces, Problems& problems) {
    const std::string kind = XBundleUtils::GetFileExt(file.path),
                      stem = XBundleUtils::GetPathNoExt(file.path);
    try {
        // Recipes wait for BakeRecipes, which runs when the files of all bundles have been added.
        if (kind == ".bake") return recipes.push_back(file);
        if (kind == ".tsv") {
            TableWriter table(Files::ReadText(file.file),
                              Tables::FindRowClass(XBundleUtils::GetFileName(file.path)));
            for (const std::string& problem : table.problems)
                problems.Add(file, problem);
            // One table makes two assets: "Item.tsv" gives "ItemBidx.bytes" and "Item.bytes".
            // Their bytes are moved out of the writer, and the rest of it is kept in tables for
            // CheckTables.
            Add(file.file, stem + "Bidx.bytes", ".bytes", std::move(table.index));
            Add(file.file, stem + ".bytes", ".bytes", std::move(table.data));
            tables.emplace_back(file, std::move(table));
            return;
        }
        if (kind == ".graph") {
            const std::string packed = PackJson(Json::Parse(Files::ReadText(file.file)));
            // Nothing uses this object afterwards. It is built so that an Error from reading the
            // packed graph comes up here and is told with the file.
            const NavMap checked(packed);
            return Add(file.file, stem + ".bytes", ".bytes", packed);
        }
        const AssetKind* known = AssetKind::Find(kind);
        if (!known) throw Error("no kind of asset has the extension \"" + kind + "\"");
        if (known->isData) {
            const Json data = Json::Parse(Files::ReadText(file.file));
            // Only templates and scenes are written in the short form; other data is packed as it
            // stands.
            const bool isTree = kind == ".prefab" || kind == ".scene";
            return Add(file.file, file.path, kind, PackJson(isTree ? pieces.Expand(data) : data));
        }
        std::string bytes =
            std::ranges::count(kTexts, kind) ? Files::ReadText(file.file) : Files::Read(file.file);
        if (kind == ".lua") ScriptState::CheckSyntax(bytes);
        Add(file.file, file.path, kind, std::move(bytes));
    } catch (const Error& error) {
        problems.Add(file, error.Message());
    } catch (const Pieces::IsBroken&) {
        // The Pieces constructor has already told what is wrong with the piece, so the file that
        // uses it is excused and gets no problem of its own.
        problems.Excuse(file.path);
    }
}

// assets and files go in step: SourceOf reads both at the same index, so whoever adds to or
// removes from one must do the same to the other.
void PlannedBundle::Add(const std::string& file, std::string path, std::string kind, std::string bytes) {
    assets.push_back({std::move(path), std::move(kind), std::move(bytes), {}});
    files.push_back(file);
}

// The opened bundle is made from the assets as they are at this moment; what is added to the plan
// later is not in it.
Ptr<Bundle> PlannedBundle::Open() const {
    BundleWriter writer;
    for (const BundleWriter::Asset& asset : assets)
        writer.Add(asset);
    return Make<Bundle>(BundleFile::FromBytes(writer.Write(), {}), name);
}

namespace {

class Checker final : public ContentWatcher {
public:
    Checker(std::vector<PlannedBundle>& bundles, Problems& problems)
        : m_Bundles(bundles), m_Problems(problems) {
        for (PlannedBundle& bundle : bundles) {
            m_Opened.push_back(bundle.Open());
            for (PackedAsset& asset : m_Opened.back()->GetAssets()) {
                const auto source =
                    std::ranges::find_if(bundle.assets, [&](const BundleWriter::Asset& planned) {
                        return planned.name == asset.GetEntry().name && planned.kind == asset.GetEntry().kind;
                    });
                // An index is kept and not a pointer to the planned asset, because BakeRecipes
                // appends to assets while this object lives, and that may move them.
                m_Origins[&asset] = {&bundle, std::size_t(source - bundle.assets.begin())};
            }
        }
        Assets::UseBuiltIn(m_Opened.front());
        // Set when all bundles are open and m_Origins is full, and cleared before the destructor
        // unloads them, since the callbacks look up each asset there and at() throws for an
        // unknown one.
        current = this;
    }
    ~Checker() override {
        current = nullptr;
        for (const Ptr<Bundle>& bundle : m_Opened)
            bundle->Unload(true);
        Graveyard::Empty();
    }

    void LoadAll() {
        for (const Ptr<Bundle>& bundle : m_Opened)
            bundle->LoadAll(Asset::StaticType());
    }

private:
    struct Origin {
        PlannedBundle* bundle;
        std::size_t index;
    };

    void OnReference(const PackedAsset& asset, const PackedAsset& needed) override {
        const Origin from = m_Origins.at(&asset), to = m_Origins.at(&needed);
        std::vector<std::string>& references = from.bundle->assets[from.index].references;
        const std::string& name = to.bundle->assets[to.index].name;
        // References within a bundle are noted too, each name once, however often it is used.
        if (!std::ranges::count(references, name)) references.push_back(name);
        // Only a reference to another bundle makes a need, and one to the built-in file makes
        // none. AllNeeds relies on this, as the built-in file is not among its bundles.
        if (to.bundle == from.bundle || to.bundle == &m_Bundles.front()) return;
        from.bundle->needs.insert(to.bundle->name);
        if (from.bundle == &m_Bundles.front()) OnProblem(asset, name + " is not built in");
    }

    void OnProblem(const PackedAsset& asset, const std::string& problem) override {
        const Origin origin = m_Origins.at(&asset);
        m_Problems.Add(origin.bundle->SourceOf(origin.index), problem);
    }
    bool HasToldOf(std::string_view path) const override { return m_Problems.IsAbout(path); }

    std::vector<PlannedBundle>& m_Bundles;
    Problems& m_Problems;
    std::vector<Ptr<Bundle>> m_Opened;
    std::map<const PackedAsset*, Origin> m_Origins;
};

/// Names are compared without regard to case, here as in the client. The first one stays.
void CheckNames(PlannedBundle& bundle, Problems& problems) {
    std::map<std::string, std::string> seen;
    for (std::size_t i = 0; i < bundle.assets.size(); ++i) {
        const auto [other, isNew] = seen.emplace(Text::ToLower(bundle.assets[i].name), bundle.files[i]);
        if (isNew) continue;
        // Told before the asset is erased, since SourceOf needs its entry.
        problems.Add(bundle.SourceOf(i), "it has the same name as " + other->second);
        bundle.assets.erase(bundle.assets.begin() + std::ptrdiff_t(i));
        // Stepping back makes the loop look at what has moved up: when index 2 is erased, the
        // former 3 is now 2, i falls to 1 and the loop raises it to 2. It cannot fall below zero,
        // as the first name is always new.
        bundle.files.erase(bundle.files.begin() + std::ptrdiff_t(i--));
    }
}

}  // namespace

void BakeRecipes(std::vector<PlannedBundle>& bundles, Problems& problems) {
    // Opening every bundle is costly work that is needed only if there is something to bake.
    if (std::ranges::all_of(bundles, [](const PlannedBundle& bundle) { return bundle.recipes.empty(); }))
        return;
    Checker opened(bundles, problems);
    for (PlannedBundle& bundle : bundles)
        for (const ContentFile& recipe : bundle.recipes) {
            // Caught for each recipe, so one that fails does not keep the others from being baked.
            try {
                for (BundleWriter::Asset& asset :
                     Bake(Files::ReadText(recipe.file), XBundleUtils::GetPathNoExt(recipe.path)))
                    bundle.Add(recipe.file, asset.name, asset.kind, std::move(asset.bytes));
            } catch (const Error& error) {
                problems.Add(recipe, error.Message());
            }
        }
}

void CheckContent(std::vector<PlannedBundle>& bundles, Problems& problems) {
    // Doubles must go before the Checker is made: erasing later would shift the indexes it keeps.
    for (PlannedBundle& bundle : bundles)
        CheckNames(bundle, problems);
    Checker opened(bundles, problems);
    opened.LoadAll();
    CheckTables(bundles, problems);
}

}  // namespace halcyon
