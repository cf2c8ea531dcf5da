#pragma once

#include <cstdint>

namespace halcyon {

/// How often the program has asked for memory so far. Under the sanitizers it counts from the first call on.
std::uint64_t CountAllocations();

/// Calls it whenever this thread asks for memory, until it is replaced by another or by null.
void WatchAllocations(void (*watch)());

}  // namespace halcyon
