#include "assets/store/PersistBundleList.h"

#include <filesystem>
#include <set>

#include "assets/XBundleUtils.h"
#include "assets/store/MD5Helper.h"
#include "engine/platform/Files.h"
#include "framework/log/XLogger.h"

namespace halcyon {

void PersistBundleList::LoadFromPersist() {
    m_Bundles = {};
    XLogger::Guard([this] {
        if (Files::Exists(GetListFile())) m_Bundles = XBundleUtils::toBundleDict(Files::Read(GetListFile()));
    });
    m_HasBrokenBundle = false;
    for (auto [name, info] : m_Bundles) {  // copies: the entry may go
        const std::string file = GetFile(*info);
        if (info->fileSize > 0 && MD5Helper::ComputeFileLength(file) == info->fileSize) continue;
        XLogger::LogEvent("BundleIsBroken:" + name + "," + file);
        XLogger::Guard([&] { Files::Delete(file); });
        m_Bundles.Erase(name);
        m_HasBrokenBundle = true;
    }
}

std::string PersistBundleList::SaveBundleList() const {
    const std::string text = XBundleUtils::ToBundleText(m_Bundles);
    Files::Write(GetListFile(), "\xEF\xBB\xBF" + text);
    return text;
}

std::vector<Ptr<BundleInfo>> PersistBundleList::CheckUpdateBundleList(const BundleDict& server,
                                                                      const BundleDict& shipped) const {
    std::vector<Ptr<BundleInfo>> missing;
    for (const auto& [name, info] : server) {
        const auto isCurrent = [&](const Ptr<BundleInfo>& ours) {
            return ours && ours->buildCode == info->buildCode && ours->md5 == info->md5;
        };
        if (!isCurrent(Get(name)) && !isCurrent(FindBundle(shipped, name))) missing.push_back(info);
    }
    return missing;
}

void PersistBundleList::SortBundleList(const BundleDict& server) {
    for (auto [name, info] : m_Bundles) {
        const Ptr<BundleInfo> theirs = FindBundle(server, name);
        if (theirs && theirs->md5 == info->md5) continue;
        m_Bundles.Erase(name);
        XLogger::LogEvent("RemoveBundleKey:" + name);
    }
    DeleteUnlistedFiles();
}

void PersistBundleList::DeleteUnlistedFiles() const {
    std::set<std::string> listed{GetListFile()};
    for (const auto& [name, info] : m_Bundles)
        listed.insert(GetFile(*info));

    std::vector<std::string> unlisted;
    for (const auto& entry : std::filesystem::directory_iterator(m_Folder))
        if (!entry.is_directory() && !listed.contains(entry.path())) unlisted.push_back(entry.path());
    for (const std::string& file : unlisted) {
        Files::Delete(file);
        XLogger::LogEvent("RemoveBundleFile:" + file);
    }
}

}  // namespace halcyon
