#include "tools/pack/PlannedBundle.h"

#include <algorithm>
#include <filesystem>
#include <map>

#include "assets/XBundleUtils.h"
#include "config/table/TableWriter.h"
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
#include "tools/pack/Baker.h"
#include "tools/pack/Pieces.h"

namespace halcyon {

std::vector<ContentFile> FindContent(const std::vector<std::string>& sources, const std::string& folder) {
    std::vector<ContentFile> files;
    for (const std::string& source : sources) {
        const std::filesystem::path root = std::filesystem::path(source) / folder;
        if (!std::filesystem::is_directory(root)) continue;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(root))
            if (entry.is_regular_file() && !XBundleUtils::IsIngoreFile(entry.path().string()))
                files.push_back(
                    {entry.path().lexically_relative(root).generic_string(), entry.path().string()});
    }
    std::ranges::stable_sort(files, {}, &ContentFile::path);
    return files;
}

void PlannedBundle::Add(const ContentFile& file, const Pieces& pieces, Problems& problems) {
    BundleWriter::Asset asset{file.path, XBundleUtils::GetFileExt(file.path), {}, {}};
    try {
        if (asset.kind == ".bake") return recipes.push_back(file);
        if (asset.kind == ".tsv") {
            const TableWriter table(Files::Read(file.file));
            const std::string stem = XBundleUtils::GetPathNoExt(file.path);
            assets.push_back({stem + "Bidx.bytes", ".bytes", table.index, {}});
            assets.push_back({stem + ".bytes", ".bytes", table.data, {}});
            files.insert(files.end(), 2, file.file);
            return;
        }
        if (asset.kind == ".graph") {
            const std::string packed = PackJson(Json::Parse(Files::Read(file.file)));
            const NavMap checked(packed);
            assets.push_back({XBundleUtils::GetPathNoExt(file.path) + ".bytes", ".bytes", packed, {}});
            return files.push_back(file.file);
        }
        const AssetKind* kind = AssetKind::Find(asset.kind);
        if (!kind) throw Error("no kind of asset has the extension \"" + asset.kind + "\"");
        asset.bytes = Files::Read(file.file);
        if (kind->isData) {
            const Json data = Json::Parse(asset.bytes);
            const bool isTree = asset.kind == ".prefab" || asset.kind == ".scene";
            asset.bytes = PackJson(isTree ? pieces.Expand(data) : data);
        }
        assets.push_back(std::move(asset));
        files.push_back(file.file);
    } catch (const Error& error) {
        problems.push_back(file.file + ": " + error.Message());
    }
}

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
                m_Origins[&asset] = {&bundle, std::size_t(source - bundle.assets.begin())};
            }
        }
        Assets::UseBuiltIn(m_Opened.front());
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
        if (!std::ranges::count(references, name)) references.push_back(name);
        if (to.bundle == from.bundle || to.bundle == &m_Bundles.front()) return;
        from.bundle->needs.insert(to.bundle->name);
        if (from.bundle == &m_Bundles.front()) OnProblem(asset, name + " is not built in");
    }

    void OnProblem(const PackedAsset& asset, const std::string& problem) override {
        const Origin origin = m_Origins.at(&asset);
        m_Problems.push_back(origin.bundle->files[origin.index] + ": " + problem);
    }

    std::vector<PlannedBundle>& m_Bundles;
    Problems& m_Problems;
    std::vector<Ptr<Bundle>> m_Opened;
    std::map<const PackedAsset*, Origin> m_Origins;
};

/// Names are compared without regard to case, here as in the client.
void CheckNames(const PlannedBundle& bundle, Problems& problems) {
    std::map<std::string, std::string> seen;
    for (std::size_t i = 0; i < bundle.assets.size(); ++i) {
        const auto [other, isNew] = seen.emplace(Text::ToLower(bundle.assets[i].name), bundle.files[i]);
        if (!isNew) problems.push_back(bundle.files[i] + ": it has the same name as " + other->second);
    }
}

}  // namespace

void BakeRecipes(std::vector<PlannedBundle>& bundles, Problems& problems) {
    if (std::ranges::all_of(bundles, [](const PlannedBundle& bundle) { return bundle.recipes.empty(); }))
        return;
    Checker opened(bundles, problems);
    for (PlannedBundle& bundle : bundles)
        for (const ContentFile& recipe : bundle.recipes) {
            try {
                for (BundleWriter::Asset& asset :
                     Bake(Files::Read(recipe.file), XBundleUtils::GetPathNoExt(recipe.path))) {
                    bundle.assets.push_back(std::move(asset));
                    bundle.files.push_back(recipe.file);
                }
            } catch (const Error& error) {
                problems.push_back(recipe.file + ": " + error.Message());
            }
        }
}

void CheckContent(std::vector<PlannedBundle>& bundles, Problems& problems) {
    for (const PlannedBundle& bundle : bundles)
        CheckNames(bundle, problems);
    if (problems.empty()) Checker(bundles, problems).LoadAll();
}

}  // namespace halcyon
