#pragma once

#include <cstddef>

namespace halcyon {

constexpr std::size_t kAhead = 4;  ///< steps of a walk in which memory arrives

/// Asks for memory that will be read soon. A walk over thousands of scattered objects waits for memory most
/// of its time; this lets it wait for several at once. Any address will do, also null.
inline void Prefetch(const void* start, std::size_t size) {
    constexpr std::size_t kLine = 64;
    for (std::size_t offset = 0; start && offset < size; offset += kLine)
        __builtin_prefetch(static_cast<const char*>(start) + offset);
}

}  // namespace halcyon
