/*
 * Moves whole lists between C++ and scripts by way of `Value`, one item at a time. ValueTo picks
 * the reading for each C++ type at compile time, and FromValue is the door to it. A vector is
 * copied in both directions, while an ItemList parameter works on the script's own table or object
 * and keeps it alive during the call. Callbacks in a Value are either a bare ScriptFunction or a
 * CallbackBox, and the code that reads them depends on there being no third form.
 */
#pragma once

#include <vector>

#include "engine/core/Error.h"
#include "engine/object/ItemList.h"
#include "engine/script/ConvertCallback.h"

// Lists between us and the scripts, and the way of C++ types in and out of `Value`.
namespace halcyon {

/// A native callback in a Value. A script's function stands there by itself.
class CallbackBox final : public Counted {
public:
    explicit CallbackBox(NativeFunction function) : function(std::move(function)) {}
    // Const, so the callback and the `invoke` that knows its signature stay a pair.
    const NativeFunction function;
};

template <class Signature>
Value::Value(const Callback<Signature>& callback) {
    // An empty callback leaves the Value without a held object, and ValueTo turns an empty Value
    // back into an empty callback.
    if (!callback) return;
    // A callback made from a script's function is unpacked, so the script gets its own function
    // back and not a wrapper around it.
    Counted* held = dynamic_cast<ScriptFunction*>(callback.GetHeld());
    SetHeld(Kind::Callback, held ? held : new CallbackBox({callback, &CallbackCode<Signature>::CallNative}));
}

/// Described structs. Everything else is specialised below.
template <class T>
struct ValueTo {
    // Copies the record out, so the result doesn't depend on how long the Value lives.
    static T Get(const Value& value) { return *static_cast<const T*>(value.ToRecord(TypeOf<T>())); }
};
template <class T>
concept PlainNumber = std::is_arithmetic_v<T> || std::is_enum_v<T>;
template <PlainNumber T>
struct ValueTo<T> {
    // The order of the branches matters. bool is arithmetic and would otherwise be read as an int;
    // std::uint64_t has 8 bytes and would otherwise be read as signed. Enumerations take the last
    // two branches by their size: one of 1 byte goes through ToInt, one of 8 bytes through
    // ToInt64.
    static T Get(const Value& value) {
        if constexpr (std::is_same_v<T, bool>)
            return value.ToBool();
        else if constexpr (std::is_floating_point_v<T>)
            return T(value.ToDouble());
        else if constexpr (std::is_same_v<T, std::uint64_t>)
            return value.ToUInt64();
        else if constexpr (sizeof(T) == 8)
            return T(value.ToInt64());
        else
            return T(value.ToInt());
    }
};
template <>
struct ValueTo<std::string> {
    static std::string Get(const Value& value) { return value.ToText(); }
};
template <>
struct ValueTo<Value> {
    static Value Get(const Value& value) { return value; }
};
template <>
struct ValueTo<Vector2> {
    static Vector2 Get(const Value& value) { return value.ToVector2(); }
};
template <>
struct ValueTo<Vector3> {
    static Vector3 Get(const Value& value) { return value.ToVector3(); }
};
template <>
struct ValueTo<Color> {
    static Color Get(const Value& value) { return value.ToColor(); }
};
template <class T>
struct ValueTo<Ref<T>> {
    // The static_cast checks nothing itself; the type handed to ToObject is what makes it right.
    static Ref<T> Get(const Value& value) { return static_cast<T*>(value.ToObject(TypeOf<T>())); }
};
template <class T>
struct ValueTo<Ptr<T>> {
    static Ptr<T> Get(const Value& value) { return static_cast<T*>(value.ToObject(TypeOf<T>())); }
};
template <class Signature>
struct ValueTo<Callback<Signature>> {
    static Callback<Signature> Get(const Value& value) {
        if (!value) return {};
        if (auto* function = dynamic_cast<ScriptFunction*>(value.ToCallback()))
            return ToCallback<Signature>(function);
        // What is no ScriptFunction must be a CallbackBox, since the Value constructor above
        // stores nothing else. The reference points into the box, which `value` holds.
        const NativeFunction& native = static_cast<CallbackBox*>(value.ToCallback())->function;
        // Unlike reading from the stack, there is no script function to fall back on here: a
        // Callback<void(int)> asked for as Callback<void(float)> is an Error.
        if (native.invoke != &CallbackCode<Signature>::CallNative)
            throw Error("A callback of another signature");
        return static_cast<const Callback<Signature>&>(native.callback);
    }
};

/// A value as a C++ type; an Error names the kind that was found.
template <class T>
T FromValue(const Value& value) {
    return ValueTo<T>::Get(value);
}

/// Hands over the items one after the other; an Error of `take` names the item.
void ReadItems(ScriptStack& stack, int index, void* context, void (*take)(void* context, const Value& item));

/// Scripts hand in a table counted from 1 or one of our lists, and get a list counted from 0.
template <class T>
struct ScriptConvert<std::vector<T>> {
    // A named constant because kKinds keeps a pointer to it.
    static constexpr ParameterKinds kItems = ResultKinds<T>();
    static constexpr ParameterKinds kKinds{ParameterKinds::Set(ArgumentKind::Table, ArgumentKind::Object),
                                           ParameterKinds::Set(ArgumentKind::Nothing), &TypeOf<ValueList>,
                                           nullptr, &kItems};
    [[gnu::noinline]] static std::vector<T> Read(ScriptStack& stack, int index) {
        std::vector<T> result;
        // Captures nothing, so it converts to the plain function pointer that ReadItems takes; the
        // vector travels as the context.
        ReadItems(stack, index, &result, [](void* result, const Value& item) {
            static_cast<std::vector<T>*>(result)->push_back(FromValue<T>(item));
        });
        return result;
    }
    // The script gets a copy: later changes to `values` don't show in its list, nor the other way
    // round.
    [[gnu::noinline]] static void Push(ScriptStack& stack, const std::vector<T>& values) {
        std::vector<Value> items;
        items.reserve(values.size());
        for (const T& value : values)
            items.push_back(ToValue(value));
        stack.PushObject(Make<ValueList>(std::move(items)).Get());
    }
};

template <>
struct Parameter<ItemList&> {
    /// Keeps the list for the length of the call.
    struct Held {
        // Needs a list that is there. Read below throws before it would return an empty Held, so
        // only the pointer form can meet one.
        operator ItemList&() const { return *list; }
        operator ItemList*() const { return list; }
        Ptr<Counted> object;
        ItemList* list = nullptr;
    };
    static constexpr bool kReturns = false;
    static constexpr ParameterKinds kKinds{ParameterKinds::Set(ArgumentKind::Table, ArgumentKind::Object), 0,
                                           &TypeOf<Counted>, nullptr, &ScriptConvert<Value>::kKinds};
    static Held Read(ScriptStack& stack, int index);
};
template <>
struct Parameter<ItemList*> : Parameter<ItemList&> {
    // Takes the same kinds as the reference and nil besides, which counts as a conversion and not
    // as an exact match.
    static constexpr ParameterKinds kKinds{Parameter<ItemList&>::kKinds.exact,
                                           ParameterKinds::Set(ArgumentKind::Nothing), &TypeOf<Counted>,
                                           nullptr, &ScriptConvert<Value>::kKinds};
    // A missing argument and nil both give an empty Held, which the callee sees as a null pointer.
    static Held Read(ScriptStack& stack, int index) {
        return stack.KindOf(index) <= ArgumentKind::Nothing ? Held()
                                                            : Parameter<ItemList&>::Read(stack, index);
    }
};

}  // namespace halcyon
