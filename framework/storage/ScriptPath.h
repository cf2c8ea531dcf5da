#pragma once

#include <string>

// Where scripts may go. Each answers the path to use, absolute and without "..", or throws an Error. Links
// count as what they lead to.
namespace halcyon {

/// For a file or folder that a script wants to change: below the data folder, the player's pictures and the
/// folder for temporary files.
std::string ScriptPath(const std::string& path);
/// For one that it wants to read: below these, and in the game's content.
std::string ScriptPathToRead(const std::string& path);

}  // namespace halcyon
