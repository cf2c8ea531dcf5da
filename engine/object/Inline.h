#pragma once

#include "engine/object/FieldTypes.h"

namespace halcyon {

/// Makes the object that `data` describes: its "class", which is `base` or lies below it, and stored fields.
Ptr<Counted> ReadObject(const Type& base, const DataNode& data, FieldReader& reader);
/// A new object of the same class with the same stored fields. Without a copier, handles keep their targets.
Ptr<Counted> CopyObject(const Counted& original, FieldCopier* copier = nullptr);

/// A stored field that holds a counted object of its own, written in place, where a Ptr names an asset:
///
///     "actions": [{"class": "Wait", "seconds": 2}]
///
/// A final class need not be named.
template <class T>
struct Inline : Ptr<T> {
    Inline() = default;
    Inline(Ptr<T> object) : Ptr<T>(std::move(object)) {}
};

template <class T>
struct FieldIo<Inline<T>> {
    static void Read(Inline<T>& field, const DataNode& data, FieldReader& reader) {
        if constexpr (std::is_final_v<T>) {
            field = Make<T>();
            ReadFields(TypeOf<T>(), static_cast<Object*>(field.Get()), data, reader, "class");
        } else {
            field = ReadObject(TypeOf<T>(), data, reader).template As<T>();
        }
    }
    static void Copy(Inline<T>& field, const Inline<T>& source, FieldCopier& copier) {
        field = source ? CopyObject(*source, &copier).template As<T>() : nullptr;
    }
};

}  // namespace halcyon
