#include "lua/GameLibraries.h"

#include <lua.hpp>

namespace halcyon {
namespace {

constexpr const char* kStart = R"lua(
    local search, load, getlocal, getupvalue = ...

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
    rawset(whole, "debug", split(debug, "getlocal getregistry getupvalue setlocal setmetatable setupvalue setuservalue upvaluejoin"))
    rawset(whole, "dofile", function(file) return assert(whole.loadfile(file, "t", whole))() end)

    _G.load, debug.getlocal, debug.getupvalue = load, getlocal, getupvalue
    package.loaded.io = nil
    package.path, package.cpath = "", ""
    package.searchers = {search, package.searchers[1]}  -- the others look for files
    return whole
)lua";

// The next three stand in for functions of Lua's own, which must not run behind them: a script can ask for
// any function that is being called.

constexpr int kPiece = 5;  // a place on the stack that keeps the text alive

const char* ReadPiece(lua_State* lua, void*, std::size_t* size) {
    luaL_checkstack(lua, 2, "too many nested functions");
    lua_pushvalue(lua, 1);
    lua_call(lua, 0, 1);
    lua_replace(lua, kPiece);
    return lua_tolstring(lua, kPiece, size);
}

/// load, for texts only.
int Load(lua_State* lua) {
    const bool hasGlobals = !lua_isnone(lua, 4);
    lua_settop(lua, kPiece);
    std::size_t size = 0;
    const char* const text = lua_isfunction(lua, 1) ? nullptr : luaL_checklstring(lua, 1, &size);
    const char* const name = luaL_optstring(lua, 2, text ? text : "=(load)");
    if ((text ? luaL_loadbufferx(lua, text, size, name, "t")
              : lua_load(lua, &ReadPiece, nullptr, name, "t")) != LUA_OK) {
        luaL_pushfail(lua);
        lua_insert(lua, -2);
        return 2;
    }
    if (hasGlobals) {
        lua_pushvalue(lua, 4);
        lua_setupvalue(lua, -2, 1);
    }
    return 1;
}

/// Puts the name before the value on top.
int AnswerNamed(lua_State* lua, const char* name) {
    if (!name) return 0;
    lua_pushstring(lua, name);
    lua_insert(lua, -2);
    return 2;
}

/// debug.getupvalue. What our own functions keep is no script's business.
int GetUpvalue(lua_State* lua) {
    const auto number = int(luaL_checkinteger(lua, 2));
    luaL_checktype(lua, 1, LUA_TFUNCTION);
    return lua_iscfunction(lua, 1) ? 0 : AnswerNamed(lua, lua_getupvalue(lua, 1, number));
}

/// debug.getlocal, with the same exception.
int GetLocal(lua_State* lua) {
    lua_State* const thread = lua_isthread(lua, 1) ? lua_tothread(lua, 1) : lua;
    const int first = lua_isthread(lua, 1) ? 2 : 1;
    const auto number = int(luaL_checkinteger(lua, first + 1));
    if (lua_isfunction(lua, first)) {
        lua_pushvalue(lua, first);
        lua_pushstring(lua, lua_getlocal(lua, nullptr, number));
        return 1;
    }
    lua_Debug call;
    if (!lua_getstack(thread, int(luaL_checkinteger(lua, first)), &call))
        return luaL_argerror(lua, first, "level out of range");
    lua_getinfo(thread, "S", &call);
    if (*call.what == 'C' || !lua_checkstack(thread, 1)) return 0;
    const char* const name = lua_getlocal(thread, &call, number);
    if (name) lua_xmove(thread, lua, 1);
    return AnswerNamed(lua, name);
}

}  // namespace

int OpenGameLibraries(lua_State* lua) {
    luaL_openlibs(lua);
    if (luaL_loadstring(lua, kStart) != LUA_OK) return lua_error(lua);
    lua_pushvalue(lua, 1);
    for (const lua_CFunction function : {&Load, &GetLocal, &GetUpvalue})
        lua_pushcfunction(lua, function);
    lua_call(lua, 4, 1);
    return 1;
}

}  // namespace halcyon
