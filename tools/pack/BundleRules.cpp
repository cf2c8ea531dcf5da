/*
 * Loads the bundle rules of the projects and answers from them which bundle and which shared
 * texture folder a path belongs to. The constructor packs the rule files into a bundle, opens it
 * and keeps the configs; the other methods only read those. Where several folders hold a path the
 * longest counts, in Find and FindSheet by comparing, in PackLoadTypes by the order of the list.
 */
#include "tools/pack/BundleRules.h"

#include <algorithm>

#include "assets/XBundleUtils.h"
#include "engine/asset/PackJson.h"
#include "engine/core/Json.h"
#include "engine/core/Text.h"
#include "tools/pack/Pieces.h"

namespace halcyon {
namespace {

// The slash after the folder keeps "ui/head" from holding "ui/header/a.png". The size is compared
// first, so that there is a character to look at.
bool IsBelow(std::string_view path, std::string_view folder) {
    return path.size() > folder.size() && path[folder.size()] == '/' &&
           Text::EqualIgnoringCase(path.substr(0, folder.size()), folder);
}

std::string NameBundle(const XBundleDirConfig& rule, std::string_view path) {
    switch (rule.mainStrategy) {
        case XBundleStrategy::OneDirOneBundle:
            return rule.dir;
        case XBundleStrategy::OneFileOneBundle:
            return XBundleUtils::GetPathNoExt(path);
        case XBundleStrategy::SmartSplitBundle: {
            // At least 1, as the hash is divided by it: with a count of 4, hash 17 goes into part
            // 1. The path is lowered first, so its case does not move it to another part.
            const unsigned count = unsigned(std::max(rule.SplitCount, 1));
            return rule.dir + "/" + Text::From(XBundleUtils::GetTextHash(Text::ToLower(path)) % count);
        }
        case XBundleStrategy::NoBundle:
            break;
    }
    return {};
}

const char* PrefixOf(const XBundleConfig& project) {
    return project.bundleProjectType == BundleProjectType::art_bundle ? "a_" : "c_";
}

}  // namespace

BundleRules::BundleRules(const std::vector<std::string>& sources, Problems& problems) {
    std::vector<PlannedBundle> rules(1);
    for (const ContentFile& file : FindContent(sources, "bundles"))
        rules[0].Add(file, Pieces(), problems);
    CheckContent(rules, problems);
    // Those with a problem must not come into the bundle that is opened next.
    std::erase_if(rules[0].assets,
                  [&](const BundleWriter::Asset& asset) { return problems.IsAbout(asset.name); });
    const Ptr<Bundle> opened = rules[0].Open();
    for (const Ptr<Asset>& project : opened->LoadAll(XBundleConfig::StaticType()))
        m_Projects.push_back(project.As<XBundleConfig>());
    opened->Unload();

    for (const Ptr<XBundleConfig>& project : m_Projects)
        for (const XBundleNameConfig& rule : project->bundleNameList)
            if (!rule.bundleName.starts_with(PrefixOf(*project)))
                problems.Add({project->GetPath(), "bundles/" + project->GetPath()},
                             "the name " + rule.bundleName + " does not begin with " + PrefixOf(*project));
    // Also false for problems that were in the list before this constructor ran.
    m_AreComplete = problems.GetAll().empty();
}

std::optional<std::string> BundleRules::Find(std::string_view path) const {
    std::optional<std::string> bundle;
    std::size_t longest = 0;
    for (const Ptr<XBundleConfig>& project : m_Projects) {
        // A rule for the asset itself ends the search, even when a folder of an earlier project
        // has fitted.
        for (const XBundleNameConfig& rule : project->bundleNameList)
            for (const std::string& asset : rule.assetPathList)
                if (Text::EqualIgnoringCase(asset, path)) return rule.bundleName;
        for (const XBundleDirConfig& rule : project->dirBundleList) {
            // Of two equally long folders the first stays.
            if (rule.dir.size() <= longest || !IsBelow(path, rule.dir)) continue;
            longest = rule.dir.size();
            const std::string name = NameBundle(rule, path);
            // The empty name from NoBundle is kept as an answer, so a longer folder can take its
            // assets out of a shorter one's bundle.
            bundle =
                name.empty() ? name : PrefixOf(*project) + XBundleUtils::GetBundleName(name, 0) + ".bundle";
        }
    }
    return bundle;
}

std::string BundleRules::FindSheet(std::string_view path) const {
    std::string longest;
    for (const Ptr<XBundleConfig>& project : m_Projects)
        for (const std::string& folder : project->sheetList)
            if (folder.size() > longest.size() && IsBelow(path, folder)) longest = folder;
    return longest;
}

std::string BundleRules::PackLoadTypes() const {
    std::vector<std::pair<std::string, std::string>> folders;
    for (const Ptr<XBundleConfig>& project : m_Projects) {
        const std::string type = *TypeOf<BundleProjectType>().FindNameOf(int(project->bundleProjectType));
        for (const XBundleDirConfig& rule : project->dirBundleList)
            folders.emplace_back(rule.dir + "/", type);
        for (const XBundleNameConfig& rule : project->bundleNameList)
            for (const std::string& asset : rule.assetPathList)
                folders.emplace_back(asset, type);
    }
    // The client takes the last one that fits: the longest.
    std::ranges::stable_sort(folders, {}, [](const auto& folder) { return folder.first.size(); });
    Json config;
    config["class"] = "XAssetLoadTypeConfig";
    // Without rules the client still gets a list.
    config["dirList"] = Json::EmptyList();
    for (const auto& [folder, type] : folders) {
        Json entry;
        entry["dir"] = folder;
        entry["projectType"] = type;
        config["dirList"].Add(std::move(entry));
    }
    return PackJson(config);
}

}  // namespace halcyon
