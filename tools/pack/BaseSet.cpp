/*
 * Finds the bundles that hold the assets and folders listed by the sources, adds the core ones and
 * then whatever these need, and sets the flag in the bundle list from that. MarkBaseSet gathers
 * the names in one set, which only grows, and writes to the list at the very end.
 */
#include "tools/pack/BaseSet.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/platform/Files.h"

namespace halcyon {
namespace {

/// Without them nothing starts.
constexpr const char* kCoreBundles[] = {
    "client_assetmap.bundle", "client_bundle",   "art_assetmap.bundle", "art_bundle",
    "c_quincelua.bundle",     "c_config.bundle", "c_ai.bundle",
};

std::vector<std::string> ReadLines(const std::vector<std::string>& sources, const std::string& file) {
    std::vector<std::string> lines;
    for (const std::string& source : sources) {
        if (!Files::Exists(source + "/" + file)) continue;
        const std::string text = Files::ReadText(source + "/" + file);
        for (std::string_view line : Text::Split(text, "\n"))
            if (line = Text::Trim(line); !line.empty()) lines.emplace_back(line);
    }
    return lines;
}

}  // namespace

void MarkBaseSet(const std::vector<std::string>& sources, const std::vector<PlannedBundle>& bundles,
                 BundleDict& list) {
    std::set<std::string> base(std::begin(kCoreBundles), std::end(kCoreBundles));
    std::vector<std::string> assets = ReadLines(sources, kBaseAssetsFile);
    // The slash tells folders from assets below, and keeps "ui/head" from taking in "ui/header".
    for (const std::string& folder : ReadLines(sources, kBaseFoldersFile))
        assets.push_back(folder + "/");
    for (const std::string& wanted : assets) {
        bool isKnown = false;
        for (const PlannedBundle& bundle : bundles)
            for (const BundleWriter::Asset& asset : bundle.assets) {
                const bool isFolder = wanted.ends_with('/');
                const std::string_view path =
                    std::string_view(asset.name).substr(0, isFolder ? wanted.size() : std::string::npos);
                // An asset must fit as a whole, a folder only as the beginning of the path.
                if (!Text::EqualIgnoringCase(path, wanted)) continue;
                base.insert(bundle.name);
                isKnown = true;
            }
        if (!isKnown) Log::Line("Skip assetPath:" + wanted);
    }
    // A pass for each step that a need is away.
    for (std::size_t before = 0; before != base.size();) {
        before = base.size();
        for (const PlannedBundle& bundle : bundles)
            if (base.contains(bundle.name)) base.insert(bundle.needs.begin(), bundle.needs.end());
    }
    // The flag is also taken away from bundles outside the set.
    for (auto& [name, info] : list)
        info->isBaseBundle = base.contains(name);
}

}  // namespace halcyon
