/*
 * Holds one value of changing kind, as scripts and fields pass it around, and the list made of
 * such values. Numbers, vectors and colours lie in the payload itself; text, bytes, records and
 * counted objects are held through a holder count, and other objects through a Ref that does not
 * keep them alive. Copying, moving and destroying go by m_IsHeld alone. The conversions throw an
 * Error on a wrong kind. Equality, IsSameKey and Hash depend on each other and must be changed
 * together.
 */
#include "engine/object/Value.h"

#include <algorithm>
#include <cstddef>
#include <memory>

#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {
namespace {

// Serves text and bytes alike; only the kind in the Value tells them apart. Copies of a Value
// share one box, so its text must not change once it is held.
struct TextBox final : Counted {
    explicit TextBox(std::string text) : text(std::move(text)) {}
    std::string text;
};

/// A copy of a described struct, behind the box.
struct RecordBox final : Counted {
    // The memory is raw and no create runs before, so the type's copy must construct the record in
    // place rather than assign to it.
    RecordBox(const Type& type, const void* record)
        : type(type), place(new std::max_align_t[GetUnits(type)]) {
        type.GetRecord()->copy(place.get(), record);
    }
    ~RecordBox() override {
        if (auto* destroy = type.GetRecord()->destroy) destroy(place.get());
    }
    const void* GetRecord() const { return place.get(); }
    // A record without == equals only its own box: copies of one Value stay equal, two boxes made
    // from the same struct do not.
    bool Equals(const RecordBox& other) const {
        auto* equal = type.GetRecord()->equal;
        return this == &other || (&type == &other.type && equal && equal(place.get(), other.place.get()));
    }
    // Rounds up to whole units, which also align the memory. With units of 32 bytes a record of 40
    // takes (40 + 31) / 32 = 2, and one of 32 takes 1.
    static std::size_t GetUnits(const Type& type) {
        return (type.GetRecord()->size + sizeof(std::max_align_t) - 1) / sizeof(std::max_align_t);
    }

    const Type& type;
    std::unique_ptr<std::max_align_t[]> place;
};

// Two classes stand behind Kind::Callback: script functions and boxed C++ callbacks. This must be
// asked before CallbackOf, whose cast checks nothing.
bool IsScriptFunction(Counted* held) {
    return held->GetType().IsA(ScriptFunction::StaticType());
}
const CallbackBase& CallbackOf(Counted* held) {
    return static_cast<CallbackBox*>(held)->function.callback;
}

Value::Kind KindOf(const Type& type) {
    return type.IsA(ValueList::StaticType())        ? Value::Kind::List
           : type.IsA(ScriptTable::StaticType())    ? Value::Kind::Table
           : type.IsA(ScriptFunction::StaticType()) ? Value::Kind::Callback
                                                    : Value::Kind::Object;
}

const std::string& TextOf(Counted* held) {
    return static_cast<TextBox*>(held)->text;
}

}  // namespace

Value::Value(bool value) : m_Kind(Kind::Bool) {
    m_Payload.boolean = value;
}
Value::Value(int value) : m_Kind(Kind::Int32) {
    m_Payload.integer = value;
}
Value::Value(long value) : m_Kind(Kind::Int64) {
    m_Payload.integer = value;
}
Value::Value(unsigned long value) : m_Kind(Kind::UInt64) {
    m_Payload.bits = value;
}
// Kept as a double, while the kind remembers the width for ToString.
Value::Value(float value) : m_Kind(Kind::Float) {
    m_Payload.number = value;
}
Value::Value(double value) : m_Kind(Kind::Double) {
    m_Payload.number = value;
}
// A null pointer makes no text at all, while an empty string is boxed as text.
Value::Value(const char* text) {
    if (text) SetHeld(Kind::Text, new TextBox(text));
}
Value::Value(std::string_view text) {
    SetHeld(Kind::Text, new TextBox(std::string(text)));
}
Value::Value(std::string text) {
    SetHeld(Kind::Text, new TextBox(std::move(text)));
}
Value::Value(Bytes bytes) {
    SetHeld(Kind::Bytes, new TextBox(std::move(bytes.data)));
}
Value::Value(Vector2 v) : m_Kind(Kind::Vector2) {
    m_Payload.parts[0] = v.x, m_Payload.parts[1] = v.y;
}
Value::Value(Vector3 v) : m_Kind(Kind::Vector3) {
    m_Payload.parts[0] = v.x, m_Payload.parts[1] = v.y, m_Payload.parts[2] = v.z;
}
Value::Value(Color c) : m_Kind(Kind::Color) {
    m_Payload.parts[0] = c.r, m_Payload.parts[1] = c.g, m_Payload.parts[2] = c.b, m_Payload.parts[3] = c.a;
}

