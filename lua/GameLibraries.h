#pragma once

struct lua_State;

namespace halcyon {

/// A function for Lua to call. Opens its own libraries for the game's scripts, which come from a mirror. What
/// leaves the game is taken out: commands, files, native code and compiled scripts, and what reaches into our
/// own functions. `require` asks the function that is given.
///
/// Answers the globals of the developer's own scripts: they read and write those of the game, and have all
/// the rest besides. Nothing of the game's refers to them.
int OpenGameLibraries(lua_State* lua);

}  // namespace halcyon
