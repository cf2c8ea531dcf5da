/*
 * Chooses at compile time, from the C++ type of a stored field, how it is read from a data node
 * and how it is copied. FieldTypeOf turns the chosen pair into functions on untyped pointers, and
 * FieldOffset tells where in an object the field lies. Vectors call the FieldIo of their items and
 * described structs go back to ReadFields and CopyFields, so nested data is handled by recursion.
 * The reader and copier travel down with it, because handles are resolved through them.
 */
#pragma once

#include <limits>
#include <vector>

#include "engine/core/Error.h"
#include "engine/core/Math.h"
#include "engine/object/DataNode.h"
#include "engine/object/StoredField.h"
#include "engine/object/Type.h"

// How each C++ type is read from content and copied. A new kind of stored field gets one FieldIo.
namespace halcyon {

/// Described structs: their own stored fields. Everything else is specialised below.
template <class T>
struct FieldIo {
    static void Read(T& field, const DataNode& data, FieldReader& reader) {
        ReadFields(TypeOf<T>(), &field, data, reader);
    }
    static void Copy(T& field, const T& source, FieldCopier& copier) {
        // The assignment also carries over members that are not stored fields. It must come first:
        // CopyFields then sends the stored ones through the copier, and a later assignment would
        // put the untranslated handles back.
        field = source;
        CopyFields(TypeOf<T>(), &field, &source, copier);
    }
};

template <class T>
struct PlainFieldIo {
    static void Copy(T& field, const T& source, FieldCopier&) { field = source; }
};
template <>
struct FieldIo<bool> : PlainFieldIo<bool> {
    static void Read(bool& field, const DataNode& data, FieldReader&) { field = data.ToBool(); }
};
template <std::integral T>
struct FieldIo<T> : PlainFieldIo<T> {
    static void Read(T& field, const DataNode& data, FieldReader&) {
        std::int64_t value = data.ToInteger();
        // A value that does not survive the trip to T and back does not fit: 300 becomes 44 in an
        // 8-bit unsigned field, so it is refused and the field keeps its old value.
        if (value != std::int64_t(T(value)) || (std::is_unsigned_v<T> && sizeof(T) < 8 && value < 0))
            throw Error("the number is out of range");
        field = T(value);
    }
};
template <std::floating_point T>
struct FieldIo<T> : PlainFieldIo<T> {
    static void Read(T& field, const DataNode& data, FieldReader&) { field = T(data.ToNumber()); }
};
template <>
struct FieldIo<std::string> : PlainFieldIo<std::string> {
    static void Read(std::string& field, const DataNode& data, FieldReader&) { field = data.ToText(); }
};

/// By name, or by number for enumerations without names.
int ReadEnumeration(const Type* type, const DataNode& data);
template <Enumeration T>
struct FieldIo<T> : PlainFieldIo<T> {
    static void Read(T& field, const DataNode& data, FieldReader&) {
        // Only asks whether a DescribedType accepts a T*; nothing is called. The branch not taken
        // is not instantiated, so an enumeration without a description needs no Type.
        if constexpr (requires { DescribedType(static_cast<T*>(nullptr)); })
            field = T(ReadEnumeration(&TypeOf<T>(), data));
        else
            field = T(ReadEnumeration(nullptr, data));
    }
};

/// Vectors and their like are lists of numbers; a colour may also be "#RRGGBB" or "#RRGGBBAA".
void ReadNumbers(float* numbers, int count, const DataNode& data);
Color ReadColor(const DataNode& data);
template <class T, int N>
struct NumbersIo : PlainFieldIo<T> {
    static void Read(T& field, const DataNode& data, FieldReader&) {
        // ReadNumbers writes through a float pointer across the whole object, so T must be as
        // large as N floats.
        static_assert(sizeof(T) == N * sizeof(float));
        ReadNumbers(reinterpret_cast<float*>(&field), N, data);
    }
};
template <>
struct FieldIo<Vector2> : NumbersIo<Vector2, 2> {};
template <>
struct FieldIo<Vector3> : NumbersIo<Vector3, 3> {};
template <>
struct FieldIo<Vector4> : NumbersIo<Vector4, 4> {};
template <>
struct FieldIo<Rect> : NumbersIo<Rect, 4> {};
/// People write Euler angles.
template <>
struct FieldIo<Quaternion> : PlainFieldIo<Quaternion> {
    static void Read(Quaternion& field, const DataNode& data, FieldReader&) {
        Vector3 degrees;
        ReadNumbers(&degrees.x, 3, data);
        field = Quaternion::Euler(degrees);
    }
};
template <>
struct FieldIo<Color> : PlainFieldIo<Color> {
    static void Read(Color& field, const DataNode& data, FieldReader&) { field = ReadColor(data); }
};

/// Objects and components of the same template, by path.
template <class T>
struct FieldIo<Ref<T>> {
    static void Read(Ref<T>& field, const DataNode& data, FieldReader& reader) {
        // A node that tests false gives an empty handle, and so does a found object of another
        // class, since dynamic_cast then yields null.
        field = data ? dynamic_cast<T*>(reader.FindInTemplate(data.ToText(), TypeOf<T>())) : nullptr;
    }
    static void Copy(Ref<T>& field, const Ref<T>& source, FieldCopier& copier) {
        field = dynamic_cast<T*>(copier.Translate(source.Target()));
    }
};
/// Assets, by path.
template <class T>
struct FieldIo<Ptr<T>> : PlainFieldIo<Ptr<T>> {
    static void Read(Ptr<T>& field, const DataNode& data, FieldReader& reader) {
        field = data ? reader.FindAsset(data.ToText(), TypeOf<T>()).template As<T>() : nullptr;
    }
};

template <class T>
struct FieldIo<std::vector<T>> {
    static void Read(std::vector<T>& field, const DataNode& data, FieldReader& reader) {
        field.clear();
        if (data && data.GetKind() != DataNode::Kind::List) throw Error("list expected");
        std::string problems;
        data.ForEach([&](std::string_view, const DataNode& item) {
            T value{};
            try {
                FieldIo<T>::Read(value, item, reader);
            } catch (const Error& error) {  // the others keep their places
                // The failed item is not yet in the vector, so the size is its index from 0. If
                // only the second of three fails, the message starts with "item 1: " and the
                // vector still gets all three entries before the Error is thrown.
                problems += (problems.empty() ? "item " : "; item ") + std::to_string(field.size()) + ": " +
                            error.Message();
            }
            field.push_back(std::move(value));
        });
        if (!problems.empty()) throw Error(problems);
    }
    static void Copy(std::vector<T>& field, const std::vector<T>& source, FieldCopier& copier) {
        // Items are rebuilt one at a time so that handles inside them are translated. The two
        // vectors must be different ones, or this would empty the source.
        field.clear();
        for (const T& item : source) {
            T value{};
            FieldIo<T>::Copy(value, item, copier);
            field.push_back(std::move(value));
        }
    }
};

template <class T>
const FieldType* FieldTypeOf() {
    static constexpr FieldType type{[](void* field, const DataNode& data, FieldReader& reader) {
                                        FieldIo<T>::Read(*static_cast<T*>(field), data, reader);
                                    },
                                    [](void* field, const void* source, FieldCopier& copier) {
                                        FieldIo<T>::Copy(*static_cast<T*>(field),
                                                         *static_cast<const T*>(source), copier);
                                    }};
    return &type;
}

/// From the Object inside a class, or from the start of a record, to a field.
template <class F, class C>
std::ptrdiff_t FieldOffset(F C::*field) {
    using Root = std::conditional_t<std::is_base_of_v<Object, C>, Object, C>;
    // Rebasing the pointer makes the offset count from the Object part, wherever that lies in C.
    // If Object starts at 8 and the field at 24, the result is 16.
    auto rooted = static_cast<F Root::*>(field);
    std::ptrdiff_t offset;  // which is what the compilers' ABI keeps in a pointer to a field
    static_assert(sizeof rooted == sizeof offset);
    std::memcpy(&offset, &rooted, sizeof offset);
    return offset;
}

}  // namespace halcyon
