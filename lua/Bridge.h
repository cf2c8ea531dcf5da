#pragma once

#include <memory>
#include <memory_resource>
#include <unordered_map>
#include <unordered_set>

#include "engine/script/ScriptObjects.h"
#include "lua/ScriptClasses.h"

// Inside the script bridge, which is the only part that knows Lua's own interface.
namespace halcyon {

class LuaFunction;
class LuaTable;
struct MemberSet;

/// For what comes and goes with every callback: it is used again, so that a short-lived listener costs no
/// allocation. Main thread only, and never destroyed, because functions may outlive their state.
std::pmr::memory_resource& ScriptMemory();

/// What one script state needs to know of itself.
class Bridge : public std::enable_shared_from_this<Bridge> {
public:
    Bridge();
    ~Bridge();
    static Bridge& Of(lua_State* lua);

    // Each leaves one value on the stack.
    void PushObject(lua_State* lua, Object* object);
    void PushRecord(lua_State* lua, const Type& type, const void* record);
    void PushFunction(lua_State* lua, const NativeFunction& function);

    Ptr<ScriptFunction> FunctionAt(lua_State* lua, int index);
    Ptr<ScriptTable> TableAt(lua_State* lua, int index);
    /// The native callback behind the function at an index, or null.
    const NativeFunction* NativeAt(lua_State* lua, int index);

    /// Runs the body of a function that scripts call. An exception becomes a script error naming the member.
    template <class Body>
    int Guard(lua_State* lua, const MemberSet* set, const Body& body) {
        try {
            return body();
        } catch (const std::exception& exception) {
            PushError(lua, set, exception);
        }
        return RaiseError(lua);
    }
    /// The calls that the scripts are in, a line each, the innermost first. Lua allocates and runs nothing
    /// for it, so it can be asked at any moment.
    std::string DescribeCalls() const;

    /// Throws what a coroutine has stopped with.
    [[noreturn]] void ThrowRoutineError(lua_State* routine);

    lua_State* main;
    lua_State* running;  ///< the coroutine that called us last and has not got its answer yet, or `main`
    ScriptClasses classes;

    // What we hold of the scripts, by its address there.
    std::pmr::unordered_map<const void*, LuaFunction*> functions{&ScriptMemory()};
    std::pmr::unordered_map<const void*, LuaTable*> tables{&ScriptMemory()};

private:
    friend class LuaCall;
    struct NativeHash {
        std::size_t operator()(const NativeFunction* f) const { return f->callback.Hash(); }
    };
    struct NativeEqual {
        bool operator()(const NativeFunction* a, const NativeFunction* b) const {
            return a->invoke == b->invoke && a->callback == b->callback;
        }
    };

    void LetGo();
    static int OnError(lua_State* lua);
    std::string GetTraceback(lua_State* lua, std::string_view error, int level);
    static int OnNativeCollected(lua_State* lua);
    static int CallNative(lua_State* lua);
    static int RaiseError(lua_State* lua);
    void PushError(lua_State* lua, const MemberSet* set, const std::exception& exception);

    int m_Objects;  // by Object*, weak; this and the next two stand in the registry
    int m_Natives;  // by NativeFunction*, weak
    int m_NativeMetatable;
    std::unordered_set<const NativeFunction*, NativeHash, NativeEqual> m_KnownNatives;

    std::string m_Traceback;  // of the script error that is being raised
    // An exception on its way through a script. Its stack is deeper than what the script sees.
    std::string m_PassingText, m_PassingStack;
};

/// One protected call into a script: push the function and its arguments, run it, read the results. The stack
/// is then as it was before, also after an error.
class LuaCall {
public:
    explicit LuaCall(Bridge& bridge);
    ~LuaCall();
    LuaCall(const LuaCall&) = delete;
    LuaCall& operator=(const LuaCall&) = delete;

    /// An Error with the script's traceback when it fails.
    void Run(int resultCount);
    int GetFirstResult() const { return m_Top + 2; }

    lua_State* const lua;

private:
    Bridge& m_Bridge;
    int m_Top;
};

}  // namespace halcyon
