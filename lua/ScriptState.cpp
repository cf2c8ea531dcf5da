/*
 * Sets up the Lua state of the game with its libraries, classes and modules, and checks, runs or
 * starts script texts in it. Each text goes through LoadText, which turns a failed compilation
 * into an Error. Run executes a text at once, while StartRoutine wraps it in a routine with the
 * developer globals. The state made last is the current one, and the script stack for errors is
 * read from it.
 */
#include "lua/ScriptState.h"

#include <cstring>
#include <lua.hpp>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "lua/GameLibraries.h"
#include "lua/JsonModule.h"
#include "lua/LuaReferences.h"
#include "lua/LuaStack.h"
#include "lua/ScriptThing.h"

namespace halcyon {
namespace {

/// Leaves the function of a text on the stack; an Error when it is not Lua.
void LoadText(lua_State* lua, std::string_view text, const std::string& chunkName) {
    // The "@" makes Lua treat the name as that of a file, so messages begin with "name:line:".
    // Mode "t" refuses precompiled chunks.
    if (luaL_loadbufferx(lua, text.data(), text.size(), ("@" + chunkName).c_str(), "t") == LUA_OK) return;
    std::string message = lua_tostring(lua, -1);
    lua_pop(lua, 1);
    throw Error(std::move(message), {}, "ScriptError");
}

/// What `require` asks. Its upvalue is ScriptState's.
int Search(lua_State* lua) {
    // The upvalue points to the member itself, so SetSearcher takes effect without registering
    // anything again.
    const auto& searcher = *static_cast<ScriptState::Searcher*>(lua_touserdata(lua, lua_upvalueindex(1)));
    return Bridge::Of(lua).Guard(lua, nullptr, [&] {
        std::string path = luaL_checkstring(lua, 1);
        if (std::optional<std::string> text = searcher(path)) {
            LoadText(lua, *text, path);
            // `require` hands this second value on to the loaded function.
            lua_pushlstring(lua, path.data(), path.size());
            return 2;
        }
        // A text in place of a function tells `require` that nothing was found, and becomes part
        // of its error message.
        lua_pushfstring(lua, "no script '%s'", path.c_str());
        return 1;
    });
}

// True for a missing argument, nil or an object that is gone; any other value, such as 0 or false,
// is not null.
int ObjectIsNull(lua_State* lua) {
    ScriptThing* thing = ThingAt(lua, 1);
    lua_pushboolean(lua, thing ? thing->GetTarget() == nullptr : lua_isnoneornil(lua, 1));
    return 1;
}

ScriptState* g_Current = nullptr;

}  // namespace

ScriptState::ScriptState() : m_Bridge(std::make_shared<Bridge>()) {
    g_Current = this;
    LuaCall call(*m_Bridge);
    lua_pushcfunction(call.lua, &OpenGameLibraries);
    lua_pushlightuserdata(call.lua, &m_Searcher);
    lua_pushcclosure(call.lua, &Search, 1);
    // Search is the argument of OpenGameLibraries, whose one result becomes the developer globals.
    call.Run(1);
    m_DeveloperGlobals = m_Bridge->TableAt(call.lua, -1);

    m_Bridge->classes.Open(call.lua);
    lua_register(call.lua, "ObjectIsNull", &ObjectIsNull);
    lua_pushglobaltable(call.lua);
    // Must be set before AddModule, which reaches `package` through GetGlobal.
    m_Globals = m_Bridge->TableAt(call.lua, -1);
    const Ptr<ScriptTable> json = NewTable();
    FillJsonModule(*json);
    AddModule("json", json);
    SetScriptStack([] { return g_Current->m_Bridge->DescribeCalls(); });
}
ScriptState::~ScriptState() {
    // A newer state may have taken over; destroying an older one must leave its stack callback
    // alone.
    if (g_Current != this) return;
    SetScriptStack(nullptr);
    g_Current = nullptr;
}
ScriptState* ScriptState::Current() {
    return g_Current;
}

// Only compiles, in a state of its own that is closed even when an Error leaves, so nothing of the
// text is run.
void ScriptState::CheckSyntax(std::string_view text) {
    constexpr const char* kPlace = "line";  // Lua writes "line:5: ..."
    const std::unique_ptr<lua_State, void (*)(lua_State*)> lua(luaL_newstate(), &lua_close);
    try {
        LoadText(lua.get(), text, kPlace);
    } catch (const Error& error) {
        std::string message = error.Message();
        if (message.starts_with(kPlace)) message[std::strlen(kPlace)] = ' ';
        throw Error(message);
    }
}

Value ScriptState::Run(std::string_view text, const std::string& chunkName) {
    LuaCall call(*m_Bridge);
    LoadText(call.lua, text, chunkName);
    call.Run(1);
    // Run(1) asks for one result, so a text that returns nothing gives nil here.
    return LuaStack(*m_Bridge, call.lua, call.GetFirstResult()).ReadValue(0);
}

Ptr<ScriptRoutine> ScriptState::StartRoutine(std::string_view text, const std::string& chunkName) {
    lua_State* const lua = m_Bridge->running;
    LoadText(lua, text, chunkName);
    static_cast<LuaTable&>(*m_DeveloperGlobals).PushOn(lua);
    // The first upvalue of a loaded text is _ENV, so its globals are looked up in this table. The
    // call also pops the table, leaving the function on top for LuaRoutine.
    lua_setupvalue(lua, -2, 1);
    return Make<LuaRoutine>(*m_Bridge, lua);
}

void ScriptState::SetSearcher(Searcher searcher) {
    m_Searcher = std::move(searcher);
}
// `require` looks in package.loaded before it asks any searcher, so the module is found without a
// script.
void ScriptState::AddModule(const std::string& name, const Ptr<ScriptTable>& module) {
    FromValue<Ptr<ScriptTable>>(FromValue<Ptr<ScriptTable>>(GetGlobal("package"))->Get("loaded"))
        ->Set(name, module);
}

Value ScriptState::GetGlobal(const std::string& name) {
    return m_Globals->Get(name);
}
void ScriptState::SetGlobal(const std::string& name, const Value& value) {
    m_Globals->Set(name, value);
}
Ptr<ScriptTable> ScriptState::NewTable() {
    LuaCall call(*m_Bridge);
    lua_newtable(call.lua);
    return m_Bridge->TableAt(call.lua, -1);
}

void ScriptState::CollectGarbage() {
    lua_gc(m_Bridge->main, LUA_GCCOLLECT);
}
double ScriptState::GetMemory() {
    // In kilobytes: 300 whole ones and 512 bytes give 300.5.
    return lua_gc(m_Bridge->main, LUA_GCCOUNT) + lua_gc(m_Bridge->main, LUA_GCCOUNTB) / 1024.0;
}

}  // namespace halcyon