Value::Value(const Value& other)
    : m_Kind(other.m_Kind), m_IsHeld(other.m_IsHeld), m_Payload(other.m_Payload) {
    if (m_IsHeld) m_Payload.held->AddHolder();
}
// Takes over the holder without counting. The source must lose its flag, or both destructors would
// remove the same holder.
Value::Value(Value&& other) noexcept
    : m_Kind(std::exchange(other.m_Kind, Kind::Nothing)),
      m_IsHeld(std::exchange(other.m_IsHeld, false)),
      m_Payload(other.m_Payload) {}
// The parameter is already a copy or a moved value, so this serves both assignments, also to
// itself. The old payload leaves in `other` and is released with it.
Value& Value::operator=(Value other) noexcept {
    std::swap(m_Kind, other.m_Kind);
    std::swap(m_IsHeld, other.m_IsHeld);
    std::swap(m_Payload, other.m_Payload);
    return *this;
}
Value::~Value() {
    if (m_IsHeld) m_Payload.held->RemoveHolder();
}

// Counted objects are kept alive by this value; others may be destroyed and then read as nothing.
// Like SetHeld, it releases no earlier payload, so it is for a fresh value only.
void Value::SetObject(Object* object) {
    if (!object) return;
    if (object->IsCounted()) return SetHeld(Kind::Object, static_cast<Counted*>(object));
    m_Kind = Kind::Object;
    m_Payload.object = Ref<Object>(object);
}

void Value::SetHeld(Kind kind, Counted* object) {
    if (!object || object->IsGone()) return;
    object->AddHolder();
    // Lists, tables and script functions that arrive as plain objects get their own kind here. Any
    // other kind is taken as given, which is why FromCallback names it for boxed C++ callbacks.
    m_Kind = kind == Kind::Object ? KindOf(object->GetType()) : kind;
    m_IsHeld = true;
    m_Payload.held = object;
}

Object* Value::FindObject() const {
    if (m_Kind < Kind::Object) return nullptr;
    if (!m_IsHeld) return m_Payload.object.Target();
    // A holder does not rule out that the object is gone, so this is asked on each access.
    return m_Payload.held->IsGone() ? nullptr : m_Payload.held;
}

// A value can become nothing without being touched, when its object dies; its kind stays.
bool Value::IsNothing() const {
    return m_Kind == Kind::Nothing || (m_Kind >= Kind::Object && !FindObject());
}

void Value::ThrowWrongKind(const char* wanted) const {
    throw Error(std::string(wanted) + " expected, got " + NameOf(m_Kind));
}

const char* Value::NameOf(Kind kind) {
    // Indexed by the number of the kind, so the order must follow the enumeration.
    static const char* const names[] = {"nothing", "bool", "int32", "int64",     "uint64",    "float",
                                        "double",  "text", "bytes", "2D vector", "3D vector", "colour",
                                        "object",  "list", "table", "callback",  "record"};
    return names[int(kind)];
}

bool Value::ToBool() const {
    if (m_Kind != Kind::Bool) ThrowWrongKind("bool");
    return m_Payload.boolean;
}

