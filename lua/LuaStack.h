#pragma once

#include "engine/object/Value.h"
#include "lua/Bridge.h"

namespace halcyon {

/// The arguments of a call from a script, or the results of a call into one: the values from `base` on.
class LuaStack final : public ScriptStack {
public:
    LuaStack(Bridge& bridge, lua_State* lua, int base)
        : m_Bridge(bridge), m_Lua(lua), m_Base(base), m_Before(bridge.running) {
        bridge.running = lua;
    }
    ~LuaStack() { m_Bridge.running = m_Before; }
    LuaStack(const LuaStack&) = delete;
    LuaStack& operator=(const LuaStack&) = delete;

    /// Whether the argument is of these kinds: 0 = no, 1 = after a conversion, 2 = as it is, more the closer
    /// its class.
    int Match(int index, const ParameterKinds& kinds);
    std::string DescribeKinds();  ///< "number, text"
    void SetBase(int base) { m_Base = base; }
    /// From now on the object that the member was called on is the first argument.
    void IncludeSelf() {
        --m_Base;
        m_FirstNumber = 0;
    }

    int GetCount() override;
    ArgumentKind KindOf(int index) override;
    std::string NameKindOf(int index) override;
    [[noreturn]] void Refuse(int index, std::string_view problem) override;
    bool ReadBool(int index) override;
    std::int64_t ReadInteger(int index) override;
    double ReadNumber(int index) override;
    std::string_view ReadText(int index) override;
    Object* ReadObject(int index, const Type& wanted) override;
    const void* ReadRecord(int index, const Type& wanted) override;
    Ptr<ScriptFunction> ReadFunction(int index) override;
    const NativeFunction* ReadNative(int index) override;
    Ptr<ScriptTable> ReadTable(int index) override;
    Ptr<ScriptRoutine> ReadRoutine(int index) override;
    const Type* ReadClass(int index) override;
    Value ReadValue(int index) override;
    std::vector<Value> ReadList(int index) override;

    void PushNothing() override;
    void PushBool(bool value) override;
    void PushInteger(std::int64_t value) override;
    void PushNumber(double value) override;
    void PushText(std::string_view text) override;
    void PushObject(Object* object) override;
    void PushRecord(const Type& type, const void* record) override;
    void PushFunction(const NativeFunction& function) override;
    void PushFunction(ScriptFunction* function) override;
    void PushTable(ScriptTable* table) override;
    void PushClass(const Type& type) override;
    void PushValue(const Value& value) override;

    void PushNewTable(int itemCount, int fieldCount) override;
    void SetItem(std::int64_t key) override;
    void SetField(std::string_view name) override;
    int GetListLength(int index) override;
    void PushItem(int index, std::int64_t key) override;
    bool PushNext(int index) override;
    void Pop(int count) override;

private:
    Bridge& m_Bridge;
    lua_State* m_Lua;
    int m_Base;
    int m_FirstNumber = 1;  // as errors count
    lua_State* m_Before;
};

}  // namespace halcyon
