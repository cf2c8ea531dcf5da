/*
 * Carries values between a ScriptStack and C++ by way of one template, ScriptConvert, whose
 * specialisation is picked by type at compile time. Read takes the argument at an index, Push puts
 * a value on the stack, and kKinds states as a constant which kinds of argument fit exactly and
 * which only by conversion. Structs use the general form; numbers, text, objects, functions,
 * tables and classes have their own, and std::optional wraps whichever belongs to its content.
 * Read does not return an error code: misfits end in one of the throwing helpers or in the stack's
 * own calls.
 */
#pragma once

#include <limits>
#include <optional>
#include <typeinfo>

#include "engine/object/MathTypes.h"
#include "engine/object/ValueList.h"
#include "engine/script/ScriptObjects.h"

// How each C++ type passes between us and the scripts. A new type gets one ScriptConvert; members never
// convert. Callbacks have theirs in ConvertCallback.h, lists in ConvertList.h.
namespace halcyon {

/// Without `got`, the kind of the argument is named.
[[noreturn]] void ThrowBadArgument(ScriptStack& stack, int index, std::string_view wanted,
                                   std::string_view got = {});

/// Anything that scripts can have as a Value; FromValue (ConvertList.h) is the way back.
template <class T>
Value ToValue(const T& item) {
    // A type that turns into a Value by itself takes that way, so only the rest needs a described
    // Type.
    if constexpr (std::is_convertible_v<const T&, Value>)
        return item;
    else
        return Value::Record(TypeOf<T>(), &item);
}

/// Described structs are copied. Everything else is specialised below.
template <class T>
struct ScriptConvert {
    // Holds the address of TypeOf<T>, not its result, so that building the constant calls nothing.
    static constexpr ParameterKinds kKinds{ParameterKinds::Set(ArgumentKind::Record), 0, &TypeOf<T>};
    static T Read(ScriptStack& stack, int index) {
        // The cast from an untyped pointer holds because the stack was asked for this very Type.
        return *static_cast<const T*>(stack.ReadRecord(index, TypeOf<T>()));
    }
    static void Push(ScriptStack& stack, const T& value) { stack.PushRecord(TypeOf<T>(), &value); }
};

template <>
struct ScriptConvert<bool> {
    // Nothing counts as a conversion here, so nil may stand where a bool is wanted without being
    // an exact fit.
    static constexpr ParameterKinds kKinds{ParameterKinds::Set(ArgumentKind::Bool),
                                           ParameterKinds::Set(ArgumentKind::Nothing)};
    static bool Read(ScriptStack& stack, int index) { return stack.ReadBool(index); }
    static void Push(ScriptStack& stack, bool value) { stack.PushBool(value); }
};

// Both bounds are included: for a signed 8-bit type the caller passes -128 and 127.
std::int64_t ReadIntegerWithin(ScriptStack& stack, int index, std::int64_t least, std::int64_t most);
int ReadMemberOf(ScriptStack& stack, int index, const Type& enumeration);

template <class T>
concept WholeNumber = std::is_integral_v<T> || std::is_enum_v<T>;  // bool has its own
template <WholeNumber T>
struct ScriptConvert<T> {
    // True when a DescribedType overload accepts a T*. The null pointer only carries the type, as
    // a requires expression is never evaluated.
    static constexpr bool kHasNames = requires { DescribedType(static_cast<T*>(nullptr)); };
    // The branch is settled at compile time, so TypeOf is not instantiated for plain integers,
    // which have no description.
    static constexpr decltype(ParameterKinds::type) GetEnumeration() {
        if constexpr (kHasNames)
            return &TypeOf<T>;
        else
            return nullptr;
    }

