#include "engine/asset/DataAsset.h"

#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

Ptr<Asset> DataAsset::Read(const DataNode& data, FieldReader& reader) {
    const DataNode name = data.Find("class");
    if (!name) throw Error("\"class\" is missing");
    const Type* type = Type::Find(name.ToText());
    if (!type || !type->IsA(StaticType()) || !type->CanCreate())
        throw Error("there is no class of data assets " + std::string(name.ToText()));
    const Ptr<Asset> asset = static_cast<Asset*>(type->Create());
    ReadFields(*type, static_cast<Object*>(asset.Get()), data, reader, "class");
    return asset;
}

HALCYON_DESCRIBE(DataAsset) {}

}  // namespace halcyon
