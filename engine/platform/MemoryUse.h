#pragma once

#include <cstddef>
#include <string>

namespace halcyon {

/// What this process holds, in bytes.
struct MemoryUse {
    static MemoryUse Read();  ///< too slow for every frame: the allocator walks its lists

    /// In megabytes, for records of the log: all that is in use of all that is held, and the same without
    /// large blocks.
    std::string ToText() const;

    std::size_t resident = 0, peakResident = 0;
    std::size_t heapInUse = 0, heapSize = 0;  ///< 0 under a sanitizer, which brings its own allocator
    std::size_t largeBlocks = 0;              ///< of the heap; each comes from the system by itself
};

/// For the whole run: large blocks that are freed go back to the system. Decoded pictures and sounds pass
/// through there, and would leave ever larger holes in the heap.
void GiveLargeBlocksBack();

}  // namespace halcyon
