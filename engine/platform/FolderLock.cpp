#include "engine/platform/FolderLock.h"

#include <cerrno>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include "engine/platform/FileWorker.h"

namespace halcyon {

bool FolderLock::Take(const std::string& folder) {
    m_Folder = folder;
    m_File = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    // Where the file system knows no locks, the client runs without one.
    return m_File < 0 || flock(m_File, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

FolderLock::~FolderLock() {
    if (m_File < 0) return;
    FileWorker::WaitFor(m_Folder);
    close(m_File);
}

}  // namespace halcyon
