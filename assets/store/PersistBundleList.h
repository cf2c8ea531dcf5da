#pragma once

#include <functional>
#include <vector>

#include "assets/BundleInfo.h"

namespace halcyon {

/// The bundles that were downloaded: a folder with their files, and the list of them beside these. Whenever
/// the client ends, the next start finds every bundle that the list on disk names, whole.
class PersistBundleList {
public:
    explicit PersistBundleList(std::string folder) : m_Folder(std::move(folder)) {}

    /// Reads the list. Entries without their file, or with one of another size, are dropped with it, and so
    /// is what a killed client has left of its downloads.
    void LoadFromPersist();
    /// Drops the entry and its file if that has another digest than it should, and answers whether it has.
    bool DropIfDamaged(const std::string& name);
    bool HasBrokenBundle() const { return m_HasBrokenBundle; }  ///< an entry was dropped for its file
    std::string SaveBundleList() const;                         ///< answers what it has written

    const BundleDict& Bundles() const { return m_Bundles; }
    Ptr<BundleInfo> Get(std::string_view name) const { return FindBundle(m_Bundles, name); }
    void Set(const Ptr<BundleInfo>& info) { m_Bundles[info->name] = info; }
    std::string GetFile(const BundleInfo& info) const { return m_Folder + "/" + info.bundleFileName; }

    /// What the server has, and neither this list nor the shipped one.
    std::vector<Ptr<BundleInfo>> CheckUpdateBundleList(const BundleDict& server,
                                                       const BundleDict& shipped) const;
    /// Drops what the server does not have like this, and deletes every file that no entry names.
    void SortBundleList(const BundleDict& server);

private:
    std::string GetListFile() const { return m_Folder + "/BundleList.txt"; }
    void DropBroken(const std::string& name);
    void DeleteUnlistedFiles() const;
    void DeleteFiles(const std::function<bool(const std::string& file)>& isUnwanted) const;

    const std::string m_Folder;
    BundleDict m_Bundles;
    bool m_HasBrokenBundle = false;
};

}  // namespace halcyon
