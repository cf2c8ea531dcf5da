#include "engine/platform/MemoryUse.h"

#include <algorithm>
#include <fstream>
#include <malloc.h>
#include <sys/resource.h>
#include <unistd.h>

#include "engine/core/Text.h"

namespace halcyon {

MemoryUse MemoryUse::Read() {
    std::size_t mappedPages = 0, residentPages = 0;
    std::ifstream("/proc/self/statm") >> mappedPages >> residentPages;
    const std::size_t resident = residentPages * std::size_t(sysconf(_SC_PAGESIZE));
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    const struct mallinfo2 heap = mallinfo2();
    return {.resident = resident,
            .peakResident = std::max(resident, std::size_t(usage.ru_maxrss) * 1024),
            .heapInUse = heap.uordblks + heap.hblkhd,
            .heapSize = heap.arena + heap.hblkhd,
            .largeBlocks = heap.hblkhd};
}

std::string MemoryUse::ToText() const {
    const auto megabytes = [](std::size_t bytes) { return Text::Fixed(double(bytes) / (1 << 20), 1); };
    return megabytes(heapInUse) + "/" + megabytes(heapSize) + "," + megabytes(heapInUse - largeBlocks) + "/" +
           megabytes(heapSize - largeBlocks);
}

void GiveLargeBlocksBack() {
    // Left to itself, the allocator keeps ever larger ones in its heap once it has seen such a one freed.
    mallopt(M_MMAP_THRESHOLD, 512 << 10);
    mallopt(M_TRIM_THRESHOLD, 16 << 20);  // or the heap's end would go to and fro with each smaller one
}

}  // namespace halcyon