    static constexpr ParameterKinds kKinds{ParameterKinds::Set(ArgumentKind::Integer),
                                           ParameterKinds::Set(ArgumentKind::Decimal), GetEnumeration()};
    static T Read(ScriptStack& stack, int index) {
        using Limits = std::numeric_limits<T>;
        // Described enums come first, since they would match the next branch as well. Other enums
        // go through their underlying type and so get its range check: one based on std::uint8_t
        // takes 0 to 255 and refuses 300. Types of 8 bytes skip the check, because the largest
        // std::uint64_t would arrive as -1 in a signed bound.
        if constexpr (kHasNames)
            return T(ReadMemberOf(stack, index, TypeOf<T>()));
        else if constexpr (std::is_enum_v<T>)
            return T(ScriptConvert<std::underlying_type_t<T>>::Read(stack, index));
        else if constexpr (sizeof(T) == 8)
            return T(stack.ReadInteger(index));
        else
            return T(ReadIntegerWithin(stack, index, Limits::min(), Limits::max()));
    }
    // Enums leave as their number, those with described names too.
    static void Push(ScriptStack& stack, T value) { stack.PushInteger(std::int64_t(value)); }
};

template <std::floating_point T>
struct ScriptConvert<T> {
    // The mirror image of whole numbers: there Integer fits exactly and Decimal by conversion.
    static constexpr ParameterKinds kKinds{ParameterKinds::Set(ArgumentKind::Decimal),
                                           ParameterKinds::Set(ArgumentKind::Integer)};
    static T Read(ScriptStack& stack, int index) { return T(stack.ReadNumber(index)); }
    static void Push(ScriptStack& stack, T value) { stack.PushNumber(value); }
};

template <>
struct ScriptConvert<std::string_view> {
    static constexpr ParameterKinds kKinds{ParameterKinds::Set(ArgumentKind::Text)};
    // The view owns nothing, so it must not be kept longer than the text it was read from. The
    // std::string form below is the one to keep.
    static std::string_view Read(ScriptStack& stack, int index) { return stack.ReadText(index); }
    static void Push(ScriptStack& stack, std::string_view value) { stack.PushText(value); }
};
template <>
struct ScriptConvert<std::string> : ScriptConvert<std::string_view> {
    static std::string Read(ScriptStack& stack, int index);
};
template <>
struct ScriptConvert<const char*> : ScriptConvert<std::string_view> {
    // Null has to be caught here, because a std::string_view may not be built from a null pointer.
    static void Push(ScriptStack& stack, const char* value) {
        value ? stack.PushText(value) : stack.PushNothing();
    }
};
template <>
struct ScriptConvert<Bytes> : ScriptConvert<std::string_view> {
    // Copied by length and not up to a terminator, so zero bytes inside the data come through.
    static Bytes Read(ScriptStack& stack, int index) { return {std::string(stack.ReadText(index))}; }
    static void Push(ScriptStack& stack, const Bytes& value) { stack.PushText(value.data); }
};

template <>
struct ScriptConvert<Value> {
    // No kind fits exactly and all sixteen bits are set for conversion: a Value takes anything,
    // but never as an exact match.
    static constexpr ParameterKinds kKinds{0, 0xFFFF};
    static Value Read(ScriptStack& stack, int index) { return stack.ReadValue(index); }
    static void Push(ScriptStack& stack, const Value& value) { stack.PushValue(value); }
};

// Takes a std::type_info because an interface need not be an Object with a Type of its own to
// name.
[[noreturn]] void ThrowNoInterface(ScriptStack& stack, int index, const std::type_info& wanted);

/// Objects: a missing or destroyed one is nil in scripts and an empty handle here.
template <class T>
struct ObjectConvert {
    static constexpr bool kIsClass = std::is_base_of_v<Object, T>;  // else an interface
    // For an interface the stack can only be asked for some Object; whether that object has the
    // interface is left to Read.
    static const Type& GetWanted() { return TypeOf<std::conditional_t<kIsClass, T, Object>>(); }

