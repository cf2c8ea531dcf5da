#pragma once

#include "engine/asset/DataAsset.h"
#include "engine/object/FieldTypes.h"

namespace halcyon {

/// A stored field that holds a data asset written in place, with its "class", and not named by a path.
template <class T>
struct Embedded {
    Ptr<T> object;
};

template <class T>
struct FieldIo<Embedded<T>> : PlainFieldIo<Embedded<T>> {
    static void Read(Embedded<T>& field, const DataNode& data, FieldReader& reader) {
        field.object = data ? DataAsset::Read(data, reader).As<T>() : nullptr;
        if (data && !field.object) throw Error("a " + TypeOf<T>().GetName() + " is expected");
    }
};

}  // namespace halcyon
