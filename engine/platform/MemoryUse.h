#pragma once

#include <cstddef>

namespace halcyon {

/// What this process holds, in bytes.
struct MemoryUse {
    static MemoryUse Read();  ///< too slow for every frame: the allocator walks its lists

    std::size_t resident = 0, peakResident = 0;
    std::size_t heapInUse = 0, heapSize = 0;  ///< 0 under a sanitizer, which brings its own allocator
};

}  // namespace halcyon
