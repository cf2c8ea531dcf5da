#pragma once

#include <string>

namespace halcyon {

/// The path as it is, for a file or folder that a script wants to change. Anywhere but below the data folder,
/// the player's pictures and the folder for temporary files it is an Error. Links count as what they lead to.
const std::string& ScriptPath(const std::string& path);

}  // namespace halcyon
