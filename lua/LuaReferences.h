#pragma once

#include "lua/Bridge.h"

namespace halcyon {

/// What we hold of a script: it stays alive, and the same value is always the same object. Once the state is
/// closed there is no bridge, and everything does nothing.
struct LuaReference {
    /// Takes the value on top of the stack.
    LuaReference(Bridge& bridge, lua_State* lua);
    void Release();

    Bridge* bridge;
    int place;  // in the registry
    const void* address;
};

class LuaFunction final : public ScriptFunction {
public:
    LuaFunction(Bridge& bridge, lua_State* lua) : m_Reference(bridge, lua) {}
    ~LuaFunction() override;
    void PushOn(lua_State* lua);
    void OnClosed() { m_Reference.bridge = nullptr; }

private:
    void Run(Step push, int resultCount, Step read) override;

    LuaReference m_Reference;
};

class LuaTable final : public ScriptTable {
public:
    LuaTable(Bridge& bridge, lua_State* lua) : m_Reference(bridge, lua) {}
    ~LuaTable() override;
    void PushOn(lua_State* lua);
    void OnClosed() { m_Reference.bridge = nullptr; }

    Value Get(const Value& key) override;
    void Set(const Value& key, const Value& value) override;
    void Clear() override;
    void Add(const Value& item) override;
    int GetLength() override;
    void ForEach(const std::function<void(const Value& key, const Value& value)>& visit) override;
    std::vector<Value> GetItems() override;
    std::vector<std::int64_t> GetIntegers() override;
    Ptr<ScriptFunction> GetFunction(std::string_view name) override;

private:
    template <class Action>
    auto Use(const Action& action);

    LuaReference m_Reference;
};

class LuaRoutine final : public ScriptRoutine {
public:
    /// Takes the coroutine on top of the stack, or the function that becomes one.
    LuaRoutine(Bridge& bridge, lua_State* lua);
    ~LuaRoutine() override { End(); }
    std::optional<Value> Resume() override;

private:
    void End();

    std::weak_ptr<Bridge> m_Bridge;
    lua_State* m_Thread;
    int m_Place;  // in the registry
};

}  // namespace halcyon