std::int64_t Value::ToInt64() const {
    switch (m_Kind) {
        case Kind::Int32:
        case Kind::Int64:
            return m_Payload.integer;
        case Kind::UInt64:
            // The same bits read as signed: from 2^63 on they are negative and do not fit.
            if (m_Payload.integer >= 0) return m_Payload.integer;
            break;
        case Kind::Float:
        case Kind::Double:
            // The upper bound is exclusive because 2^63 itself no longer fits. NaN fails both
            // comparisons. What passes is cut towards zero: 2.7 gives 2 and -2.7 gives -2.
            if (m_Payload.number >= -0x1p63 && m_Payload.number < 0x1p63)
                return std::int64_t(m_Payload.number);
            break;
        default:
            ThrowWrongKind("integer");
    }
    throw Error("The number " + ToString() + " does not fit a 64-bit integer");
}

std::uint64_t Value::ToUInt64() const {
    if (m_Kind == Kind::UInt64) return m_Payload.bits;
    std::int64_t value = ToInt64();
    if (value < 0) throw Error("The number " + ToString() + " does not fit an unsigned integer");
    return std::uint64_t(value);
}

int Value::ToInt() const {
    std::int64_t value = ToInt64();
    // Narrowing must give the number back: 3000000000 would become -1294967296, so it is refused.
    if (value != int(value)) throw Error("The number " + ToString() + " does not fit a 32-bit integer");
    return int(value);
}

double Value::ToDouble() const {
    switch (m_Kind) {
        case Kind::Int32:
        case Kind::Int64:
            return double(m_Payload.integer);
        case Kind::UInt64:
            return double(m_Payload.bits);
        case Kind::Float:
        case Kind::Double:
            return m_Payload.number;
        default:
            ThrowWrongKind("number");
    }
}

const std::string& Value::ToText() const {
    if (m_Kind != Kind::Text && m_Kind != Kind::Bytes) ThrowWrongKind("text");
    return TextOf(m_Payload.held);
}

Vector2 Value::ToVector2() const {
    if (m_Kind != Kind::Vector2 && m_Kind != Kind::Vector3) ThrowWrongKind("2D vector");
    return {m_Payload.parts[0], m_Payload.parts[1]};
}

Vector3 Value::ToVector3() const {
    if (m_Kind != Kind::Vector2 && m_Kind != Kind::Vector3) ThrowWrongKind("3D vector");
    // A 2D vector never set its third part, so that must not be read.
    return {m_Payload.parts[0], m_Payload.parts[1], m_Kind == Kind::Vector3 ? m_Payload.parts[2] : 0};
}

Color Value::ToColor() const {
    if (m_Kind != Kind::Color) ThrowWrongKind("colour");
    return {m_Payload.parts[0], m_Payload.parts[1], m_Payload.parts[2], m_Payload.parts[3]};
}

// Nothing and a dead object give null instead of an Error, so callers must test the result.
Object* Value::ToObject(const Type& wanted) const {
    if (m_Kind != Kind::Nothing && m_Kind < Kind::Object) ThrowWrongKind(wanted.GetName().c_str());
    Object* object = FindObject();
    if (!object || object->GetType().IsA(wanted)) return object;
    if (m_Kind != Kind::Object) ThrowWrongKind(wanted.GetName().c_str());
    throw Error(wanted.GetName() + " expected, got " + object->GetType().GetName());
}

Counted* Value::ToCallback() const {
    if (m_Kind != Kind::Callback) ThrowWrongKind("callback");
    return m_Payload.held;
}

const Type& Value::GetRecordType() const {
    if (m_Kind != Kind::Record) ThrowWrongKind("record");
    return static_cast<RecordBox*>(m_Payload.held)->type;
}
// The type must match exactly; a derived one is refused. The pointer leads into the shared box and
// lasts only while a Value holds it.
const void* Value::ToRecord(const Type& type) const {
    if (m_Kind != Kind::Record) ThrowWrongKind(type.GetName().c_str());
    auto* box = static_cast<RecordBox*>(m_Payload.held);
    if (&box->type != &type) throw Error(type.GetName() + " expected, got " + box->type.GetName());
    return box->GetRecord();
}

