#pragma once

#include <string>

namespace halcyon {

/// What scripts may call, as one file that Lua editors understand: all described classes with their members,
/// arguments and answers. Nobody runs it. Parameters are called after their kind, as descriptions have no
/// names.
///
///     ---@param number integer
///     ---@return string
///     function Box:Put(number) end
std::string WriteSignatures();

}  // namespace halcyon
