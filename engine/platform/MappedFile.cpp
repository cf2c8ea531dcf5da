#include "engine/platform/MappedFile.h"

#include <cerrno>
#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <system_error>
#include <unistd.h>

#include "engine/core/Error.h"

namespace halcyon {

MappedFile::MappedFile(const std::string& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    struct stat facts {};
    void* start = nullptr;  // of an empty file
    if (file >= 0 && fstat(file, &facts) == 0 && S_ISREG(facts.st_mode) && facts.st_size > 0)
        start = mmap(nullptr, std::size_t(facts.st_size), PROT_READ, MAP_PRIVATE, file, 0);
    const int code = errno;
    if (file >= 0) close(file);
    if (file < 0 || start == MAP_FAILED)
        throw Error("it cannot be read: " + std::generic_category().message(code));
    if (start) m_Bytes = {static_cast<const char*>(start), std::size_t(facts.st_size)};
}

MappedFile::~MappedFile() {
    if (!m_Bytes.empty()) munmap(const_cast<char*>(m_Bytes.data()), m_Bytes.size());
}

void MappedFile::LetGo() const {
    if (!m_Bytes.empty()) madvise(const_cast<char*>(m_Bytes.data()), m_Bytes.size(), MADV_DONTNEED);
}

}  // namespace halcyon
