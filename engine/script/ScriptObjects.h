#pragma once

#include <functional>
#include <optional>
#include <type_traits>

#include "engine/object/ItemList.h"
#include "engine/object/Type.h"
#include "engine/script/ScriptStack.h"

namespace halcyon {

/// A function of a script. The same function is always the same object, so callbacks made of it are equal.
/// Once the script state is closed, calls do nothing.
class ScriptFunction : public Counted {
    HALCYON_CLASS(ScriptFunction, Counted)
public:
    /// The default of the result's kind when the state is closed or the function answers nothing; an Error
    /// with the script's traceback when it fails. Several results come as a std::tuple.
    ///
    ///     bool open = function->Call<bool>(window, 5);
    template <class R = void, class... A>
    R Call(const A&... args);  // in Convert.h

protected:
    /// A step on the stack, without the cost of a std::function.
    struct Step {
        void* context;
        void (*run)(void* context, ScriptStack& stack);
    };
    /// Pushes the arguments, calls, and reads the results.
    virtual void Run(Step push, int resultCount, Step read) = 0;
};

/// A coroutine of a script. Once the script state is closed, it has ended.
class ScriptRoutine : public Counted {
public:
    /// Runs on to the next yield and answers its first value, if there is one; nothing at all when the
    /// routine has ended. An Error with the traceback when it fails.
    virtual std::optional<Value> Resume() = 0;
};

/// A table of a script. Once the script state is closed, it is empty.
class ScriptTable : public Counted, public ItemList {
    HALCYON_CLASS(ScriptTable, Counted)
public:
    virtual Value Get(const Value& key) = 0;
    virtual void Set(const Value& key, const Value& value) = 0;
    virtual int GetLength() = 0;
    virtual void ForEach(const std::function<void(const Value& key, const Value& value)>& visit) = 0;
    virtual std::vector<std::int64_t> GetIntegers() = 0;  ///< the entries 1 to n, as GetItems answers them
    /// Nothing when the table has no function of that name. Look it up once, when the script is bound.
    virtual Ptr<ScriptFunction> GetFunction(std::string_view name) = 0;
};

}  // namespace halcyon
