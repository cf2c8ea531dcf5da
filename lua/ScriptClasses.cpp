#include "lua/ScriptClasses.h"

#include <deque>
#include <lua.hpp>

#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "lua/LuaStack.h"
#include "lua/MemberCall.h"
#include "lua/ScriptThing.h"

// A class has two faces.
//
// Its objects share a metatable. Reading a member calls ReadMember, which finds the prepared function, or the
// getter, in a table of the members that were asked for before.
//
// The class itself is an empty global table, so that every write to it is noticed. Behind it stands a table
// of static functions and constants, filled as they are asked for, which the script reaches without our help.
namespace halcyon {
namespace {

using Kind = Member::Kind;

const char kClassKey = 0;  // in the metatable of a class table: its Type

template <class T>
T& Upvalue(lua_State* lua, int index) {
    return *static_cast<T*>(lua_touserdata(lua, lua_upvalueindex(index)));
}

std::string_view NameAt(lua_State* lua, int index) {
    std::size_t size;
    const char* text = lua_tolstring(lua, index, &size);
    return {text, size};
}

/// For the metatable on top of the stack: Lua's own error messages name the class, and scripts that ask for
/// the metatable get a table with that name alone. What else stands in there trusts whoever calls it.
void SetName(lua_State* lua, const Type& type) {
    lua_createtable(lua, 0, 1);
    for (const int table : {-2, -3}) {
        lua_pushstring(lua, type.GetName().c_str());
        lua_setfield(lua, table, "__name");
    }
    lua_setfield(lua, -2, "__metatable");
}

/// For the table on top.
void SetFunction(lua_State* lua, const char* name, lua_CFunction function) {
    lua_pushcfunction(lua, function);
    lua_setfield(lua, -2, name);
}

}  // namespace

/// One class in one script state.
struct ScriptClasses::Entry {
    explicit Entry(const Type& type) : type(type) {}

    /// Null when there is none. Scripts keep pointers to it.
    const MemberSet* Find(std::string_view name, KindSet kinds, bool withBases = true) {
        MemberSet set;
        if (!FindMembers(type, name, kinds, set, withBases)) return nullptr;
        return &sets.emplace_back(std::move(set));
    }

    const Type& type;
    int table = 0, metatable = 0;  // in the registry
    std::deque<MemberSet> sets;
    const MemberSet *readItem = nullptr, *writeItem = nullptr;  // what takes keys that are no names
    bool namesAreItems = false;  // both take texts, and thus the names of no member
    const MemberSet* toText = nullptr;
};

/// What the scripts call.
struct ScriptClasses::Functions {
    /// Calls on the thing at 1 with the arguments from `firstArgument` on.
    static int CallOnThing(lua_State* lua, const MemberSet& set, int firstArgument) {
        Bridge& bridge = Bridge::Of(lua);
        return bridge.Guard(lua, &set, [&] {
            ScriptThing* self = ThingAt(lua, 1);
            if (!self || !self->type->IsA(*set.owner)) [[unlikely]]
                throw Error("it is called as object:" + std::string(set.name) + "(...)", {}, "ArgumentError");
            return CallMembers(bridge, lua, set, firstArgument, self->GetTarget());
        });
    }
    static int CallOnClass(lua_State* lua, const MemberSet& set, int firstArgument) {
        Bridge& bridge = Bridge::Of(lua);
        return bridge.Guard(lua, &set, [&] { return CallMembers(bridge, lua, set, firstArgument, &bridge); });
    }

    /// object:Name(...)
    static int CallMethod(lua_State* lua) { return CallOnThing(lua, Upvalue<const MemberSet>(lua, 1), 2); }
    /// Class.Name(...)
    static int CallStatic(lua_State* lua) { return CallOnClass(lua, Upvalue<const MemberSet>(lua, 1), 1); }
    /// Class(...)
    static int Construct(lua_State* lua) { return CallOnClass(lua, Upvalue<const MemberSet>(lua, 1), 2); }

    /// Sets a field of the table on top to a function with two upvalues: a table to remember members in, and
    /// the class.
    static void Add(lua_State* lua, const char* name, lua_CFunction function, Entry& entry) {
        lua_newtable(lua);
        lua_pushlightuserdata(lua, &entry);
        lua_pushcclosure(lua, function, 2);
        lua_setfield(lua, -2, name);
    }
    static void PushCaller(lua_State* lua, lua_CFunction function, const MemberSet* set) {
        PushSet(lua, set);
        lua_pushcclosure(lua, function, 1);
    }
    static void PushSet(lua_State* lua, const MemberSet* set) {
        lua_pushlightuserdata(lua, const_cast<MemberSet*>(set));
    }

