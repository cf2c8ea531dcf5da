#pragma once

#include <memory>
#include <vector>

#include "engine/object/Type.h"

struct lua_State;

namespace halcyon {

class Bridge;

/// The classes as scripts see them: global tables with the static members, and metatables with the members of
/// objects and records. A member is looked up by name once; from then on the script finds its prepared
/// function by itself.
class ScriptClasses {
public:
    ScriptClasses();
    ~ScriptClasses();

    /// Sets the global tables of all classes.
    void Open(lua_State* lua);
    void PushTable(lua_State* lua, const Type& type);      ///< the class itself
    void PushMetatable(lua_State* lua, const Type& type);  ///< of its objects or records

private:
    struct Entry;
    struct Functions;

    std::vector<std::unique_ptr<Entry>> m_Entries;  // by type index
};

/// The class whose global table stands at an index of the stack, or null.
const Type* ClassAt(lua_State* lua, int index);

}  // namespace halcyon