    static constexpr ParameterKinds kKinds{ParameterKinds::Set(ArgumentKind::Object),
                                           ParameterKinds::Set(ArgumentKind::Nothing), &GetWanted};
    static T* Read(ScriptStack& stack, int index) {
        Object* object = stack.ReadObject(index, GetWanted());
        if constexpr (kIsClass) {
            // A static cast will do, as the stack was asked for T itself.
            return static_cast<T*>(object);
        } else {
            T* found = dynamic_cast<T*>(object);
            // A null object also casts to null, so both are tested: nil passes as null, and only a
            // real object without the interface throws.
            if (object && !found) ThrowNoInterface(stack, index, typeid(T));
            return found;
        }
    }
    // One body serves Ref and Ptr, as both are asked for their Target.
    template <class Handle>
    static void Push(ScriptStack& stack, const Handle& value) {
        stack.PushObject(value.Target());
    }
};
template <class T>
struct ScriptConvert<Ref<T>> : ObjectConvert<T> {};
template <class T>
struct ScriptConvert<Ptr<T>> : ObjectConvert<T> {};
template <ObjectClass T>
struct ScriptConvert<T*> : ObjectConvert<T> {
    // Hides the inherited Push, since a raw pointer has no Target to ask for.
    static void Push(ScriptStack& stack, T* value) { stack.PushObject(value); }
};

// A full specialisation wins over the one for Ptr<T>, so functions, tables and routines use their
// own stack calls and do not pass as objects.
template <>
struct ScriptConvert<Ptr<ScriptFunction>> {
    static constexpr ParameterKinds kKinds{ParameterKinds::Set(ArgumentKind::Function),
                                           ParameterKinds::Set(ArgumentKind::Nothing)};
    static Ptr<ScriptFunction> Read(ScriptStack& stack, int index) { return stack.ReadFunction(index); }
    static void Push(ScriptStack& stack, const Ptr<ScriptFunction>& value) {
        stack.PushFunction(value.Get());
    }
};
template <>
struct ScriptConvert<Ptr<ScriptTable>> {
    static constexpr ParameterKinds kKinds{ParameterKinds::Set(ArgumentKind::Table),
                                           ParameterKinds::Set(ArgumentKind::Nothing)};
    static Ptr<ScriptTable> Read(ScriptStack& stack, int index) { return stack.ReadTable(index); }
    static void Push(ScriptStack& stack, const Ptr<ScriptTable>& value) { stack.PushTable(value.Get()); }
};

template <>
struct ScriptConvert<Ptr<ScriptRoutine>> {
    // Both kinds fit exactly and Nothing is not among them. There is no Push either, so a routine
    // can be taken from scripts but not handed to them through here.
    static constexpr ParameterKinds kKinds{ParameterKinds::Set(ArgumentKind::Function, ArgumentKind::Other)};
    static Ptr<ScriptRoutine> Read(ScriptStack& stack, int index) { return stack.ReadRoutine(index); }
};

/// A class as a value, or by its name.
template <>
struct ScriptConvert<const Type*> {
    static constexpr ParameterKinds kKinds{ParameterKinds::Set(ArgumentKind::Class),
                                           ParameterKinds::Set(ArgumentKind::Text)};
    static const Type* Read(ScriptStack& stack, int index);  ///< never null
    static void Push(ScriptStack& stack, const Type* type) {
        type ? stack.PushClass(*type) : stack.PushNothing();
    }
};
template <>
struct ScriptConvert<ClassOrNothing> : ScriptConvert<const Type*> {
    // Hides the inherited Read, whose promise of never being null does not extend to this one. The
    // kinds and Push are shared.
    static ClassOrNothing Read(ScriptStack& stack, int index) { return stack.ReadClass(index); }
};

template <class T>
struct ScriptConvert<std::optional<T>> {
    // All that T accepts stays as it is; only Nothing is added, as a conversion.
    static constexpr ParameterKinds kKinds{
        ScriptConvert<T>::kKinds.exact,
        std::uint16_t(ScriptConvert<T>::kKinds.converted | ParameterKinds::Set(ArgumentKind::Nothing)),
        ScriptConvert<T>::kKinds.type, ScriptConvert<T>::kKinds.callback, ScriptConvert<T>::kKinds.items};
    static std::optional<T> Read(ScriptStack& stack, int index) {
        // Relies on the order of ArgumentKind: whatever sorts at or below Nothing counts as left
        // out. It is tested before T's own Read, so for std::optional<bool> nil gives an empty
        // optional and never reaches ReadBool.
        if (stack.KindOf(index) <= ArgumentKind::Nothing) return std::nullopt;
        return ScriptConvert<T>::Read(stack, index);
    }
    static void Push(ScriptStack& stack, const std::optional<T>& value) {
        value ? ScriptConvert<T>::Push(stack, *value) : stack.PushNothing();
    }
};

}  // namespace halcyon
