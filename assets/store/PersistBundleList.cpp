/*
 * Keeps the list of downloaded bundles in step with the files in their folder and with the
 * server's list. LoadFromPersist fills m_Bundles, which is keyed by digest, and the other methods
 * compare against it or remove from it. Changes reach the disk list only through SaveBundleList.
 */
#include "assets/store/PersistBundleList.h"

#include <filesystem>

#include "assets/XBundleUtils.h"
#include "assets/store/MD5Helper.h"
#include "engine/platform/Files.h"
#include "framework/log/XLogger.h"

namespace halcyon {

void PersistBundleList::LoadFromPersist() {
    m_Bundles = {};
    BundleDict listed;
    XLogger::Guard([&] {
        if (Files::Exists(GetListFile())) listed = XBundleUtils::toBundleDict(Files::Read(GetListFile()));
    });
    m_HasBrokenBundle = false;
    for (const auto& [name, info] : listed) {
        // Only the length is compared, not the digest. A missing file has length -1 and so counts
        // as broken as well.
        if (MD5Helper::ComputeFileLength(GetFile(*info)) == info->fileSize) {
            Set(info);
            continue;
        }
        XLogger::LogEvent("BundleIsBroken:" + name + "," + GetFile(*info));
        m_HasBrokenBundle = true;
    }
}

std::string PersistBundleList::SaveBundleList() const {
    BundleDict byName;
    // The stored text goes by name, so the entries are keyed anew; of two with the same name the
    // later one stays.
    for (const auto& [digest, info] : m_Bundles)
        byName[info->name] = info;
    const std::string text = XBundleUtils::ToBundleText(byName);
    // The file begins with the UTF-8 byte order mark; the returned text does not have it.
    Files::Write(GetListFile(), "\xEF\xBB\xBF" + text);
    return text;
}

Ptr<BundleInfo> PersistBundleList::FindByFile(const std::string& file) const {
    const Ptr<BundleInfo> info = FindBundle(m_Bundles, XBundleUtils::GetFileName(file));
    return info && GetFile(*info) == file ? info : nullptr;
}

// The caller must hold the info itself: the erase may release the list's pointer, and the info is
// read again afterwards.
void PersistBundleList::Drop(const BundleInfo& info) {
    XLogger::LogEvent("BundleIsBroken:" + info.name + "," + GetFile(info));
    m_Bundles.Erase(info.md5);
    DeleteFile(GetFile(info));
}

std::vector<Ptr<BundleInfo>> PersistBundleList::CheckUpdateBundleList(const BundleDict& server,
                                                                      const BundleDict& shipped) const {
    std::vector<Ptr<BundleInfo>> missing;
    for (const auto& [name, info] : server) {
        const Ptr<BundleInfo> ours = FindBundle(shipped, name);
        // A shipped bundle serves only if build code and digest both match; otherwise the
        // downloaded ones are asked.
        const bool isShipped = ours && ours->buildCode == info->buildCode && ours->md5 == info->md5;
        if (!isShipped && !Contains(*info)) missing.push_back(info);
    }
    return missing;
}

std::vector<Ptr<BundleInfo>> PersistBundleList::SortBundleList(const BundleDict& server) {
    BundleDict announced;  // by file
    for (const auto& [name, info] : server)
        announced[GetFile(*info)] = info;
    for (auto [digest, info] : m_Bundles) {  // copies: the entry may go
        if (announced.Contains(GetFile(*info))) continue;
        XLogger::LogEvent("RemoveBundleKey:" + info->name);
        m_Bundles.Erase(digest);
    }

    std::vector<Ptr<BundleInfo>> unknown;
    std::vector<std::string> unwanted;
    std::error_code error;  // a folder that is gone holds nothing
    for (const auto& entry : std::filesystem::directory_iterator(m_Folder, error)) {
        // The list file belongs to no bundle and would otherwise be deleted as unwanted.
        if (entry.is_directory() || entry.path() == GetListFile()) continue;
        const Ptr<BundleInfo> info = FindBundle(announced, entry.path().native());
        if (!info)
            unwanted.push_back(entry.path());
        else if (!Contains(*info))
            unknown.push_back(info);
    }
    // Deleted after the walk, because removing files during it leaves open what the iterator still
    // sees.
    for (const std::string& file : unwanted)
        DeleteFile(file);
    return unknown;
}

void PersistBundleList::DeleteFile(const std::string& file) const {
    XLogger::Guard([&] {
        Files::Delete(file);
        XLogger::LogEvent("RemoveBundleFile:" + file);
    });
}

}  // namespace halcyon
