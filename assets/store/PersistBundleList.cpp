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
    // They would take the room that the next attempt needs.
    XLogger::Guard([this] { DeleteFiles([](const std::string& file) { return file.ends_with(".part"); }); });
    m_HasBrokenBundle = false;
    for (auto [name, info] : m_Bundles) {  // copies: the entry may go
        if (info->fileSize <= 0 || MD5Helper::ComputeFileLength(GetFile(*info)) != info->fileSize)
            DropBroken(name);
    }
}

bool PersistBundleList::DropIfDamaged(const std::string& name) {
    const Ptr<BundleInfo> info = Get(name);
    if (!info) return false;
    std::string digest;  // a file that cannot be read has none
    XLogger::Guard([&] { digest = MD5Helper::HashFileFromPath(GetFile(*info)); });
    if (digest == info->md5) return false;
    DropBroken(name);
    return true;
}

void PersistBundleList::DropBroken(const std::string& name) {
    const std::string file = GetFile(*Get(name));
    XLogger::LogEvent("BundleIsBroken:" + name + "," + file);
    XLogger::Guard([&] { Files::Delete(file); });
    m_Bundles.Erase(name);
    m_HasBrokenBundle = true;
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
    DeleteFiles([&](const std::string& file) { return !listed.contains(file); });
}

void PersistBundleList::DeleteFiles(const std::function<bool(const std::string& file)>& isUnwanted) const {
    std::vector<std::string> unwanted;
    for (const auto& entry : std::filesystem::directory_iterator(m_Folder))
        if (!entry.is_directory() && isUnwanted(entry.path())) unwanted.push_back(entry.path());
    for (const std::string& file : unwanted) {
        Files::Delete(file);
        XLogger::LogEvent("RemoveBundleFile:" + file);
    }
}

}  // namespace halcyon