    /// object.Name. The first upvalue holds what the names asked for before stand for: a function, a getter,
    /// true for an item, or false for nothing.
    static int ReadMember(lua_State* lua) {
        lua_pushvalue(lua, 2);
        const int kind = lua_rawget(lua, lua_upvalueindex(1));
        if (kind == LUA_TFUNCTION) return 1;
        if (kind == LUA_TBOOLEAN && !lua_toboolean(lua, -1)) return 0;
        const auto* getter = static_cast<const MemberSet*>(lua_touserdata(lua, -1));
        lua_settop(lua, 2);
        if (getter) return CallOnThing(lua, *getter, 3);

        auto& entry = Upvalue<Entry>(lua, 2);
        if (kind == LUA_TBOOLEAN || lua_type(lua, 2) != LUA_TSTRING)
            return entry.readItem ? CallOnThing(lua, *entry.readItem, 2) : 0;
        const MemberSet* found =
            entry.Find(NameAt(lua, 2), SetOf(Kind::Method, Kind::Extension, Kind::Getter));
        lua_pushvalue(lua, 2);
        if (!found)
            lua_pushboolean(lua, entry.namesAreItems);
        else if (found->IsProperty())
            PushSet(lua, found);
        else
            PushCaller(lua, &CallMethod, found);
        lua_rawset(lua, lua_upvalueindex(1));
        return ReadMember(lua);
    }

    /// The accessor that the name at 2 stands for, or null. The first upvalue remembers it.
    static const MemberSet* FindAccessor(lua_State* lua, KindSet kinds) {
        lua_pushvalue(lua, 2);
        lua_rawget(lua, lua_upvalueindex(1));
        const auto* known = static_cast<const MemberSet*>(lua_touserdata(lua, -1));
        lua_pop(lua, 1);
        if (known) return known;
        const MemberSet* found = Upvalue<Entry>(lua, 2).Find(NameAt(lua, 2), kinds);
        if (!found) return nullptr;
        lua_pushvalue(lua, 2);
        PushSet(lua, found);
        lua_rawset(lua, lua_upvalueindex(1));
        return found;
    }

    /// object.Name = value
    static int WriteMember(lua_State* lua) {
        auto& entry = Upvalue<Entry>(lua, 2);
        if (lua_type(lua, 2) != LUA_TSTRING && entry.writeItem) return CallOnThing(lua, *entry.writeItem, 2);
        if (const MemberSet* setter = FindAccessor(lua, SetOf(Kind::Setter)))
            return CallOnThing(lua, *setter, 3);
        const bool isItem = entry.writeItem && entry.namesAreItems;
        return isItem ? CallOnThing(lua, *entry.writeItem, 2) : RefuseWrite(lua, entry.type);
    }

    /// Class.Name = value
    static int WriteStatic(lua_State* lua) {
        const MemberSet* setter = FindAccessor(lua, SetOf(Kind::StaticSetter));
        return setter ? CallOnClass(lua, *setter, 3) : RefuseWrite(lua, Upvalue<Entry>(lua, 2).type);
    }

    /// Class.Name, when it does not stand in the table of static members at 1, which remembers all but
    /// properties and records: a script may change the record that it gets.
    static int ReadStatic(lua_State* lua) {
        if (lua_type(lua, 2) != LUA_TSTRING) return 0;
        auto& entry = Upvalue<Entry>(lua, 2);
        Bridge& bridge = Bridge::Of(lua);
        const std::string_view name = NameAt(lua, 2);
        const MemberSet* known = FindAccessor(lua, SetOf(Kind::StaticGetter, Kind::Constant));
        if (known && known->members.front()->kind == Kind::StaticGetter) return CallOnClass(lua, *known, 3);

        lua_pushvalue(lua, 2);
        if (known) {
            LuaStack(bridge, lua, 1).PushValue(known->members.front()->defaults.front());
            if (const ScriptThing* thing = ThingAt(lua, -1); thing && thing->IsRecord()) return 1;
        } else if (const MemberSet* functions = entry.Find(name, SetOf(Kind::Static))) {
            PushCaller(lua, &CallStatic, functions);
        } else if (const int* number = entry.type.FindNumberOf(name)) {
            lua_pushinteger(lua, *number);
        } else if (const Type* nested = Type::Find(entry.type.GetName() + "." + std::string(name))) {
            bridge.classes.PushTable(lua, *nested);
        } else {
            return 0;
        }
        lua_rawset(lua, 1);
        lua_rawget(lua, 1);
        return 1;
    }

