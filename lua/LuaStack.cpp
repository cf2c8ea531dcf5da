/*
 * Reads and writes one stretch of a Lua stack, such as the arguments of a call or its results.
 * Index 0 is the place m_Base, so indexes stay valid while values are pushed above them. KindOf
 * and Match judge a value without changing it, while the readers may convert it and mostly throw
 * where it does not fit. Tables are built by pushing a value and then storing it with SetItem or
 * SetField.
 */
#include "lua/LuaStack.h"

#include <algorithm>
#include <lua.hpp>

#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "engine/object/MathTypes.h"
#include "engine/script/ConvertList.h"
#include "lua/LuaReferences.h"
#include "lua/ScriptThing.h"

namespace halcyon {

// With the base at 3 and the top at 4 there are 2 values.
int LuaStack::GetCount() {
    return lua_gettop(m_Lua) - m_Base + 1;
}

ArgumentKind LuaStack::KindOf(int index) {
    int place = m_Base + index;
    switch (lua_type(m_Lua, place)) {
        case LUA_TNONE:
            return ArgumentKind::Missing;
        case LUA_TNIL:
            return ArgumentKind::Nothing;
        case LUA_TBOOLEAN:
            return ArgumentKind::Bool;
        case LUA_TNUMBER:
            return lua_isinteger(m_Lua, place) ? ArgumentKind::Integer : ArgumentKind::Decimal;
        case LUA_TSTRING:
            return ArgumentKind::Text;
        case LUA_TFUNCTION:
            return ArgumentKind::Function;
        case LUA_TTABLE:
            return ClassAt(m_Lua, place) ? ArgumentKind::Class : ArgumentKind::Table;
        case LUA_TUSERDATA:
            if (ScriptThing* thing = ThingAt(m_Lua, place)) {
                if (thing->IsRecord()) return ArgumentKind::Record;
                // An object that is destroyed counts as nil, so it fits wherever nothing does.
                return thing->GetTarget() ? ArgumentKind::Object : ArgumentKind::Nothing;
            }
            [[fallthrough]];
        default:
            return ArgumentKind::Other;
    }
}

// Rates a value for a parameter: 0 does not fit, 1 fits by conversion, 2 fits exactly. For objects
// and records the depth of the wanted type is added, so a more specific one rates higher: depth 3
// gives 5, depth 2 gives 4.
int LuaStack::Match(int index, const ParameterKinds& kinds) {
    ArgumentKind kind = KindOf(index);
    std::uint16_t bit = ParameterKinds::Set(kind);
    if (kinds.type && (kind == ArgumentKind::Object || kind == ArgumentKind::Record)) {
        if (!(kinds.exact & bit)) return kinds.converted & bit ? 1 : 0;
        const Type& type = *ThingAt(m_Lua, m_Base + index)->type;
        const Type& wanted = kinds.type();
        return type.IsA(wanted) ? 2 + wanted.GetDepth() : 0;
    }
    return kinds.exact & bit ? 2 : kinds.converted & bit ? 1 : 0;
}

std::string LuaStack::NameKindOf(int index) {
    int place = m_Base + index;
    if (lua_isnoneornil(m_Lua, place)) return "nothing";
    ScriptThing* thing = ThingAt(m_Lua, place);
    if (!thing) return luaL_typename(m_Lua, place);
    return (thing->GetTarget() ? "" : "a destroyed ") + thing->type->GetName();
}
std::string LuaStack::DescribeKinds() {
    std::string text;
    for (int i = 0; i < GetCount(); ++i)
        text += (i ? ", " : "") + NameKindOf(i);
    return text;
}
void LuaStack::Refuse(int index, std::string_view problem) {
    // With a first number of 1, index 1 is argument #2.
    throw Error("bad argument #" + Text::From(m_FirstNumber + index) + " (" + std::string(problem) + ")", {},
                "ArgumentError");
}

// ---- Reading ---------------------------------------------------------------------------------------------

bool LuaStack::ReadBool(int index) {
    // This is Lua's own truth: nil, false and a missing value are false, but 0 and an empty text
    // are true.
    return lua_toboolean(m_Lua, m_Base + index);
}

// Takes what Lua itself turns into an integer, such as 7, 7.0 or "7". Other numbers lose their
// fraction towards zero, so 2.7 becomes 2 and -2.7 becomes -2.
std::int64_t LuaStack::ReadInteger(int index) {
    int isNumber;
    lua_Integer value = lua_tointegerx(m_Lua, m_Base + index, &isNumber);
    if (isNumber) [[likely]]
        return value;
    lua_Number decimal = lua_tonumberx(m_Lua, m_Base + index, &isNumber);
    if (!isNumber) ThrowBadArgument(*this, index, "number");
    // Written as a negation so that NaN, which fails both comparisons, is refused too. The lower
    // bound just fits into 64 bits, the upper one no longer does.
    if (!(decimal >= -0x1p63 && decimal < 0x1p63))
        ThrowBadArgument(*this, index, "number in range", "a huge one");
    return std::int64_t(decimal);
}

double LuaStack::ReadNumber(int index) {
    int isNumber;
    lua_Number value = lua_tonumberx(m_Lua, m_Base + index, &isNumber);
    if (!isNumber) [[unlikely]]
        ThrowBadArgument(*this, index, "number");
    return value;
}

// The view points into Lua's own string and is good only while that is alive. A number is turned
// into a string in its stack place, so its kind is Text afterwards.
std::string_view LuaStack::ReadText(int index) {
    std::size_t size;
    const char* text = lua_tolstring(m_Lua, m_Base + index, &size);
    if (text) [[likely]]
        return {text, size};
    if (lua_isnoneornil(m_Lua, m_Base + index))
        ThrowBadArgument(*this, index, "a text as \"value\"", "nothing");
    ThrowBadArgument(*this, index, "text");
}

// Nil and a destroyed object both give null, but the type of a destroyed one is still checked.
// Records are refused.
Object* LuaStack::ReadObject(int index, const Type& wanted) {
    int place = m_Base + index;
    if (ScriptThing* thing = ThingAt(m_Lua, place)) [[likely]] {
        if (thing->IsRecord() || !thing->type->IsA(wanted)) ThrowBadArgument(*this, index, wanted.GetName());
        return static_cast<Object*>(thing->GetTarget());
    }
    if (lua_isnoneornil(m_Lua, place)) return nullptr;
    ThrowBadArgument(*this, index, wanted.GetName());
}

// The type must be the very same, a derived one will not do, and nil is refused.
const void* LuaStack::ReadRecord(int index, const Type& wanted) {
    ScriptThing* thing = ThingAt(m_Lua, m_Base + index);
    if (!thing || thing->type != &wanted) [[unlikely]]
        ThrowBadArgument(*this, index, wanted.GetName());
    return static_cast<RecordThing*>(thing)->GetRecord();
}

Ptr<ScriptFunction> LuaStack::ReadFunction(int index) {
    int place = m_Base + index;
    if (lua_isnoneornil(m_Lua, place)) return nullptr;
    if (!lua_isfunction(m_Lua, place)) ThrowBadArgument(*this, index, "function");
    return m_Bridge.FunctionAt(m_Lua, place);
}

const NativeFunction* LuaStack::ReadNative(int index) {
    return m_Bridge.NativeAt(m_Lua, m_Base + index);
}

Ptr<ScriptTable> LuaStack::ReadTable(int index) {
    int place = m_Base + index;
    if (lua_isnoneornil(m_Lua, place)) return nullptr;
    if (!lua_istable(m_Lua, place)) ThrowBadArgument(*this, index, "table");
    return m_Bridge.TableAt(m_Lua, place);
}

Ptr<ScriptRoutine> LuaStack::ReadRoutine(int index) {
    const int place = m_Base + index;
    lua_pushvalue(m_Lua, place);
    // Lua keeps the coroutine of a wrap function in its first upvalue. If something else is there,
    // it is popped, and the function itself becomes the body of a new coroutine.
    if (lua_iscfunction(m_Lua, place) && lua_getupvalue(m_Lua, place, 1)) {  // perhaps of coroutine.wrap
        lua_isthread(m_Lua, -1) ? lua_replace(m_Lua, -2) : lua_pop(m_Lua, 1);
    }
    if (!lua_isthread(m_Lua, -1) && !lua_isfunction(m_Lua, -1)) {
        lua_pop(m_Lua, 1);
        ThrowBadArgument(*this, index, "coroutine or function");
    }
    return Make<LuaRoutine>(m_Bridge, m_Lua);
}

const Type* LuaStack::ReadClass(int index) {
    int place = m_Base + index;
    if (lua_isnoneornil(m_Lua, place)) return nullptr;
    // Asks for the exact type, because lua_isstring would accept numbers as well.
    if (lua_type(m_Lua, place) == LUA_TSTRING) return Type::Find(ReadText(index));
    const Type* type = ClassAt(m_Lua, place);
    if (!type) ThrowBadArgument(*this, index, "class");
    return type;
}

// Goes by the actual Lua type, so a number is not turned into a text here. LuaTable::ForEach
// depends on that, since a key changed in its place would confuse lua_next.
Value LuaStack::ReadValue(int index) {
    int place = m_Base + index;
    switch (lua_type(m_Lua, place)) {
        case LUA_TNONE:
        case LUA_TNIL:
            return {};
        case LUA_TBOOLEAN:
            return bool(lua_toboolean(m_Lua, place));
        case LUA_TNUMBER: {
            if (!lua_isinteger(m_Lua, place)) return double(lua_tonumber(m_Lua, place));
            lua_Integer number = lua_tointeger(m_Lua, place);
            // 2147483647 stays in 32 bits. 2147483648 does not survive the cast to int, so it is
            // kept in 64.
            return number == int(number) ? Value(int(number)) : Value(std::int64_t(number));
        }
        case LUA_TSTRING:
            return ReadText(index);
        case LUA_TTABLE:
            return ReadTable(index);
        case LUA_TFUNCTION:
            // Asked first, so that a native callback comes back as itself and not as a script
            // function around it.
            if (const NativeFunction* native = ReadNative(index))
                return Value::FromCallback(new CallbackBox(*native));
            return ReadFunction(index);
        default:
            break;
    }
    ScriptThing* thing = ThingAt(m_Lua, place);
    // Coroutines and foreign userdata are refused here, which is why LuaRoutine::Resume asks
    // KindOf first.
    if (!thing) ThrowBadArgument(*this, index, "value");
    if (!thing->IsRecord()) return static_cast<Object*>(thing->GetTarget());
    const void* record = thing->GetTarget();
    if (thing->type == &TypeOf<Vector3>()) return *static_cast<const Vector3*>(record);
    if (thing->type == &TypeOf<Vector2>()) return *static_cast<const Vector2*>(record);
    if (thing->type == &TypeOf<Color>()) return *static_cast<const Color*>(record);
    return Value::Record(*thing->type, record);
}

std::vector<Value> LuaStack::ReadList(int index) {
    if (lua_istable(m_Lua, m_Base + index)) return ReadTable(index)->GetItems();
    Object* object = ReadObject(index, Object::StaticType());
    if (!object) return {};
    auto* list = dynamic_cast<ItemList*>(object);
    if (!list) ThrowBadArgument(*this, index, "list or table");
    return list->GetItems();
}

// ---- Pushing ---------------------------------------------------------------------------------------------

void LuaStack::PushNothing() {
    lua_pushnil(m_Lua);
}
void LuaStack::PushBool(bool value) {
    lua_pushboolean(m_Lua, value);
}
void LuaStack::PushInteger(std::int64_t value) {
    lua_pushinteger(m_Lua, value);
}
void LuaStack::PushNumber(double value) {
    lua_pushnumber(m_Lua, value);
}
void LuaStack::PushText(std::string_view text) {
    lua_pushlstring(m_Lua, text.data(), text.size());
}
void LuaStack::PushObject(Object* object) {
    m_Bridge.PushObject(m_Lua, object);
}
void LuaStack::PushRecord(const Type& type, const void* record) {
    m_Bridge.PushRecord(m_Lua, type, record);
}
void LuaStack::PushFunction(const NativeFunction& function) {
    m_Bridge.PushFunction(m_Lua, function);
}
void LuaStack::PushFunction(ScriptFunction* function) {
    // The cast is unchecked, so the function must be a LuaFunction. Null pushes nil, and so does a
    // function whose state is closed.
    function ? static_cast<LuaFunction*>(function)->PushOn(m_Lua) : PushNothing();
}
void LuaStack::PushTable(ScriptTable* table) {
    table ? static_cast<LuaTable*>(table)->PushOn(m_Lua) : PushNothing();
}
void LuaStack::PushClass(const Type& type) {
    m_Bridge.classes.PushTable(m_Lua, type);
}

void LuaStack::PushValue(const Value& value) {
    switch (value.GetKind()) {
        case Value::Kind::Nothing:
            return PushNothing();
        case Value::Kind::Bool:
            return PushBool(value.ToBool());
        case Value::Kind::Int32:
        case Value::Kind::Int64:
            return PushInteger(value.ToInt64());
        case Value::Kind::UInt64:
            // The bits are kept, so values from 2 to the 63rd upwards are negative in Lua, and the
            // largest arrives as -1.
            return PushInteger(std::int64_t(value.ToUInt64()));
        case Value::Kind::Float:
        case Value::Kind::Double:
            return PushNumber(value.ToDouble());
        case Value::Kind::Text:
        case Value::Kind::Bytes:
            return PushText(value.ToText());
        case Value::Kind::Vector2:
            return ScriptConvert<Vector2>::Push(*this, value.ToVector2());
        case Value::Kind::Vector3:
            return ScriptConvert<Vector3>::Push(*this, value.ToVector3());
        case Value::Kind::Color:
            return ScriptConvert<Color>::Push(*this, value.ToColor());
        case Value::Kind::Record:
            return PushRecord(value.GetRecordType(), value.ToRecord(value.GetRecordType()));
        case Value::Kind::Object:
        case Value::Kind::List:
            return PushObject(value.ToObject());
        case Value::Kind::Table:
            return PushTable(value.As<ScriptTable>());
        case Value::Kind::Callback: {
            Counted* callback = value.ToCallback();
            // What is no script function is taken for a CallbackBox without a check, so a Value
            // must hold one of the two.
            if (auto* function = dynamic_cast<ScriptFunction*>(callback)) return PushFunction(function);
            return PushFunction(static_cast<CallbackBox*>(callback)->function);
        }
    }
}

// ---- Tables ----------------------------------------------------------------------------------------------

void LuaStack::PushNewTable(int itemCount, int fieldCount) {
    // Each level of nesting leaves its table on the stack, and a value and its key or name come on
    // top. Lua raises an error when it cannot make room.
    luaL_checkstack(m_Lua, 4, "values nested too deeply");
    lua_createtable(m_Lua, itemCount, fieldCount);
}
void LuaStack::SetItem(std::int64_t key) {
    lua_rawseti(m_Lua, -2, key);
}
void LuaStack::SetField(std::string_view name) {
    PushText(name);
    // Table, value, name becomes table, name, value, the order that lua_rawset wants. It pops the
    // last two.
    lua_insert(m_Lua, -2);
    lua_rawset(m_Lua, -3);
}

// Answers n when the keys are exactly 1 to n, otherwise -1. Keys are unique, so n of them within
// that range must be all. {10, 20} gives 2, an empty table 0, and {10, x = 1} gives -1.
int LuaStack::GetListLength(int index) {
    // With holes this may be any border. For {1, nil, 3} it is 3 with 2 keys found, or 1 with key
    // 3 out of range, and both end in -1.
    auto length = lua_Integer(lua_rawlen(m_Lua, m_Base + index));
    lua_Integer found = 0;
    lua_pushnil(m_Lua);
    while (lua_next(m_Lua, m_Base + index)) {
        lua_pop(m_Lua, 1);
        bool isItem =
            lua_isinteger(m_Lua, -1) && lua_tointeger(m_Lua, -1) >= 1 && lua_tointeger(m_Lua, -1) <= length;
        if (!isItem) {
            lua_pop(m_Lua, 1);
            return -1;
        }
        ++found;
    }
    return found == length ? int(length) : -1;
}
void LuaStack::PushItem(int index, std::int64_t key) {
    luaL_checkstack(m_Lua, 4, "values nested too deeply");
    lua_rawgeti(m_Lua, m_Base + index, key);
}
// The caller starts with nil on top. While the answer is true, the next key and its value stand
// there, and the caller pops the value but keeps the key. At the end the key is gone too.
bool LuaStack::PushNext(int index) {
    luaL_checkstack(m_Lua, 4, "values nested too deeply");
    return lua_next(m_Lua, m_Base + index);
}
void LuaStack::Pop(int count) {
    lua_pop(m_Lua, count);
}

}  // namespace halcyon