Value Value::Record(const Type& type, const void* record) {
    Value value;
    value.SetHeld(Kind::Record, new RecordBox(type, record));
    return value;
}
Value Value::FromCallback(Counted* function) {
    Value value;
    value.SetHeld(Kind::Callback, function);
    return value;
}

std::string Value::ToString() const {
    switch (m_Kind) {
        case Kind::Nothing:
            return {};
        case Kind::Bool:
            return m_Payload.boolean ? "True" : "False";
        case Kind::Int32:
        case Kind::Int64:
            return Text::From(m_Payload.integer);
        case Kind::UInt64:
            return Text::From(m_Payload.bits);
        case Kind::Float:
            // Narrowed back so that the text is made from 0.1f and not from the double
            // 0.10000000149011612.
            return Text::From(float(m_Payload.number));
        case Kind::Double:
            return Text::From(m_Payload.number);
        case Kind::Text:
        case Kind::Bytes:
            return TextOf(m_Payload.held);
        case Kind::Vector2:
            return Text::From(ToVector2());
        case Kind::Vector3:
            return Text::From(ToVector3());
        case Kind::Color:
            return Text::From(ToColor());
        default: {
            Object* object = FindObject();
            return object ? object->ToString() : std::string();
        }
    }
}

bool Value::operator==(const Value& other) const {
    // A dead object equals nothing and every other dead one. From here on both sides are alive.
    if (IsNothing() || other.IsNothing()) return IsNothing() && other.IsNothing();
    if (IsNumber() && other.IsNumber()) {
        bool decimal = m_Kind >= Kind::Float, otherDecimal = other.m_Kind >= Kind::Float;
        if (decimal || otherDecimal) return ToDouble() == other.ToDouble();
        // Equal bits are not enough between signed and unsigned: Int64 -1 and UInt64
        // 18446744073709551615 share theirs but differ.
        bool signsAgree = m_Kind == other.m_Kind ||
                          (m_Payload.integer >= 0 && other.m_Payload.integer >= 0) ||
                          (m_Kind != Kind::UInt64 && other.m_Kind != Kind::UInt64);
        return signsAgree && m_Payload.bits == other.m_Payload.bits;
    }
    if (m_Kind != other.m_Kind) return false;
    switch (m_Kind) {
        case Kind::Bool:
            return m_Payload.boolean == other.m_Payload.boolean;
        case Kind::Text:
        case Kind::Bytes:
            return TextOf(m_Payload.held) == TextOf(other.m_Payload.held);
        case Kind::Vector2:
            return ToVector2() == other.ToVector2();
        case Kind::Vector3:
            return ToVector3() == other.ToVector3();
        case Kind::Color:
            return ToColor() == other.ToColor();
        case Kind::Callback:
            if (m_Payload.held == other.m_Payload.held) return true;
            // C++ callbacks are compared by what they wrap, so two boxes of one callback are
            // equal. A script function equals only itself.
            return !IsScriptFunction(m_Payload.held) && !IsScriptFunction(other.m_Payload.held) &&
                   CallbackOf(m_Payload.held) == CallbackOf(other.m_Payload.held);
        case Kind::Record:
            return static_cast<RecordBox*>(m_Payload.held)
                ->Equals(*static_cast<RecordBox*>(other.m_Payload.held));
        default:
            return FindObject() == other.FindObject();
    }
}

// For map keys, where == would make all dead objects one key. Once either side is nothing,
// identity decides: the held pointer, or the slot and generation of the Ref.
bool Value::IsSameKey(const Value& other) const {
    if (!IsNothing() && !other.IsNothing()) return *this == other;
    if (m_Kind != other.m_Kind || m_IsHeld != other.m_IsHeld) return false;
    if (m_Kind == Kind::Nothing) return true;
    return m_IsHeld ? m_Payload.held == other.m_Payload.held
                    : std::equal_to<Ref<Object>>()(m_Payload.object, other.m_Payload.object);
}

