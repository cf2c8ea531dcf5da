#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <variant>

#include "engine/asset/Asset.h"
#include "engine/core/SharedBytes.h"
#include "engine/object/StoredField.h"

namespace halcyon {

/// The second half of making an asset, on the main thread: the object, from what a worker has prepared.
using AssetMaker = std::function<Ptr<Asset>(FieldReader& reader)>;

/// What the extension of a file in the content folders means. A new kind of asset is one more line in
/// app/AssetKinds.cpp, which may know all folders.
struct AssetKind {
    std::string_view extension;
    bool isData;            ///< written as JSON and packed for DataNode; others are packed as they are
    const Type& (*type)();  ///< objects are of this class or one below it
    /// On any thread; throws for damaged bytes. It takes a copy of them, or leaves them in the bundle.
    std::variant<AssetMaker (*)(std::string), AssetMaker (*)(SharedBytes)> prepare;

    // A picture is a texture and, on demand, a sprite too; or the other way round. It may fail with nothing.
    const Type& (*secondType)() = nullptr;
    Ptr<Asset> (*makeSecond)(const Ptr<Asset>& first) = nullptr;

    /// Null for an unknown extension.
    static const AssetKind* Find(std::string_view extension);
};

}  // namespace halcyon
