#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/Callback.h"

namespace halcyon {

class ScriptFunction;
class ScriptRoutine;
class ScriptStack;
class ScriptTable;
class Type;
class Value;

/// What a script hands over, as far as overloads tell it apart.
// clang-format off
enum class ArgumentKind : std::uint8_t {
    Missing, Nothing, Bool, Integer, Decimal, Text, Object, Record, Function, Table, Class,
    Other,  ///< a coroutine, or what other libraries made
};
// clang-format on

struct CallKinds;

/// The arguments that a parameter takes: as they are, or converted. Both are sets of ArgumentKind. The same
/// describes a result.
struct ParameterKinds {
    std::uint16_t exact = 0;
    std::uint16_t converted = 0;
    const Type& (*type)() = nullptr;        ///< of objects, records and members of an enumeration
    const CallKinds* callback = nullptr;    ///< what a function is called with
    const ParameterKinds* items = nullptr;  ///< what a list holds

    template <class... K>
    static constexpr std::uint16_t Set(K... kinds) {
        return std::uint16_t((0 | ... | (1 << int(kinds))));
    }
};

/// What members of one signature take and answer.
struct CallKinds {
    const ParameterKinds* parameters;
    int parameterCount;  ///< how many arguments a script may hand in
    const ParameterKinds* results;
    int resultCount;
    bool isOpen;  ///< takes and answers anything besides
};

/// A native callback on its way to a script: `invoke` knows its signature.
struct NativeFunction {
    /// Answers how many results it left.
    using Invoke = int (*)(const CallbackBase& callback, ScriptStack& stack);
    CallbackBase callback;
    Invoke invoke = nullptr;
};

/// The values between us and a script: the arguments of a call it makes, or the results of a call it answers,
/// counted from 0. Reading a value of the wrong kind raises an Error that names the argument. Implemented by
/// the script bridge.
class ScriptStack {
public:
    virtual int GetCount() = 0;
    virtual ArgumentKind KindOf(int index) = 0;
    virtual std::string NameKindOf(int index) = 0;  ///< "number", "Transform"
    /// An Error that numbers the argument as the script does.
    [[noreturn]] virtual void Refuse(int index, std::string_view problem) = 0;

    virtual bool ReadBool(int index) = 0;  ///< as scripts test it: nil and false are false
    /// Unsigned 64-bit numbers keep their bits; a decimal loses its fraction.
    virtual std::int64_t ReadInteger(int index) = 0;
    virtual double ReadNumber(int index) = 0;
    virtual std::string_view ReadText(int index) = 0;  ///< valid while the call lasts
    /// Nothing for nil and for what is gone; an Error for an object that is not a `wanted`.
    virtual Object* ReadObject(int index, const Type& wanted) = 0;
    virtual const void* ReadRecord(int index, const Type& wanted) = 0;
    virtual Ptr<ScriptFunction> ReadFunction(int index) = 0;
    /// A native callback that has been to the scripts comes back as it was; null for a script's own function.
    virtual const NativeFunction* ReadNative(int index) = 0;
    virtual Ptr<ScriptTable> ReadTable(int index) = 0;
    /// A coroutine, what coroutine.wrap makes of one, or a plain function, which runs in a new one.
    virtual Ptr<ScriptRoutine> ReadRoutine(int index) = 0;
    virtual const Type* ReadClass(int index) = 0;  ///< a class or its name
    virtual Value ReadValue(int index) = 0;
    virtual std::vector<Value> ReadList(int index) = 0;  ///< a script's table from 1 on, or one of our lists

    virtual void PushNothing() = 0;
    virtual void PushBool(bool value) = 0;
    virtual void PushInteger(std::int64_t value) = 0;
    virtual void PushNumber(double value) = 0;
    virtual void PushText(std::string_view text) = 0;
    virtual void PushObject(Object* object) = 0;
    virtual void PushRecord(const Type& type, const void* record) = 0;
    virtual void PushFunction(const NativeFunction& function) = 0;
    virtual void PushFunction(ScriptFunction* function) = 0;
    virtual void PushTable(ScriptTable* table) = 0;
    virtual void PushClass(const Type& type) = 0;
    virtual void PushValue(const Value& value) = 0;

    // Building and walking tables, for codecs. A new table lies on top; what is pushed next moves into it.
    virtual void PushNewTable(int itemCount, int fieldCount) = 0;
    virtual void SetItem(std::int64_t key) = 0;
    virtual void SetField(std::string_view name) = 0;
    /// The length of the table at `index` when it is a list, with the keys 1 to n and no others; else -1.
    virtual int GetListLength(int index) = 0;
    virtual void PushItem(int index, std::int64_t key) = 0;
    /// Replaces the key on top by the next key and its value, or removes it and answers false. Starts at nil.
    virtual bool PushNext(int index) = 0;
    virtual void Pop(int count = 1) = 0;

protected:
    ~ScriptStack() = default;
};

}  // namespace halcyon
