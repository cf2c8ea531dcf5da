#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/object/Callback.h"
#include "engine/object/Ptr.h"
#include "engine/object/Ref.h"

namespace halcyon {

class ValueList;
class ScriptFunction;
class ScriptTable;

/// Bytes in a `Value`; a plain text argument is text.
struct Bytes {
    std::string data;
    bool operator==(const Bytes&) const = default;
};

/// One value of any kind: what widgets, events, window parameters and scripts hand around.
///
/// Numbers are equal by value whatever their width, texts and bytes by content, everything else by identity.
class Value {
public:
    enum class Kind : std::uint8_t {
        Nothing,
        Bool,
        Int32,
        Int64,
        UInt64,
        Float,
        Double,
        Text,
        Bytes,
        Vector2,
        Vector3,
        Color,
        Object,  ///< a scene object, component, asset or game object
        List,    ///< a ValueList
        Table,   ///< a script's table
        Callback,
        Record,  ///< a copy of a described struct
    };

    Value() = default;
    Value(std::nullptr_t) {}
    Value(bool value);
    Value(int value);
    Value(unsigned value) : Value(std::int64_t(value)) {}
    Value(long value);
    Value(long long value) : Value(long(value)) {}
    Value(unsigned long value);
    Value(unsigned long long value) : Value((unsigned long)(value)) {}
    Value(float value);
    Value(double value);
    Value(const char* text);
    Value(std::string_view text);
    Value(std::string text);
    Value(Bytes bytes);
    Value(Vector2 value);
    Value(Vector3 value);
    Value(Color value);
    template <Enumeration E>
    Value(E value) : Value(int(value)) {}
    template <ObjectClass T>
    Value(T* object) {
        if constexpr (std::is_base_of_v<Counted, T>)
            SetHeld(Kind::Object, object);
        else
            SetObject(object);
    }
    template <class T>
    Value(const Ref<T>& object) {
        SetObject(object.Target());
    }
    template <class T>
    Value(const Ptr<T>& object) : Value(object.Get()) {}
    template <class Signature>
    Value(const Callback<Signature>& callback);  // in Convert.h, since scripts may call it later
    Value(const Value& other);
    Value(Value&& other) noexcept;
    Value& operator=(Value other) noexcept;
    ~Value();

    Kind GetKind() const { return m_Kind; }
    /// False for nothing and for a destroyed object.
    explicit operator bool() const { return !IsNothing(); }
    bool IsNothing() const;
    bool IsNumber() const { return m_Kind >= Kind::Int32 && m_Kind <= Kind::Double; }
    bool IsText() const { return m_Kind == Kind::Text; }

    /// Checked conversions: an Error names the kind that was found. Numbers convert when the target holds
    /// them: an integer must be in range, a decimal loses its fraction.
    bool ToBool() const;
    int ToInt() const;
    std::int64_t ToInt64() const;
    std::uint64_t ToUInt64() const;
    float ToFloat() const { return float(ToDouble()); }
    double ToDouble() const;
    const std::string& ToText() const;  ///< texts and bytes; see ToString for a text form
    Vector2 ToVector2() const;
    Vector3 ToVector3() const;
    Color ToColor() const;
    /// The object, or null when it is nothing or has gone; any other kind or class is an error.
    Object* ToObject(const Type& wanted = Object::StaticType()) const;
    Counted* ToCallback() const;  ///< a ScriptFunction or a CallbackBox (engine/script/Convert.h)
    const void* ToRecord(const Type& type) const;
    const Type& GetRecordType() const;
    /// The object when it is a T, else nothing.
    template <class T>
    T* As() const {
        return dynamic_cast<T*>(FindObject());
    }

    /// "True", "5", "(1.00, 2.00)", a text itself, "Name (Class)"; empty for nothing.
    std::string ToString() const;
    bool operator==(const Value& other) const;
    /// As a key it keeps its place also after its object has died, like a Ref.
    bool IsSameKey(const Value& other) const;
    std::size_t Hash() const;

    static const char* NameOf(Kind kind);

    /// A copy of a described struct.
    static Value Record(const Type& type, const void* record);
    /// A ScriptFunction or a CallbackBox.
    static Value FromCallback(Counted* function);

private:
    Object* FindObject() const;
    void SetObject(Object* object);
    void SetHeld(Kind kind, Counted* object);
    [[noreturn]] void ThrowWrongKind(const char* wanted) const;

    // Which member counts follows from the kind; all are copied as bytes, and `held` is counted.
    union Payload {
        bool boolean;
        std::int64_t integer;
        std::uint64_t bits;
        double number;  // a float too: every float is a double
        float parts[4];
        Ref<Object> object;  // scene objects and components
        Counted* held;       // assets, game objects, texts and all that is boxed
        Payload() : parts{} {}
    };
    static_assert(std::is_trivially_copyable_v<Ref<Object>>);

    Kind m_Kind = Kind::Nothing;
    bool m_IsHeld = false;
    Payload m_Payload;
};

}  // namespace halcyon

template <>
struct std::hash<halcyon::Value> {
    std::size_t operator()(const halcyon::Value& value) const { return value.Hash(); }
};
template <>
struct std::equal_to<halcyon::Value> {
    bool operator()(const halcyon::Value& a, const halcyon::Value& b) const { return a.IsSameKey(b); }
};