    static int RefuseWrite(lua_State* lua, const Type& type) {
        return luaL_error(lua, "%s has no member %s to write to", type.GetName().c_str(),
                          luaL_tolstring(lua, 2, nullptr));
    }

    static int ToText(lua_State* lua) {
        auto& entry = Upvalue<Entry>(lua, 2);
        ScriptThing* self = ThingAt(lua, 1);
        const bool isGone = self && !self->GetTarget();
        if (entry.toText && !isGone) return CallOnThing(lua, *entry.toText, 2);
        lua_pushfstring(lua, isGone ? "%s (destroyed)" : "%s", entry.type.GetName().c_str());
        return 1;
    }

    /// value(): what a property answers may be called, too, as scripts cannot know that it is no function.
    /// Any other call is a mistake: `for item in list do` would never end.
    static int AnswerItself(lua_State* lua) {
        const int argument = lua_type(lua, 2);
        const bool isOwner = lua_gettop(lua) == 2 && (argument == LUA_TUSERDATA || argument == LUA_TTABLE);
        if (lua_gettop(lua) == 1 || isOwner) {
            lua_settop(lua, 1);
            return 1;
        }
        const ScriptThing* thing = ThingAt(lua, 1);
        const char* const kind = thing ? thing->type->GetName().c_str() : luaL_typename(lua, 1);
        lua_Debug call;
        lua_getstack(lua, 0, &call);
        lua_getinfo(lua, "n", &call);
        if (!call.name) return luaL_error(lua, "attempt to call a %s value", kind);
        return luaL_error(lua, "attempt to call a %s value (%s '%s')", kind, call.namewhat, call.name);
    }

    /// pairs(list)
    static int Walk(lua_State* lua) {
        lua_settop(lua, 1);
        lua_pushcfunction(lua, &StepOn);
        lua_insert(lua, 1);
        return 2;
    }
    static int StepOn(lua_State* lua) {
        const lua_Integer next = lua_isnil(lua, 2) ? 0 : lua_tointeger(lua, 2) + 1;
        if (next >= luaL_len(lua, 1)) return 0;
        lua_pushinteger(lua, next);
        lua_geti(lua, 1, next);
        return 2;
    }

    /// pairs(Enumeration): its names with their numbers, in no order.
    static int WalkNames(lua_State* lua) {
        const auto& constants = ClassAt(lua, 1)->GetConstants();
        lua_pushcfunction(lua, &NextName);
        lua_createtable(lua, 0, int(constants.size()));
        for (const auto& [name, number] : constants) {
            lua_pushinteger(lua, number);
            lua_setfield(lua, -2, name.c_str());
        }
        return 2;
    }
    static int NextName(lua_State* lua) {
        lua_settop(lua, 2);
        return lua_next(lua, 1) ? 2 : 0;
    }

    static int AreEqual(lua_State* lua) {
        ScriptThing *a = ThingAt(lua, 1), *b = ThingAt(lua, 2);
        lua_pushboolean(
            lua, a && b && a->type == b->type && a->type->GetRecord()->equal(a->GetTarget(), b->GetTarget()));
        return 1;
    }

