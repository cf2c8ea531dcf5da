#pragma once

#include <cstdio>
#include <string>
#include <string_view>

namespace halcyon::practice {

/// A temporary file without a name in any folder, so nothing is left of it however the program ends. Its path
/// holds for this process and for those that it starts.
class PrivateFile {
public:
    explicit PrivateFile(std::string_view content);
    ~PrivateFile() { std::fclose(m_File); }
    PrivateFile(const PrivateFile&) = delete;
    PrivateFile& operator=(const PrivateFile&) = delete;

    std::string Path() const;

private:
    std::FILE* const m_File;
};

}  // namespace halcyon::practice