// Must agree with IsSameKey, so it uses the pointer or the Ref and not FindObject: the hash of a
// key stays the same when its object dies.
std::size_t Value::Hash() const {
    if (m_Kind == Kind::Nothing) return 0;
    if (IsNumber()) {
        // Large integers may round to the same double, such as 2^53 and 2^53 + 1. They then share
        // a hash, and the comparison still separates them.
        double number = ToDouble();  // equal numbers of all widths share a hash
        return std::hash<double>()(number);
    }
    switch (m_Kind) {
        case Kind::Bool:
            return m_Payload.boolean;
        case Kind::Text:
        case Kind::Bytes:
            return std::hash<std::string>()(TextOf(m_Payload.held));
        case Kind::Vector2:
        case Kind::Vector3:
        case Kind::Color:
            // Vectors that differ only in z collide here, which costs time but not correctness.
            return std::hash<float>()(m_Payload.parts[0]) * 31 + std::hash<float>()(m_Payload.parts[1]);
        case Kind::Record:
            return 1;  // equal ones must agree, and records are rare as keys
        case Kind::Callback:
            return IsScriptFunction(m_Payload.held) ? std::hash<Counted*>()(m_Payload.held)
                                                    : CallbackOf(m_Payload.held).Hash();
        default:
            return m_IsHeld ? std::hash<Counted*>()(m_Payload.held)
                            : std::hash<Ref<Object>>()(m_Payload.object);
    }
}

// A list of 3 takes 0, 1 and 2; an empty one refuses every index.
void CheckIndex(int index, int count) {
    if (index < 0 || index >= count)
        throw Error("Index " + Text::From(index) + " is outside the list of " + Text::From(count) +
                    ", which counts from 0: pairs walks it, ipairs does not");
}
const Value& ValueList::At(int index) const {
    CheckIndex(index, GetCount());
    return items[index];
}
// Replaces only: an index equal to the count throws, so growing takes Add.
void ValueList::SetAt(int index, Value item) {
    CheckWritable();
    CheckIndex(index, GetCount());
    items[index] = std::move(item);
}
void ValueList::Add(const Value& item) {
    CheckWritable();
    items.push_back(item);
}
// Compares with ==, so 1 finds 1.0, and nothing finds an entry whose object has died.
bool ValueList::Contains(const Value& item) const {
    return std::ranges::count(items, item) > 0;
}
// Takes out the first match only, and later items move down: 5, 7, 5 without 5 leaves 7, 5. A
// read-only list throws even when the item is not in it.
bool ValueList::Remove(const Value& item) {
    CheckWritable();
    const auto found = std::ranges::find(items, item);
    if (found == items.end()) return false;
    items.erase(found);
    return true;
}
void ValueList::Clear() {
    CheckWritable();
    items.clear();
}
// The guard sits in the methods and not in `items`, so each new method that changes the list must
// call it first.
void ValueList::CheckWritable() const {
    if (m_Access == ReadOnly) throw Error("The list is read-only");
}

// Scripts index with the same numbers as At and SetAt, so list[0] is the first item.
HALCYON_DESCRIBE(ValueList) {
    type.Constructor<>()
        .Property("Count", &ValueList::GetCount)
        .Property("Length", &ValueList::GetCount)
        .Method("__len", &ValueList::GetCount)
        .Method("__index", &ValueList::At)
        .Method("__newindex", &ValueList::SetAt)
        .Method("Add", &ValueList::Add)
        .Method("Contains", &ValueList::Contains)
        .Method("Remove", &ValueList::Remove)
        .Method("Clear", &ValueList::Clear);
}

}  // namespace halcyon
