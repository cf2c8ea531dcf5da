/*
 * Asks the C++ runtime to decode a name and falls back to the name itself where that fails.
 */
#include "engine/core/Demangle.h"

#include <cstdlib>
#include <cxxabi.h>
#include <memory>

namespace halcyon {

std::string Demangle(const char* name) {
    // The runtime allocates the result with malloc, so free must release it.
    const std::unique_ptr<char, decltype(&std::free)> readable(
        abi::__cxa_demangle(name, nullptr, nullptr, nullptr), &std::free);
    return readable ? readable.get() : name;
}

}  // namespace halcyon
