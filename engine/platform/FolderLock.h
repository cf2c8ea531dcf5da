#pragma once

#include <string>

namespace halcyon {

/// Keeps a folder for one process. The system lets go of it when that ends, however it does.
class FolderLock {
public:
    FolderLock() = default;
    ~FolderLock();  ///< waits for what is still written there
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

    /// Once. False while somebody else has the folder.
    bool Take(const std::string& folder);

private:
    std::string m_Folder;
    int m_File = -1;
};

}  // namespace halcyon
