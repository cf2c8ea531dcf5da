/*
 * Keeps functions, tables and coroutines of scripts alive by holding them in Lua's registry, and
 * runs them from native code. A reference takes the value on top of the stack and is given up in
 * the destructor. Functions and tables have a plain bridge pointer that OnClosed clears, while
 * routines lock a weak one before each use. Reads and writes of a table go through Use, which
 * makes them protected calls.
 */
#include "lua/LuaReferences.h"

#include <lua.hpp>

#include "lua/LuaStack.h"

namespace halcyon {
std::pmr::memory_resource& ScriptMemory() {
    static auto& memory = *new std::pmr::unsynchronized_pool_resource;
    return memory;
}

LuaReference::LuaReference(Bridge& bridge, lua_State* lua)
    : bridge(&bridge), address(lua_topointer(lua, -1)) {
    // The address has to be read before this, because luaL_ref pops the value.
    place = luaL_ref(lua, LUA_REGISTRYINDEX);
}

void LuaReference::Release() {
    // All coroutines of a state share the registry, so the main one will do, even when the one
    // that made the reference is gone.
    luaL_unref(bridge->main, LUA_REGISTRYINDEX, place);
}

// ---- Functions -------------------------------------------------------------------------------------------

LuaFunction::~LuaFunction() {
    if (!m_Reference.bridge) return;
    m_Reference.bridge->functions.erase(m_Reference.address);
    m_Reference.Release();
}

void LuaFunction::PushOn(lua_State* lua) {
    m_Reference.bridge ? void(lua_rawgeti(lua, LUA_REGISTRYINDEX, m_Reference.place)) : lua_pushnil(lua);
}

// With m_Top at 0 the function stands at 2 and its arguments from 3. The call puts the results in
// the function's place, so the stack is based at 2 before they are read.
void LuaFunction::Run(Step push, int resultCount, Step read) {
    Bridge* bridge = m_Reference.bridge;  // the call may end this object
    if (!bridge) return;
    LuaCall call(*bridge);
    PushOn(call.lua);
    LuaStack stack(*bridge, call.lua, call.GetFirstResult() + 1);  // past the function
    push.run(push.context, stack);
    call.Run(resultCount);
    if (!read.run) return;
    stack.SetBase(call.GetFirstResult());
    read.run(read.context, stack);
}

// ---- Tables ----------------------------------------------------------------------------------------------

LuaTable::~LuaTable() {
    if (!m_Reference.bridge) return;
    m_Reference.bridge->tables.erase(m_Reference.address);
    m_Reference.Release();
}

void LuaTable::PushOn(lua_State* lua) {
    m_Reference.bridge ? void(lua_rawgeti(lua, LUA_REGISTRYINDEX, m_Reference.place)) : lua_pushnil(lua);
}

/// Runs `action` with the table as the stack's first value, protected, since metamethods of scripts may run.
template <class Action>
auto LuaTable::Use(const Action& action) {
    using Result = std::invoke_result_t<Action, lua_State*, LuaStack&>;
    // Reaches the C function as a light userdata at place 1 and brings the answer back in
    // `result`. Result therefore needs a default value, which is also the answer once the state is
    // closed.
    struct Context {
        const Action& action;
        LuaTable& table;
        Bridge& bridge;
        Result result{};
    };
    if (!m_Reference.bridge) return Result();
    Context context{action, *this, *m_Reference.bridge};
    LuaCall call(context.bridge);
    lua_pushcfunction(call.lua, [](lua_State* lua) {
        auto& context = *static_cast<Context*>(lua_touserdata(lua, 1));
        return context.bridge.Guard(lua, nullptr, [&] {
            context.table.PushOn(lua);
            // The table stands at place 2, so index 0 is the table and index 1 is what the action
            // pushes first.
            LuaStack stack(context.bridge, lua, 2);
            context.result = context.action(lua, stack);
            return 0;
        });
    });
    lua_pushlightuserdata(call.lua, &context);
    call.Run(0);
    return std::move(context.result);
}

Value LuaTable::Get(const Value& key) {
    return Use([&](lua_State* lua, LuaStack& stack) {
        stack.PushValue(key);
        lua_gettable(lua, 2);
        return stack.ReadValue(1);
    });
}

void LuaTable::Set(const Value& key, const Value& value) {
    Use([&](lua_State* lua, LuaStack& stack) {
        stack.PushValue(key);
        stack.PushValue(value);
        lua_settable(lua, 2);
        return true;
    });
}

void LuaTable::Clear() {
    Use([](lua_State* lua, LuaStack&) {
        for (lua_pushnil(lua); lua_next(lua, 2);) {
            lua_pop(lua, 1);
            // lua_next needs the key to go on and lua_rawset takes one, hence the copy. Lua allows
            // existing fields to be set to nil during a traversal.
            lua_pushvalue(lua, -1);
            lua_pushnil(lua);
            lua_rawset(lua, 2);
        }
        return true;
    });
}

void LuaTable::Add(const Value& item) {
    Use([&](lua_State* lua, LuaStack& stack) {
        stack.PushValue(item);
        lua_seti(lua, 2, luaL_len(lua, 2) + 1);
        return true;
    });
}

int LuaTable::GetLength() {
    return Use([](lua_State* lua, LuaStack&) { return int(luaL_len(lua, 2)); });
}

void LuaTable::ForEach(const std::function<void(const Value& key, const Value& value)>& visit) {
    // The visitor may change the table.
    auto entries = Use([](lua_State* lua, LuaStack& stack) {
        std::vector<std::pair<Value, Value>> entries;
        for (lua_pushnil(lua); lua_next(lua, 2); lua_pop(lua, 1))
            entries.emplace_back(stack.ReadValue(1), stack.ReadValue(2));
        return entries;
    });
    for (const auto& [key, value] : entries)
        visit(key, value);
}

std::vector<Value> LuaTable::GetItems() {
    return Use([](lua_State* lua, LuaStack& stack) {
        // A hole below the length becomes an empty value here, whereas GetIntegers refuses it.
        std::vector<Value> items(std::size_t(luaL_len(lua, 2)));
        for (std::size_t i = 0; i < items.size(); ++i, lua_pop(lua, 1)) {
            lua_geti(lua, 2, lua_Integer(i + 1));
            items[i] = stack.ReadValue(1);
        }
        return items;
    });
}

std::vector<std::int64_t> LuaTable::GetIntegers() {
    return Use([](lua_State* lua, LuaStack& stack) {
        std::vector<std::int64_t> items(std::size_t(luaL_len(lua, 2)));
        for (std::size_t i = 0; i < items.size(); ++i, lua_pop(lua, 1)) {
            lua_geti(lua, 2, lua_Integer(i + 1));
            items[i] = stack.ReadInteger(1);
        }
        return items;
    });
}

Ptr<ScriptFunction> LuaTable::GetFunction(std::string_view name) {
    return Use([&](lua_State* lua, LuaStack& stack) -> Ptr<ScriptFunction> {
        stack.PushText(name);
        lua_gettable(lua, 2);
        if (!lua_isfunction(lua, 3)) return nullptr;
        return stack.ReadFunction(1);
    });
}

// ---- Routines --------------------------------------------------------------------------------------------

LuaRoutine::LuaRoutine(Bridge& bridge, lua_State* lua) : m_Bridge(bridge.weak_from_this()) {
    if (lua_isthread(lua, -1)) {
        m_Thread = lua_tothread(lua, -1);
    } else {
        // The new coroutine goes below the function, which then moves over to its stack. That
        // leaves the coroutine on top for luaL_ref.
        m_Thread = lua_newthread(lua);
        lua_insert(lua, -2);
        lua_xmove(lua, m_Thread, 1);
    }
    m_Place = luaL_ref(lua, LUA_REGISTRYINDEX);
}

// An empty optional means that the coroutine is over; an empty Value means that it has yielded and
// can go on.
std::optional<Value> LuaRoutine::Resume() {
    const std::shared_ptr<Bridge> bridge = m_Bridge.lock();
    if (!bridge || !m_Thread) return std::nullopt;
    int resultCount;
    const int status = lua_resume(m_Thread, bridge->running, 0, &resultCount);
    if (status == LUA_YIELD) {
        // With 5 values on the stack and 2 of them yielded, index 0 is place 4. Only the first is
        // read, but all yielded ones are popped.
        LuaStack results(*bridge, m_Thread, lua_gettop(m_Thread) - resultCount + 1);
        // Another coroutine, say, is no Value, but no mistake either.
        Value answer = results.KindOf(0) == ArgumentKind::Other ? Value() : results.ReadValue(0);
        lua_pop(m_Thread, resultCount);
        return answer;
    }
    // Gives up the thread on both ways out, but only after ThrowRoutineError is done with it.
    struct Ending {
        LuaRoutine* routine;
        ~Ending() { routine->End(); }
    } ending{this};
    if (status != LUA_OK) bridge->ThrowRoutineError(m_Thread);
    return std::nullopt;
}

// Can run twice, after the last resume and from the destructor. The null thread keeps the place
// from being released again.
void LuaRoutine::End() {
    const std::shared_ptr<Bridge> bridge = m_Bridge.lock();
    if (bridge && m_Thread) luaL_unref(bridge->main, LUA_REGISTRYINDEX, m_Place);
    m_Thread = nullptr;
}

}  // namespace halcyon
