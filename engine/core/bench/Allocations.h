#pragma once

#include <cstdint>

namespace halcyon {

/// How often the program has asked for memory so far. Under the sanitizers it counts from the first call on.
std::uint64_t CountAllocations();

}  // namespace halcyon
