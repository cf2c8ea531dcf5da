/*
 * Packs the source folders into encrypted bundles, a list that names them, and one built-in file.
 * Run compares a digest of all inputs with the one kept from the last run and stops early when
 * they match. Otherwise it plans the bundles, changes and checks them in memory, and throws if
 * there are problems; then it adds the indexes, writes the bundles, the built-in file and the
 * list, and lastly the new digest. Until the built-in bundle is taken out, it must stay first in
 * the vector, as the steps tell it apart by that place.
 */
#include "tools/pack/Packer.h"

#include <algorithm>
#include <filesystem>
#include <limits>
#include <map>
#include <set>

#include "assets/ABEncryption.h"
#include "assets/ListSignature.h"
#include "assets/XBundleUtils.h"
#include "engine/asset/PackJson.h"
#include "engine/core/Digest.h"
#include "engine/core/Error.h"
#include "engine/core/Json.h"
#include "engine/core/Text.h"
#include "engine/platform/Files.h"
#include "tools/pack/BaseSet.h"
#include "tools/pack/Pieces.h"
#include "tools/pack/Sheets.h"

namespace halcyon {
namespace {

std::string ReadIfThere(const std::string& file) {
    return Files::Exists(file) ? Files::Read(file) : std::string();
}

/// A bundle with one object that the builder makes.
PlannedBundle Single(const std::string& bundle, const std::string& object, const Json& data) {
    PlannedBundle planned;
    planned.name = bundle;
    planned.assets.push_back({object, ".asset", PackJson(data), {}});
    return planned;
}

/// What must be open for a bundle, directly and indirectly, by name.
std::set<std::string> AllNeeds(const std::string& name,
                               const std::map<std::string, const PlannedBundle*>& bundles) {
    // A needed name is followed only when insert finds it new, so bundles that need each other
    // still come to an end. With A needing B, and B needing A and C, the answer for A is B and C.
    // Every needed name must be a key of bundles, or at() throws.
    std::set<std::string> all;
    std::vector<std::string> open{name};
    while (!open.empty()) {
        const PlannedBundle& bundle = *bundles.at(open.back());
        open.pop_back();
        for (const std::string& needed : bundle.needs)
            if (needed != name && all.insert(needed).second) open.push_back(needed);
    }
    return all;
}

}  // namespace

std::string Packer::Run() {
    const std::string stampFile = output + "/packed", stamp = Stamp();
    // The digest alone is not enough: if someone deletes the built-in file, it has to be made
    // again from the same sources.
    if (ReadIfThere(stampFile) == stamp && Files::Exists(builtInFile)) return {};

    // Each step goes on with what the steps before have left, so that all problems are told at once.
    Problems problems;
    const BundleRules rules(sources, problems);
    std::vector<PlannedBundle> bundles = Plan(rules, problems);
    // Pictures are joined before recipes are baked, so what recipes make is never laid in a sheet.
    // The check comes last because it has to see what both steps have made.
    JoinPictures(rules, bundles, problems);
    BakeRecipes(bundles, problems);
    CheckContent(bundles, problems);
    std::vector<std::string> told = problems.GetAll();
    std::ranges::copy(problems.GetDoubts(), std::back_inserter(told));
    // Doubts alone stop the run only when isStrict is set. Otherwise they stay in told and come
    // before the closing line of the answer.
    if (!problems.GetAll().empty() || (isStrict && !told.empty())) throw Error(Text::Join(told, "\n"));

    // Taken out before the indexes are made, so the built-in content is in no asset map, manifest
    // or list.
    const PlannedBundle builtIn = std::move(bundles.front());
    bundles.erase(bundles.begin());
    AddIndexes(bundles);
    // Must be read before the new list is written over the same file below.
    const BundleDict old = XBundleUtils::toBundleDict(ReadIfThere(Folder() + "BundleList.txt"));
    int changed = 0;
    BundleDict list = Write(bundles, old, changed);
    MarkBaseSet(sources, bundles, list);

    // The built-in file names the bundles, so it comes after them; files that nothing names any more go last.
    // Players may still be downloading the former release, so its files stay until the next one.
    std::string listText = XBundleUtils::ToBundleText(list);
    if (!signKey.empty()) listText = SignList(listText, resVersion, signKey);
    BundleWriter writer;
    for (const BundleWriter::Asset& asset : builtIn.assets)
        writer.Add(asset);
    writer.Add({"BundleList.txt", ".txt", listText, {}});
    writer.Add({"XAssetLoadTypeConfig.asset", ".asset", rules.PackLoadTypes(), {}});
    Files::Write(builtInFile, writer.Write());
    Files::Write(Folder() + "BundleList.txt", listText);
    // When nothing has changed, each bundle in the new list has the same md5 as in the old one.
    // Deleting by these two lists would then take away the files of the release before, which is
    // still to be kept.
    if (changed > 0) DeleteOtherBundles({old, list});
    // Written last, so a run that stops earlier does not record its digest. The digest was taken
    // at the start, so a source edited during the run leads to another run next time.
    Files::Write(stampFile, stamp);
    told.push_back("Packed " + Text::From(changed) + " of " + Text::From(list.Size()) + " bundles");
    return Text::Join(told, "\n");
}

/// The built-in file first, then the bundles by name.
std::vector<PlannedBundle> Packer::Plan(const BundleRules& rules, Problems& problems) const {
    const Pieces pieces(sources, problems);
    PlannedBundle builtIn;
    for (const ContentFile& file : FindContent(sources, "builtin"))
        builtIn.Add(file, pieces, problems);

    std::map<std::string, PlannedBundle> bundles;  // one without a name for what no rule knows
    for (const ContentFile& file : FindContent(sources, "content")) {
        const std::optional<std::string> name = rules.Find(file.path);
        if (!name && rules.AreComplete())
            problems.Add(file, "no rule in the folder \"bundles\" tells its bundle");
        if (name && name->find(',') != name->npos)
            problems.Add(file, "its bundle would be " + *name + ", and a comma ends a name in their list");
        // The two kinds of missing name differ here. Without a rule, name holds nothing, compares
        // unequal to "" and the file goes to the bundle without a name, where it is still checked.
        // A rule that answers "" leaves the file out altogether.
        if (name != "") bundles[name.value_or("")].Add(file, pieces, problems);
    }
    std::vector<PlannedBundle> all{std::move(builtIn)};
    for (auto& [name, bundle] : bundles) {
        bundle.name = name;
        all.push_back(std::move(bundle));
    }
    return all;
}

/// The asset map and the manifest of each project.
void Packer::AddIndexes(std::vector<PlannedBundle>& bundles) const {
    // These pointers lead into bundles, so the indexes are gathered apart and appended only at the
    // end; growing the vector during the loop could move what they point to. It also keeps the
    // indexes from listing themselves.
    std::map<std::string, const PlannedBundle*> byName;
    for (const PlannedBundle& bundle : bundles)
        byName[bundle.name] = &bundle;

    std::vector<PlannedBundle> indexes;
    for (const auto& [project, number] : TypeOf<BundleProjectType>().GetConstants()) {
        Json map, manifest;
        map["class"] = "XAssetConfig";
        map["assetList"] = Json::EmptyList();
        manifest["class"] = "BundleManifest";
        manifest["bundles"] = Json::EmptyList();
        for (const PlannedBundle& bundle : bundles) {
            if (int(ProjectOf(bundle.name)) != number) continue;
            for (const BundleWriter::Asset& asset : bundle.assets) {
                Json entry;
                entry["bundleName"] = bundle.name;
                entry["assetPath"] = Text::ToLower(asset.name);
                map["assetList"].Add(std::move(entry));
            }
            Json entry, needs = Json::EmptyList();
            for (const std::string& needed : AllNeeds(bundle.name, byName))
                needs.Add(needed);
            entry["name"] = bundle.name;
            entry["dependencies"] = std::move(needs);
            manifest["bundles"].Add(std::move(entry));
        }
        // A project called "main_x" would get "main_assetmap.bundle" for its map, while its
        // manifest takes the whole project name. Without an underscore, find gives npos and the
        // prefix is the whole name.
        const std::string prefix = project.substr(0, project.find('_'));
        indexes.push_back(Single(prefix + "_assetmap.bundle", "XAssetMap.asset", map));
        indexes.push_back(Single(project, "AssetBundleManifest", manifest));
    }
    std::ranges::move(indexes, std::back_inserter(bundles));
}

BundleDict Packer::Write(const std::vector<PlannedBundle>& bundles, const BundleDict& old,
                         int& changed) const {
    // One number for all that changes in this run, above every number in the old list: after 3 and
    // 5 it is 6. Without an old list it is 1.
    int build = 1;
    for (const auto& [name, info] : old)
        build = std::max(build, info->buildCode + 1);
    Files::MakeFolder(Folder());
    BundleDict list;
    for (const PlannedBundle& bundle : bundles) {
        BundleWriter writer(XBundleUtils::GetBundleAssetPath(""));
        for (const BundleWriter::Asset& asset : bundle.assets)
            writer.Add(asset);
        // Size and md5 are taken from the file as it is stored, with the offset bytes in front.
        const std::string file = ABEncryption::getOffsetBytes(bundle.name) + writer.Write(key);
        // fileSize is an int, so a larger file could not be told in the list.
        if (file.size() > std::size_t(std::numeric_limits<int>::max()))
            throw Error(bundle.name + " is larger than 2 GB");

        const auto info = Make<BundleInfo>();
        info->name = bundle.name;
        info->md5 = Digest::Of(DigestKind::Md5, file);
        info->fileSize = int(file.size());
        // buildCode is not set yet, so the file name cannot follow the build number.
        info->bundleFileName = XBundleUtils::GetBundleFileName(*info);
        const Ptr<BundleInfo>* before = old.Find(bundle.name);
        const bool isUnchanged = before && (*before)->md5 == info->md5;
        info->buildCode = isUnchanged ? (*before)->buildCode : build;
        if (!isUnchanged) ++changed;
        // An unchanged bundle whose file has gone missing is written again, but keeps its build
        // code and does not count as changed.
        if (!isUnchanged || !Files::Exists(Folder() + info->bundleFileName))
            Files::Write(Folder() + info->bundleFileName, file);
        list.Add(info->name, info);
    }
    return list;
}

void Packer::DeleteOtherBundles(const std::vector<BundleDict>& releases) const {
    std::set<std::string> named;
    for (const BundleDict& release : releases)
        for (const auto& [name, info] : release)
            named.insert(info->bundleFileName);
    for (const auto& entry : std::filesystem::directory_iterator(Folder())) {
        const std::string file = entry.path().filename();
        // Only names with ".bundle" in them are deleted, which spares BundleList.txt in the same
        // folder.
        if (file.find(".bundle") != std::string::npos && !named.contains(file))
            Files::Delete(Folder() + file);
    }
}

/// Changes with every file that is read, with the keys, and with this program: its classes are what content
/// is checked by.
std::string Packer::Stamp() const {
    std::string facts = key + signKey + resVersion + output + builtInFile + (isStrict ? "strict" : "");
    const auto add = [&](const std::string& file) {
        // Size and time of change stand for the content, which is not read here. Touching a file
        // is therefore enough to pack again.
        facts += "\n" + file + " " + Text::From(std::filesystem::file_size(file)) + " " +
                 Text::From(std::filesystem::last_write_time(file).time_since_epoch().count());
    };
    add(std::filesystem::read_symlink("/proc/self/exe").string());
    for (const std::string& source : sources)
        for (const char* file : {kBaseAssetsFile, kBaseFoldersFile})
            if (Files::Exists(source + "/" + file)) add(source + "/" + file);
    for (const char* folder : {"content", "builtin", "bundles", Pieces::kFolder})
        for (const ContentFile& file : FindContent(sources, folder))
            add(file.file);
    return Digest::Of(DigestKind::Sha256, facts);
}

}  // namespace halcyon
