#pragma once

#include <string>

namespace halcyon {

/// The readable name of a type or function that the compiler has encoded; other texts stay as they are.
std::string Demangle(const char* name);

}  // namespace halcyon
