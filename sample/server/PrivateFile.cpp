/*
 * Writes the content to a nameless temporary file and flushes it, so that whoever opens the
 * descriptor's path under /proc reads all of it; failure throws.
 */
#include "sample/server/PrivateFile.h"

#include "engine/core/Error.h"

namespace halcyon::practice {

PrivateFile::PrivateFile(std::string_view content) : m_File(std::tmpfile()) {
    if (m_File && std::fwrite(content.data(), 1, content.size(), m_File) == content.size() &&
        std::fflush(m_File) == 0)
        return;
    if (m_File) std::fclose(m_File);
    throw Error("A temporary file cannot be written");
}

std::string PrivateFile::Path() const {
    return "/proc/self/fd/" + std::to_string(fileno(m_File));
}

}  // namespace halcyon::practice
