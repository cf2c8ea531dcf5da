#include "lua/GameLibraries.h"

#include <algorithm>
#include <iterator>
#include <lua.hpp>

namespace halcyon {
namespace {

constexpr const char* kStart = R"lua(
    local search, load, getinfo, getlocal, getupvalue = ...

    -- Takes functions out of a library, and answers the library with them.
    local function split(library, names)
        local whole = setmetatable({}, {__index = library, __newindex = library})
        for name in names:gmatch("%a+") do
            rawset(whole, name, library[name])
            library[name] = nil
        end
        return whole
    end
    local whole = split(_G, "io load loadfile dofile")
    rawset(whole, "os", split(os, "execute exit remove rename tmpname"))
    rawset(whole, "package", split(package, "loadlib searchpath"))
    rawset(whole, "debug", split(debug, "getinfo getlocal getmetatable getregistry getupvalue setlocal setupvalue upvaluejoin"))
    rawset(whole, "dofile", function(file) return assert(whole.loadfile(file, "t", whole))() end)

    _G.load, debug.getinfo, debug.getlocal, debug.getupvalue = load, getinfo, getlocal, getupvalue
    package.loaded.io = nil
    package.path, package.cpath = "", ""
    package.searchers = {search, package.searchers[1]}  -- the others look for files
    return whole
)lua";

// The next ones stand before functions of Lua's own. Those, and all others that are not written in Lua, must
// not get into the hands of scripts while they are being called: some of ours trust what they are given.

int CallOwn(lua_State* lua) {
    lua_pushvalue(lua, lua_upvalueindex(1));
    lua_insert(lua, 1);
    lua_call(lua, lua_gettop(lua) - 1, LUA_MULTRET);
    return lua_gettop(lua);
}

/// load, for texts only.
int Load(lua_State* lua) {
    lua_settop(lua, std::max(lua_gettop(lua), 3));
    lua_pushliteral(lua, "t");
    lua_replace(lua, 3);
    return CallOwn(lua);
}

/// Whether the first arguments, a thread if need be and a level, mean a call of a function that is not
/// written in Lua. Lua's own function will see our call too, so the level is raised.
bool MeansNativeCall(lua_State* lua) {
    const int place = lua_isthread(lua, 1) ? 2 : 1;
    lua_State* const thread = place == 2 ? lua_tothread(lua, 1) : lua;
    int isLevel = 0;
    const auto level = int(lua_tointegerx(lua, place, &isLevel));
    if (!isLevel) return false;
    if (thread == lua) {
        lua_pushinteger(lua, lua_Integer{level} + 1);
        lua_replace(lua, place);
    }
    lua_Debug call;
    return lua_getstack(thread, level, &call) && lua_getinfo(thread, "S", &call) && *call.what == 'C';
}

int GetInfo(lua_State* lua) {
    const bool isNative = MeansNativeCall(lua);
    const int count = CallOwn(lua);
    if (isNative) {
        lua_pushnil(lua);
        lua_setfield(lua, 1, "func");
    }
    return count;
}

int GetLocal(lua_State* lua) {
    return MeansNativeCall(lua) ? 0 : CallOwn(lua);
}

int GetUpvalue(lua_State* lua) {
    return lua_iscfunction(lua, 1) ? 0 : CallOwn(lua);
}

}  // namespace

int OpenGameLibraries(lua_State* lua) {
    luaL_openlibs(lua);
    if (luaL_loadstring(lua, kStart) != LUA_OK) return lua_error(lua);
    lua_pushvalue(lua, 1);
    const struct {
        const char *library, *name;
        lua_CFunction function;
    } guards[] = {
        {"_G", "load", &Load},
        {"debug", "getinfo", &GetInfo},
        {"debug", "getlocal", &GetLocal},
        {"debug", "getupvalue", &GetUpvalue},
    };
    for (const auto& [library, name, function] : guards) {
        lua_getglobal(lua, library);
        lua_getfield(lua, -1, name);
        lua_pushcclosure(lua, function, 1);
        lua_replace(lua, -2);
    }
    lua_call(lua, 1 + int(std::size(guards)), 1);
    return 1;
}

}  // namespace halcyon
