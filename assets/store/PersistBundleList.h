#pragma once

#include <vector>

#include "assets/BundleInfo.h"

namespace halcyon {

/// The bundles that were downloaded. A file is named by its digest and gets that name when all of it is
/// there, so the folder tells what is stored. The list beside the files only saves examining each of them.
class PersistBundleList {
public:
    explicit PersistBundleList(std::string folder) : m_Folder(std::move(folder)) {}

    void LoadFromPersist();              ///< takes the list's word for files of the size that it tells
    std::string SaveBundleList() const;  ///< answers what it has written

    bool Contains(const BundleInfo& info) const { return m_Bundles.Contains(info.md5); }
    void Set(const Ptr<BundleInfo>& info) { m_Bundles[info->md5] = info; }
    std::string GetFile(const BundleInfo& info) const { return m_Folder + "/" + info.bundleFileName; }
    Ptr<BundleInfo> FindByFile(const std::string& file) const;  ///< nothing for one that is not stored
    bool HasBrokenBundle() const { return m_HasBrokenBundle; }  ///< the list names a file that is not so
    void Drop(const BundleInfo& info);                          ///< with its file, which is damaged

    /// What the server has, and neither this folder nor the shipped list.
    std::vector<Ptr<BundleInfo>> CheckUpdateBundleList(const BundleDict& server,
                                                       const BundleDict& shipped) const;
    /// Deletes every file that the server's list does not name. Answers the bundles whose files are there,
    /// but for which nobody vouches: the client ended before they were in the list.
    std::vector<Ptr<BundleInfo>> SortBundleList(const BundleDict& server);

private:
    std::string GetListFile() const { return m_Folder + "/BundleList.txt"; }
    void DeleteFile(const std::string& file) const;

    const std::string m_Folder;
    BundleDict m_Bundles;  // by digest; their files are whole
    bool m_HasBrokenBundle = false;
};

}  // namespace halcyon
