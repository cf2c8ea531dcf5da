#pragma once

#include <algorithm>
#include <cstdint>
#include <cstdio>
#include <string_view>

namespace halcyon {

/// Bytes in memory for libraries that want to read a file. The bytes must outlive it.
class MemoryFile {
public:
    explicit MemoryFile(std::string_view bytes) : m_Bytes(bytes) {}

    std::int64_t Size() const { return std::int64_t(m_Bytes.size()); }

    /// From SEEK_SET, SEEK_CUR or SEEK_END. Answers the new place, or -1 for one outside.
    std::int64_t Seek(std::int64_t by, int origin) {
        const std::int64_t from = origin == SEEK_SET ? 0 : origin == SEEK_CUR ? m_Place : Size();
        return by < -from || by > Size() - from ? -1 : m_Place = from + by;
    }

    /// Answers how many bytes there were.
    std::int64_t Read(void* to, std::int64_t most) {
        const auto count = std::int64_t(m_Bytes.copy(
            static_cast<char*>(to), std::size_t(std::max<std::int64_t>(most, 0)), std::size_t(m_Place)));
        m_Place += count;
        return count;
    }

private:
    std::string_view m_Bytes;
    std::int64_t m_Place = 0;
};

}  // namespace halcyon
