/*
 * Joins a Lua state to the engine: objects, records and native functions become Lua values, script
 * functions and tables become things native code can hold, and errors travel both ways. Weak
 * tables in the registry let an object or native function keep one Lua value for as long as
 * scripts use it. A call into scripts goes through LuaCall: construct it, push the function and
 * its arguments, then Run. PushError remembers the text and stack of a native error, and
 * GetTraceback finds them again by that text.
 */
#include "lua/Bridge.h"

#include <lua.hpp>

#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "lua/LuaReferences.h"
#include "lua/LuaStack.h"
#include "lua/MemberCall.h"
#include "lua/ScriptThing.h"

namespace halcyon {

/// The text at an index. Other values would need Lua's help to become one, which may fail.
static std::string TextAt(lua_State* lua, int index) {
    if (lua_type(lua, index) != LUA_TSTRING)
        return std::string("an error of type ") + luaL_typename(lua, index);
    std::size_t size;
    const char* text = lua_tolstring(lua, index, &size);
    return {text, size};
}

Bridge::Bridge() : main(luaL_newstate()), running(main) {
    if (!main) throw Error("No memory for a script state");
    *static_cast<Bridge**>(lua_getextraspace(main)) = this;

    // With weak values the table does not keep its entries alive: one vanishes when Lua collects
    // the value.
    auto weakTable = [&] {
        lua_newtable(main);
        lua_newtable(main);
        lua_pushliteral(main, "v");
        lua_setfield(main, -2, "__mode");
        lua_setmetatable(main, -2);
        return luaL_ref(main, LUA_REGISTRYINDEX);
    };
    m_Objects = weakTable();
    m_Natives = weakTable();
    lua_newtable(main);
    lua_pushcfunction(main, &OnNativeCollected);
    lua_setfield(main, -2, "__gc");
    m_NativeMetatable = luaL_ref(main, LUA_REGISTRYINDEX);
}

Bridge::~Bridge() {
    LetGo();
    lua_close(main);
    LetGo();  // of what the scripts' last finalizers have handed out
}

void Bridge::LetGo() {
    // OnClosed must leave the maps alone while they are walked; they are emptied afterwards.
    for (auto& [address, function] : functions)
        function->OnClosed();
    for (auto& [address, table] : tables)
        table->OnClosed();
    functions.clear();
    tables.clear();
}

// Lua gives a new coroutine a copy of the main thread's extra space, so this works from within
// coroutines too.
Bridge& Bridge::Of(lua_State* lua) {
    return **static_cast<Bridge**>(lua_getextraspace(lua));
}

// ---- Things ----------------------------------------------------------------------------------------------

const char ScriptThing::kMark = 0;

// The boxes of native functions are full userdata as well, so the type is not enough. The mark is
// compared by address; the value of kMark does not matter.
ScriptThing* ThingAt(lua_State* lua, int index) {
    if (lua_type(lua, index) != LUA_TUSERDATA) return nullptr;
    auto* thing = static_cast<ScriptThing*>(lua_touserdata(lua, index));
    return thing->mark == &ScriptThing::kMark ? thing : nullptr;
}

// Pushes exactly one value. The same living object gives the same userdata while scripts hold it,
// so they can compare objects and use them as table keys.
void Bridge::PushObject(lua_State* lua, Object* object) {
    if (!object || object->IsGone()) return lua_pushnil(lua);
    lua_rawgeti(lua, LUA_REGISTRYINDEX, m_Objects);
    if (lua_rawgetp(lua, -1, object) == LUA_TUSERDATA) {
        auto* known = static_cast<ObjectThing*>(lua_touserdata(lua, -1));
        if (known->object.Target() == object) return lua_replace(lua, -2);
        // The memory of a destroyed object has found a new use.
    }
    // Drops the nil or the stale thing. The table then lies below the new thing; a copy of the
    // thing is stored, and lua_replace puts the thing in the table's place.
    lua_pop(lua, 1);
    new (lua_newuserdatauv(lua, sizeof(ObjectThing), 0)) ObjectThing(*object);
    classes.PushMetatable(lua, object->GetType());
    lua_setmetatable(lua, -2);
    lua_pushvalue(lua, -1);
    lua_rawsetp(lua, -3, object);
    lua_replace(lua, -2);
}

// Makes a new copy at each call, in one block with its RecordThing, so scripts do not change the
// original. The metatable comes last, when the record is filled.
void Bridge::PushRecord(lua_State* lua, const Type& type, const void* record) {
    auto* thing =
        new (lua_newuserdatauv(lua, sizeof(RecordThing) + type.GetRecord()->size, 0)) RecordThing(type);
    type.GetRecord()->copy(thing->GetRecord(), record);
    classes.PushMetatable(lua, type);
    lua_setmetatable(lua, -2);
}

// ---- Native functions ------------------------------------------------------------------------------------

void Bridge::PushFunction(lua_State* lua, const NativeFunction& function) {
    // A script function that passed through native code comes back as itself, without a wrapper.
    if (auto* ofScript = dynamic_cast<LuaFunction*>(function.callback.GetHeld()))
        return ofScript->PushOn(lua);
    lua_rawgeti(lua, LUA_REGISTRYINDEX, m_Natives);
    // The set compares what the pointers point to, so an equal function at another address is
    // found.
    if (auto known = m_KnownNatives.find(&function); known != m_KnownNatives.end()) {
        if (lua_rawgetp(lua, -1, *known) == LUA_TFUNCTION) return lua_replace(lua, -2);
        // The function has died, and its callback is about to be collected.
        lua_pop(lua, 1);
        m_KnownNatives.erase(known);
    }
    auto* native = new (lua_newuserdatauv(lua, sizeof(NativeFunction), 0)) NativeFunction(function);
    lua_rawgeti(lua, LUA_REGISTRYINDEX, m_NativeMetatable);
    lua_setmetatable(lua, -2);
    lua_pushcclosure(lua, &CallNative, 1);
    m_KnownNatives.insert(native);
    lua_pushvalue(lua, -1);
    lua_rawsetp(lua, -3, native);
    lua_replace(lua, -2);
}

int Bridge::OnNativeCollected(lua_State* lua) {
    auto* native = static_cast<NativeFunction*>(lua_touserdata(lua, 1));
    auto& known = Of(lua).m_KnownNatives;
    // An equal function may have been pushed anew since this one died, so the entry goes only if
    // it is this very one. It must go before the destructor, as the search reads the function.
    if (auto found = known.find(native); found != known.end() && *found == native) known.erase(found);
    // Lua frees the memory itself, so just the destructor is run.
    native->~NativeFunction();
    return 0;
}

int Bridge::CallNative(lua_State* lua) {
    Bridge& bridge = Of(lua);
    const auto& native = *static_cast<NativeFunction*>(lua_touserdata(lua, lua_upvalueindex(1)));
    return bridge.Guard(lua, nullptr, [&] {
        LuaStack stack(bridge, lua, 1);
        return native.invoke(native.callback, stack);
    });
}

// Our closures are known by sharing CallNative. The result belongs to the closure and lasts no
// longer than it.
const NativeFunction* Bridge::NativeAt(lua_State* lua, int index) {
    if (lua_tocfunction(lua, index) != &CallNative) return nullptr;
    lua_getupvalue(lua, index, 1);
    auto* native = static_cast<NativeFunction*>(lua_touserdata(lua, -1));
    lua_pop(lua, 1);
    return native;
}

// ---- References ------------------------------------------------------------------------------------------

Ptr<ScriptFunction> Bridge::FunctionAt(lua_State* lua, int index) {
    // The map holds a bare pointer, so a function already known gives the same LuaFunction; the
    // returned Ptr is what shares in its ownership.
    LuaFunction*& function = functions[lua_topointer(lua, index)];
    if (!function) {
        lua_pushvalue(lua, index);
        function = new LuaFunction(*this, lua);
    }
    return function;
}

Ptr<ScriptTable> Bridge::TableAt(lua_State* lua, int index) {
    LuaTable*& table = tables[lua_topointer(lua, index)];
    if (!table) {
        lua_pushvalue(lua, index);
        table = new LuaTable(*this, lua);
    }
    return table;
}

// ---- Calls and errors ------------------------------------------------------------------------------------

LuaCall::LuaCall(Bridge& bridge) : lua(bridge.running), m_Bridge(bridge), m_Top(lua_gettop(lua)) {
    // An empty frame has this much room anyway.
    if (m_Top > 0 && !lua_checkstack(lua, LUA_MINSTACK))
        throw Error("Scripts and engine call each other too deeply");
    // Stands at m_Top + 1, below the function and arguments that the caller pushes next.
    lua_pushcfunction(lua, &Bridge::OnError);
}
LuaCall::~LuaCall() {
    // Clears away the handler and any results, so results must be read while the LuaCall lives.
    lua_settop(lua, m_Top);
}
void LuaCall::Run(int resultCount) {
    // The 2 are the handler and the function. With m_Top 3 they stand at 4 and 5; two arguments
    // bring the top to 7, and 7 - 3 - 2 = 2.
    if (lua_pcall(lua, lua_gettop(lua) - m_Top - 2, resultCount, m_Top + 1) == LUA_OK) [[likely]]
        return;
    throw Error(TextAt(lua, -1), std::exchange(m_Bridge.m_Traceback, {}), "ScriptError");
}

/// Runs where the error was raised, while the calls that led there can still be seen.
int Bridge::OnError(lua_State* lua) {
    // Makes a string of any error value, so that Run finds text on top. Level 1 below leaves this
    // handler out of the traceback.
    luaL_tolstring(lua, 1, nullptr);
    Of(lua).m_Traceback = Of(lua).GetTraceback(lua, TextAt(lua, -1), 1);
    return 1;
}

// A failed coroutine keeps its stack, so the calls can still be read here, from level 0 as no
// handler stands on top.
void Bridge::ThrowRoutineError(lua_State* routine) {
    std::string message = TextAt(routine, -1);
    std::string traceback = GetTraceback(routine, message, 0);
    throw Error(std::move(message), std::move(traceback), "ScriptError");
}

std::string Bridge::GetTraceback(lua_State* lua, std::string_view error, int level) {
    // The stored stack is used up in any case, but returned only if the texts match. If a script
    // caught that error and raised another, the old stack is dropped.
    if (std::string passing = std::exchange(m_PassingStack, {}); !passing.empty() && m_PassingText == error)
        return passing;
    luaL_traceback(lua, lua, nullptr, level);
    std::string traceback = TextAt(lua, -1);
    lua_pop(lua, 1);
    return traceback;
}

std::string Bridge::DescribeCalls() const {
    constexpr int kMostCalls = 20;
    std::string text;
    lua_Debug call;
    // Levels without a line are passed over and not counted, so up to 20 script calls are listed,
    // such as "  at Update (main.lua:12)".
    for (int level = 0, count = 0; count < kMostCalls && lua_getstack(running, level, &call); ++level) {
        lua_getinfo(running, "Sln", &call);
        if (call.currentline < 0) continue;  // one of ours, or of Lua's own
        const std::string place = std::string(call.short_src) + ":" + Text::From(call.currentline);
        text += "  at " + (call.name ? call.name + (" (" + place + ")") : place) + "\n";
        ++count;
    }
    return text;
}

void Bridge::PushError(lua_State* lua, const MemberSet* set, const std::exception& exception) {
    m_PassingText.clear();
    m_PassingStack.clear();
    const auto* error = dynamic_cast<const Error*>(&exception);
    if (!error || error->TypeName() != "ScriptError") {  // which says where it happened already
        luaL_where(lua, 1);
        m_PassingText = TextAt(lua, -1);
        lua_pop(lua, 1);
    }
    // Names the member in front of the message: owner Mesh and name SetSkin give "Mesh.SetSkin: ",
    // an empty name gives "Mesh: ".
    if (error && error->TypeName() == "ArgumentError" && set)
        m_PassingText += set->owner->GetName() + (*set->name ? "." : "") + set->name + ": ";
    m_PassingText += error ? error->Message() : CurrentExceptionText();
    if (error) m_PassingStack = error->Stack();
    lua_pushlstring(lua, m_PassingText.data(), m_PassingText.size());
}

// lua_error does not return and may jump past C++ destructors, so callers must have nothing left
// to destroy.
int Bridge::RaiseError(lua_State* lua) {
    return lua_error(lua);
}

}  // namespace halcyon
