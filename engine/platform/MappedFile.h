#pragma once

#include <string>
#include <string_view>

namespace halcyon {

/// A whole file in memory, of which the system reads the pages that are used.
class MappedFile {
public:
    explicit MappedFile(const std::string& path);  ///< an Error with the system's reason
    ~MappedFile();
    MappedFile(const MappedFile&) = delete;
    MappedFile& operator=(const MappedFile&) = delete;

    std::string_view Bytes() const { return m_Bytes; }

    /// Its pages no longer count as ours; the system brings back any that is read again, and up to megabytes
    /// around it.
    void LetGo() const;

private:
    std::string_view m_Bytes;
};

}  // namespace halcyon