    static int OnCollected(lua_State* lua) {
        ScriptThing* self = ThingAt(lua, 1);
        if (!self) return 0;
        self->mark = nullptr;  // a script that calls it from its own finalizer reaches nothing
        if (self->IsRecord())
            self->type->GetRecord()->destroy(static_cast<RecordThing*>(self)->GetRecord());
        else
            static_cast<ObjectThing*>(self)->held->RemoveHolder();
        return 0;
    }
};

ScriptClasses::ScriptClasses() {
    for (const Type* type : Type::All())
        m_Entries.push_back(std::make_unique<Entry>(*type));
}
ScriptClasses::~ScriptClasses() = default;

void ScriptClasses::PushMetatable(lua_State* lua, const Type& type) {
    Entry& entry = *m_Entries[type.GetIndex()];
    if (entry.metatable) [[likely]]
        return void(lua_rawgeti(lua, LUA_REGISTRYINDEX, entry.metatable));

    lua_newtable(lua);
    SetName(lua, type);
    Functions::Add(lua, "__index", &Functions::ReadMember, entry);
    Functions::Add(lua, "__newindex", &Functions::WriteMember, entry);
    Functions::Add(lua, "__tostring", &Functions::ToText, entry);
    SetFunction(lua, "__call", &Functions::AnswerItself);
    const auto* record = type.GetRecord();
    if (record && record->equal) Functions::Add(lua, "__eq", &Functions::AreEqual, entry);
    if (record ? record->destroy != nullptr : type.IsA(TypeOf<Counted>()))
        Functions::Add(lua, "__gc", &Functions::OnCollected, entry);

    // The class's own operations. The language itself looks for them here, and nowhere else.
    entry.toText = entry.Find("ToString", SetOf(Kind::Method, Kind::Extension));
    entry.readItem = entry.Find("__index", SetOf(Kind::Method));
    entry.namesAreItems = entry.readItem && (entry.readItem->members.front()->shape->parameters[0].exact &
                                             ParameterKinds::Set(ArgumentKind::Text));
    entry.writeItem = entry.Find("__newindex", SetOf(Kind::Method));
    if (entry.readItem && !entry.namesAreItems && entry.Find("__len", SetOf(Kind::Method)))
        SetFunction(lua, "__pairs", &Functions::Walk);
    for (const Type* level = &type; level; level = level->GetBase())
        for (const Member& member : level->GetOwnMembers()) {
            std::string_view name = member.name;
            if (!name.starts_with("__") || name == "__index" || name == "__newindex") continue;
            Functions::PushCaller(
                lua, member.kind == Kind::Static ? &Functions::CallStatic : &Functions::CallMethod,
                entry.Find(name, SetOf(member.kind)));
            lua_setfield(lua, -2, member.name);
        }
    lua_pushvalue(lua, -1);
    entry.metatable = luaL_ref(lua, LUA_REGISTRYINDEX);
}

void ScriptClasses::PushTable(lua_State* lua, const Type& type) {
    Entry& entry = *m_Entries[type.GetIndex()];
    if (entry.table) return void(lua_rawgeti(lua, LUA_REGISTRYINDEX, entry.table));

    lua_newtable(lua);           // the class
    lua_createtable(lua, 0, 5);  // its metatable
    SetName(lua, type);
    lua_newtable(lua);  // its static members
    lua_createtable(lua, 0, 1);
    Functions::Add(lua, "__index", &Functions::ReadStatic, entry);
    lua_setmetatable(lua, -2);
    lua_setfield(lua, -2, "__index");
    Functions::Add(lua, "__newindex", &Functions::WriteStatic, entry);
    if (!type.GetConstants().empty()) SetFunction(lua, "__pairs", &Functions::WalkNames);
    if (const MemberSet* constructors = entry.Find("", SetOf(Kind::Constructor), false)) {
        Functions::PushCaller(lua, &Functions::Construct, constructors);
        lua_setfield(lua, -2, "__call");
    }
    lua_pushlightuserdata(lua, const_cast<Type*>(&type));
    lua_rawsetp(lua, -2, &kClassKey);
    lua_setmetatable(lua, -2);
    lua_pushvalue(lua, -1);
    entry.table = luaL_ref(lua, LUA_REGISTRYINDEX);
}

void ScriptClasses::Open(lua_State* lua) {
    const int top = lua_gettop(lua);
    // Numbers and truth values share a metatable, which nobody else has made; texts have theirs.
    lua_newtable(lua);
    SetFunction(lua, "__call", &Functions::AnswerItself);
    lua_pushinteger(lua, 0);
    lua_pushboolean(lua, false);
    for (const int value : {top + 2, top + 3}) {
        lua_pushvalue(lua, top + 1);
        lua_setmetatable(lua, value);
    }
    lua_pushliteral(lua, "");
    lua_getmetatable(lua, -1);
    SetFunction(lua, "__call", &Functions::AnswerItself);
    lua_settop(lua, top);

    for (const Type* type : Type::All()) {
        const std::string_view name = type->GetName();
        const std::size_t dot = name.rfind('.');
        const std::string_view prefix = dot == name.npos ? "" : name.substr(0, dot);
        if (Type::Find(prefix)) continue;  // a nested type, found through its class
        lua_pushglobaltable(lua);
        for (std::string_view part : Text::Split(prefix, "."))
            if (!part.empty()) luaL_getsubtable(lua, -1, std::string(part).c_str());
        PushTable(lua, *type);
        lua_setfield(lua, -2, std::string(name.substr(dot + 1)).c_str());
        lua_settop(lua, top);
    }
}

const Type* ClassAt(lua_State* lua, int index) {
    if (!lua_getmetatable(lua, index)) return nullptr;
    lua_rawgetp(lua, -1, &kClassKey);
    auto* type = static_cast<const Type*>(lua_touserdata(lua, -1));
    lua_pop(lua, 2);
    return type;
}

}  // namespace halcyon
