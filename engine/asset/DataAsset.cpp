/*
 * Reads a data asset as the class its content names, then calls OnFieldsLoaded once the fields are
 * filled.
 */
#include "engine/asset/DataAsset.h"

#include "engine/object/ClassBuilder.h"
#include "engine/object/Inline.h"

namespace halcyon {

Ptr<Asset> DataAsset::Read(const DataNode& data, FieldReader& reader) {
    const auto asset = ReadObject(StaticType(), data, reader).As<DataAsset>();
    asset->OnFieldsLoaded();
    return asset;
}

HALCYON_DESCRIBE(DataAsset) {}

}  // namespace halcyon
